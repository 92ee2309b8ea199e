/*
 * Shows the tuning steps as a page of their own and ends the list with a section that tells
 * whether the car is complete. Initialize fills the list, makes the section from its template the
 * first time there are steps, then moves and refreshes it. Afterwards the section refreshes itself
 * when a step has been applied. While the page is enabled, a flag in the event hub makes
 * TuningController show steps without moving a camera.
 */
#include "core/hub/events/Screens.h"
#include "core/hub/events/Tuning.h"
#include "core/hub/events/Tutorials.h"
#include "core/screens/IInitializable.h"
#include "core/util/CurrencyFormatter.h"
#include "core/vocabulary/Screens.h"
#include "core/vocabulary/Tutorials.h"
#include "garage/screens/TuningList.h"
#include "platform/data/Registry.h"
#include "platform/motion/MethodCall.h"
#include "platform/objects/Copy.h"

namespace Hub = Managers::EventManager;

namespace UI::Tuning {

/// Tells at the end of the list whether the car is complete.
class CompleteLevelSection final : public Component {
public:
    Ref<Label> costText;
    Ref<QXButton> button;
    Ref<Image> buttonImage;
    Sprite buttonPassiveSprite, buttonActiveSprite;
    Ref<SceneObject> TutorialHighlightObject;
    FIELDS(costText, button, buttonImage, buttonPassiveSprite, buttonActiveSprite, TutorialHighlightObject)

    void Refresh() {
        const LevelData* level = carModification->GetCurrentLevelData();
        // No current level counts as not ready. The null test comes first because the call after
        // it dereferences the level.
        const bool isReady = level && carModification->IsAllTuningCompleted(*level);
        buttonImage->SetSprite(isReady ? buttonActiveSprite : buttonPassiveSprite);
        costText->SetText(Utilities::CurrencyFormatter::Format(0));
    }

private:
    void OnEnabled() override {
        Listen(Hub::OnTuningApplied, [this] { Refresh(); });
    }
    Inject<Interfaces::ICarModificationProvider> carModification{this};
};
REGISTER(CompleteLevelSection)

/// The steps of tuning on a screen of their own.
class TuningScreenController final : public Component, public Interfaces::IInitializable {
public:
    TuningList list;
    AssetRef<Template> completeLevelSection;
    FIELDS(list, completeLevelSection)

    void Initialize() override {
        const bool hasSteps = list.Show(*carModification);
        // Made once and then reused. If the first call finds no steps, a later one can still make
        // it.
        if (!_completeLevelSectionInstance && hasSteps) AddCompleteLevelSection();
        if (!_completeLevelSectionInstance) return;
        _completeLevelSectionInstance->Object().SetActive(hasSteps);
        // Rows added to the content after the section was made would otherwise stand below it.
        _completeLevelSectionInstance->Object().SetAsLastSibling();
        _completeLevelSectionInstance->Refresh();
    }
    void CloseForTuning() { Object().SetActive(false); }
    void CloseButtonAction() {
        CloseForTuning();
        Hub::ChangeScreen(ScreenType::Idle);
    }

private:
    // The page hides the car: no camera need go there.
    void OnEnabled() override { _skipsAnimation = std::exchange(Hub::SkipTuningAnimation, true); }
    // Puts back the value found on enabling instead of a plain false, so a skip that was set
    // elsewhere outlives this page.
    void OnDisabled() override { Hub::SkipTuningAnimation = _skipsAnimation; }

    void AddCompleteLevelSection() {
        SceneObject& object = Copy(completeLevelSection->Root(), list.content);
        auto& made = object.Need<CompleteLevelSection>();
        Hub::AddTutorial(object, TutorialType::CompleteCar, made.button, &object, 1,
                         made.TutorialHighlightObject);
        _completeLevelSectionInstance = &made;
    }

    Inject<Interfaces::ICarModificationProvider> carModification{this};
    Ref<CompleteLevelSection> _completeLevelSectionInstance;
    bool _skipsAnimation = false;  // elsewhere
};
REGISTER(TuningScreenController)
CALLABLE(TuningScreenController, CloseForTuning)
CALLABLE(TuningScreenController, CloseButtonAction)

}  // namespace UI::Tuning
