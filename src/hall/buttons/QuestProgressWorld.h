#pragma once
#include "platform/objects/Component.h"
#include "platform/ui/Image.h"
#include "platform/ui/Label.h"

/// Tells on a gate how many of the quests are done that open it.
class QuestProgressWorld : public Component {
public:
    Ref<Label> progressText;
    Ref<Image> progressBar;
    Ref<SceneObject> visibilityObject;
    FIELDS(progressText, progressBar, visibilityObject)

    void Initialize() { SetCurrentProgress(); }
    void SetVisibility(bool visible);
    bool IsVisible() const { return visibilityObject->IsActive(); }  // spare

private:
    void OnEnabled() override;
    void SetCurrentProgress();
};
