/*
 * Lists the cars of the current garage, a section for each, under the picture and name of the
 * customer. ProjectScreenController::Initialize clears the old sections, copies the template once
 * per car and hands each copy its level data, so it can be called again whenever the list has to
 * be rebuilt. A section takes its tuning counts from the car modification provider, derives one
 * OrderState from the flags it is given and shows the objects that belong to that state. Its
 * inspection button makes the car's level the current one and restarts the game.
 */
#include "core/data/levels/CustomerInfo.h"
#include "core/data/looks/CarSpriteHolderSO.h"
#include "core/data/tables/rows/LevelData.h"
#include "core/hub/QXButton.h"
#include "core/hub/events/Currencies.h"
#include "core/hub/events/Screens.h"
#include "core/hub/events/Tutorials.h"
#include "core/hub/events/Worlds.h"
#include "core/interfaces/ICarModificationProvider.h"
#include "core/interfaces/ICurrentLevelProvider.h"
#include "core/interfaces/ICustomerDataProvider.h"
#include "core/screens/IInitializable.h"
#include "core/screens/UIScreen.h"
#include "core/vocabulary/Screens.h"
#include "core/vocabulary/Tutorials.h"
#include "platform/assets/Template.h"
#include "platform/data/OrderedMap.h"
#include "platform/data/Registry.h"
#include "platform/math/Normalize.h"
#include "platform/objects/Copy.h"
#include "platform/objects/World.h"
#include "platform/text/Format.h"
#include "platform/text/NumberFormat.h"
#include "platform/ui/Image.h"
#include "platform/ui/Label.h"

namespace Hub = Managers::EventManager;

namespace UI::ProjectSystem {

// A section is in exactly one of these at a time. StateOf chooses it, and it serves as the key
// into stateObjects.
ENUM(OrderState, Drive, Deliver, LockNext, Lock, DriveNonCompleted, CompletedActive)

/// One of the cars that the customer ordered, and how far it is.
class ProjectSection final : public Component {
public:
    Ref<Image> carImage, progressBar;
    Ref<Label> progressText, deliveryButtonCostText;
    Ref<QXButton> inspectionButton, deliveryButton;
    Sprite activeDeliverySprite, inactiveDeliverySprite;
    Ref<SceneObject> deliveryButtonCostTextParent, TutorialHighlightObject;
    OrderedMap<OrderState, std::vector<Ref<SceneObject>>> stateObjects;  // shown in this state only
    FIELDS(carImage, progressBar, progressText, deliveryButtonCostText, inspectionButton, deliveryButton,
           activeDeliverySprite, inactiveDeliverySprite, deliveryButtonCostTextParent,
           TutorialHighlightObject, stateObjects)

    void Initialize(const LevelData& levelData, bool completed, bool deliverable, bool nextLevel,
                    bool isActive);
    // Compares the counts taken by the last Initialize. Before that both are 0 and the answer is
    // true, so ask afterwards.
    bool IsDeliveryButtonActive() const { return completedTuningCount == totalTuningCount; }

private:
    void OnEnabled() override { Listen(inspectionButton->onClick, &ProjectSection::OpenGarageForInspection); }
    OrderState StateOf(bool completed, bool deliverable, bool nextLevel, bool isActive) const;
    void SetDeliveryButtonActivity();
    void UpdateUIState(OrderState state);
    void OpenGarageForInspection();

