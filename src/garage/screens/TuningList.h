#pragma once
#include "garage/screens/TuningSection.h"
#include "platform/assets/Template.h"

namespace UI::Tuning {

/// The steps of tuning of the current car, a row for each.
class TuningList {
public:
    AssetRef<Template> section;
    Ref<SceneObject> content;
    FIELDS(section, content)

    /// Answers whether the car has any.
    bool Show(const Interfaces::ICarModificationProvider& cars);

private:
    TuningSection& Section(size_t index);

    std::vector<Ref<TuningSection>> _buttonPool;
};

}  // namespace UI::Tuning
