#include "core/data/tables/rows/LevelData.h"
#include "core/hub/EventManager.h"
#include "core/screens/IInitializable.h"
#include "core/screens/MiniPanel.h"
#include "core/util/GameUtilities.h"
#include "core/vocabulary/Screens.h"
#include "core/vocabulary/Tutorials.h"
#include "garage/screens/TuningSection.h"
#include "platform/assets/Template.h"
#include "platform/data/Registry.h"
#include "platform/objects/Copy.h"

using Managers::EventManager;

namespace UI::Tuning {

/// The steps of tuning of the current car, below the road.
class TuningPanelController final : public Screens::MiniPanel, public Interfaces::IInitializable {
public:
    AssetRef<Template> section;
    Ref<SceneObject> content;
    FIELDS_AFTER(MiniPanel, section, content)

    void Initialize() override;

private:
    void OnEnabled() override {
        MiniPanel::OnEnabled();
        Listen(_throttle->OnValueChanged, &TuningPanelController::OnThrottle);
    }
    /// Who drives on is done with tuning.
    void OnThrottle(bool held) {
        if (held && EventManager::CurrentPanelType == panelType && !EventManager::ApplyingTuning)
            EventManager::OnPanelChanged(PanelType::Upgrade);
    }
    TuningSection& Section(size_t index);

    Inject<GenericParameter<bool>> _throttle{this, "CarThrottleInput"};
    Inject<Interfaces::ICarModificationProvider> carModification{this};
    std::vector<Ref<TuningSection>> _buttonPool;
};
REGISTER(TuningPanelController)

void TuningPanelController::Initialize() {
    const LevelData* level = carModification->GetCurrentLevelData();
    TuningItems* tunings = level ? carModification->GetSelectedCarTuningItems(*level) : nullptr;
    const size_t count = tunings ? tunings->TuningItemList.size() : 0;
    for (size_t i = 0; i < count; i++) {
        TuningItem& item = tunings->TuningItemList[i];
        Section(i).Initialize(&item, tunings->GetConnectedTuningItem(item),
                              carModification->GetTuningCost(*level, item.ID));
    }
    for (size_t i = count; i < _buttonPool.size(); i++) _buttonPool[i]->Object().SetActive(false);
}

TuningSection& TuningPanelController::Section(size_t index) {
    if (index < _buttonPool.size()) {
        _buttonPool[index]->Object().SetActive(true);
        return *_buttonPool[index];
    }
    SceneObject& object = Copy(section->Root(), content);
    auto& made = *object.GetComponent<TuningSection>();
    if (_buttonPool.empty())
        Utilities::GameUtilities::AddTutorial(object, TutorialType::FirstTuning, made.button, &object, 1,
                                              made.TutorialHighlightObject);
    _buttonPool.push_back(&made);
    return made;
}

}  // namespace UI::Tuning