    Inject<Interfaces::ICarModificationProvider> carModification{this};
    Inject<Interfaces::ICurrentLevelProvider> currentLevel{this};
    Inject<Scriptables::CarSpriteHolderSO> carSpriteHolder{this};
    // Set by Initialize and read on the click of the inspection button, so a section must be
    // initialized before it can be used.
    Ref<const LevelData> _currentLevelData;
    int totalTuningCount = 0, completedTuningCount = 0;
    double _deliveryCost = 0;  // in wrenches
};
REGISTER(ProjectSection)

void ProjectSection::Initialize(const LevelData& levelData, bool completed, bool deliverable, bool nextLevel,
                                bool isActive) {
    _currentLevelData = &levelData;
    carImage->SetSprite(carSpriteHolder->GetCarSprite(levelData.CarType));
    // The provider gives the total first and the completed number second; swapped, the progress
    // would be turned upside down.
    std::tie(totalTuningCount, completedTuningCount) = carModification->GetTuningCounts(levelData);

    // A completed car counts as full whatever the tunings say: with 3 of 8 done it still reads
    // 8/8.
    const int done = completed ? totalTuningCount : completedTuningCount;
    const bool isBegun = completed || deliverable;
    progressText->SetText(Text::Format("{0}/{1}", done, totalTuningCount));
    // A car that is neither completed nor deliverable keeps an empty bar, though its text shows
    // the true count. For a deliverable one, 3 of 8 fill 0.375 of it.
    progressBar->SetFillAmount(!isBegun ? 0 : Normalize<float>(done, 0, totalTuningCount, 0, 1));
    if (deliverable && isActive) SetDeliveryButtonActivity();
    UpdateUIState(StateOf(completed, deliverable, nextLevel, isActive));
}

// Completed goes before deliverable, and deliverable before nextLevel. isActive matters to the
// first two alone: a locked car is told apart just by whether it is the next one.
OrderState ProjectSection::StateOf(bool completed, bool deliverable, bool nextLevel, bool isActive) const {
    if (completed) return isActive ? OrderState::CompletedActive : OrderState::Drive;
    if (deliverable) return isActive ? OrderState::Deliver : OrderState::DriveNonCompleted;
    return nextLevel ? OrderState::LockNext : OrderState::Lock;
}

// The price appears once every tuning is done, even when there are too few wrenches; pressing the
// button needs both.
void ProjectSection::SetDeliveryButtonActivity() {
    const bool isComplete = IsDeliveryButtonActive();
    const bool isPayable = isComplete && Hub::GetWrenchCount() >= _deliveryCost;
    deliveryButtonCostTextParent->SetActive(isComplete);
    deliveryButtonCostText->SetText(ToText(_deliveryCost));
    deliveryButton->SetInteractable(isPayable);
    deliveryButton->Object().Need<Image>().SetSprite(isPayable ? activeDeliverySprite
                                                               : inactiveDeliverySprite);
}

void ProjectSection::UpdateUIState(OrderState state) {
    // Hides the objects of every state before showing those of one. Done in a single pass, an
    // object listed under two states could be switched off again by the state that is not wanted.
    for (const auto& [_, objects] : stateObjects) {
        for (const Ref<SceneObject> object : objects) object->SetActive(false);
    }
    for (SceneObject* object : stateObjects.Get(state)) object->SetActive(true);
}

void ProjectSection::OpenGarageForInspection() {
    // The level has to be changed before the restart, which is to begin with this car. The level
    // left behind is passed along as the second argument.
    currentLevel->SetCurrentLevelForDefault(*_currentLevelData, currentLevel->GetCurrentLevelData());
    Hub::RestartGame();
}

/// The cars that the customer of this garage ordered.
class ProjectScreenController final : public Component, public Interfaces::IInitializable {
public:
    AssetRef<Template> section;
    Ref<SceneObject> content;
    Ref<Image> customerImage;
    Ref<Label> divisionText, customerNameText;
    Ref<QXButton> closeButton;
    FIELDS(section, content, customerImage, divisionText, customerNameText, closeButton)

    void Initialize() override;

private:
    void OnEnabled() override { Listen(closeButton->onClick, &ProjectScreenController::CloseButtonAction); }
    void CloseButtonAction() { Hub::ChangeScreen(ScreenType::Idle); }

    Inject<Interfaces::ICurrentLevelProvider> currentLevel{this};
    Inject<Interfaces::ICustomerDataProvider> customerData{this};
    // Initialize does not reset it, so the tutorial is added at most once in the life of this
    // controller, however often the list is rebuilt.
    bool _addedTutorialToCompleteLevel = false;
};
REGISTER(ProjectScreenController)

void ProjectScreenController::Initialize() {
    while (!content->Children().empty()) World::DestroyNow(content->Children().front());
    const LevelData* current = currentLevel->GetCurrentLevelData();
    const LevelData* previous = nullptr;
    for (const LevelData* car : currentLevel->GetGarageCars()) {
        SceneObject& object = Copy(section->Root(), content);
        auto& made = object.Need<ProjectSection>();
        // Marks the car right after the current one: if the second is current, the third is next.
        // The first car has no previous one and is never marked, and if the current level is not
        // in this garage none is.
        made.Initialize(*car, false, false, previous && previous == current, false);
        previous = car;
        // The exchange is reached just for a car whose tunings are all done, so the first such car
        // gets the tutorial and uses it up, while unfinished cars before it leave it open.
        if (!made.IsDeliveryButtonActive() || std::exchange(_addedTutorialToCompleteLevel, true)) continue;
        Hub::AddTutorial(object, TutorialType::CompleteCar, made.deliveryButton, &object, 1,
                         made.TutorialHighlightObject);
    }
    divisionText->SetText(Text::Format("Customer {0}", currentLevel->GetCurrentGarageID()));
    // With no customer data the picture and the name stay as they were.
    if (const CustomerInfo* customer = customerData->GetCustomerData()) {
        customerImage->SetSprite(customer->CustomerSprite);
        customerNameText->SetText(customer->CustomerName);
    }
}

}  // namespace UI::ProjectSystem
