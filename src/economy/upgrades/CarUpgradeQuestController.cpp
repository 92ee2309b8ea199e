/*
 * Builds the list of generators anew each time Initialize runs: it clears out the old sections,
 * copies the template once for each quest of the current level and hands each copy its quest. The
 * sections do the buying themselves. This component marks a section for the first-upgrade
 * tutorial, brings the close button into view and takes the panel off the screen.
 */
#include "core/data/levels/UpgradeQuest.h"
#include "core/hub/events/Screens.h"
#include "core/hub/events/Tutorials.h"
#include "core/hub/events/Upgrades.h"
#include "core/interfaces/ICarUpgradeQuestHolderProvider.h"
#include "core/screens/IInitializable.h"
#include "core/vocabulary/Screens.h"
#include "core/vocabulary/Tutorials.h"
#include "economy/upgrades/QuestSection.h"
#include "platform/assets/Template.h"
#include "platform/data/Registry.h"
#include "platform/objects/Copy.h"
#include "platform/objects/World.h"

namespace Hub = Managers::EventManager;

namespace CarUpgradeQuest::Core {

/// The panel of generators: a section for each of those on the current car.
class CarUpgradeQuestController final : public Component, public Interfaces::IInitializable {
public:
    AssetRef<Template> section;
    Ref<SceneObject> content;
    Ref<Button> bgCloseButton;
    FIELDS(section, content, bgCloseButton)

    void Initialize() override {
        // Walks over a copy of the child list, so that taking children away can't disturb the
        // loop.
        for (SceneObject* old : std::vector(content->Children())) {
            old->SetActive(false);  // it goes only when this frame has been drawn
            World::Destroy(old);
        }
        for (UpgradeQuest_A& quest : carUpgradeQuestHolder->GetCurrentLevelQuests()) {
            SceneObject& object = Copy(section->Root(), content);
            auto& added = object.Need<QuestSection>();
            // The exchange returns the old flag and sets it, so the first section this component
            // ever builds gets the tutorial. Later sections and later calls skip this.
            if (!std::exchange(_addedTutorial, true)) {
                Hub::AddTutorial(object, TutorialType::FirstUpgrade, added.button, nullptr, 1,
                                 added.tutorialHighlight);
                added.IsTutorialSection = true;
            }
            // Comes after the tutorial flag is set, because drawing the section already asks
            // whether its price is free.
            added.Initialize(quest);
        }
        OnQuestCompleted();
    }

private:
    void OnEnabled() override {
        Listen(bgCloseButton->onClick, &CarUpgradeQuestController::CloseButtonAction);
        Listen(Hub::OnUpgradeQuestCompleted, &CarUpgradeQuestController::OnQuestCompleted);
    }
    void OnQuestCompleted() { bgCloseButton->Object().SetActive(true); }
    void CloseButtonAction() {
        Object().SetActive(false);
        Hub::ChangeScreen(ScreenType::Idle);
    }

    Inject<Interfaces::ICarUpgradeQuestHolderProvider> carUpgradeQuestHolder{this};
    bool _addedTutorial = false;
};

REGISTER(CarUpgradeQuestController)

}  // namespace CarUpgradeQuest::Core
