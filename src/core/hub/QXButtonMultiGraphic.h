#pragma once
#include <vector>

#include "core/hub/QXButton.h"

/// A button of several graphics, which all show its state.
class QXButtonMultiGraphic : public QXButton {
public:
    std::vector<Ref<Graphic>> graphicsList;
    FIELDS_AFTER(QXButton, graphicsList)

protected:
    void OnStateChanged(SelectionState state, bool instant) override;
};
