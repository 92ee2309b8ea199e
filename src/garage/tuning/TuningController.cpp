/*
 * Carries out a bought step on the car: marks it as completed, unlocks and fits its items, saves
 * both, and then shows the change. ApplyTuning saves before it shows the new part, so the purchase
 * does not depend on the showing. The part appears at once while another step is still being
 * shown, after a wait in the open garage, after a camera move, or at once where no camera is used.
 * Hub::ApplyingTuning is set during the wait in the garage.
 */
#include "garage/tuning/TuningController.h"

#include "core/data/tables/rows/LevelData.h"
#include "core/hub/SoundManager.h"
#include "core/hub/events/Garages.h"
#include "core/hub/events/Sounds.h"
#include "core/hub/events/Tuning.h"
#include "core/interfaces/ICurrentLevelProvider.h"
#include "core/interfaces/ICustomerGarageDataProvider.h"
#include "core/interfaces/ISoundSettingsProvider.h"
#include "core/vocabulary/Driving.h"
#include "core/vocabulary/Levels.h"
#include "garage/catalogue/CarCustomizationSO.h"
#include "garage/world/TuningCameraController.h"
#include "platform/data/Registry.h"
#include "platform/objects/World.h"
#include "platform/tasks/Waits.h"

namespace Hub = Managers::EventManager;

REGISTER(TuningController)

void TuningController::OnEnabled() { Listen(Hub::ApplyTuning, &TuningController::ApplyTuning); }
// A controller destroyed during the wait in the garage must not leave the flag set, or later steps
// would take the path for a busy camera.
void TuningController::OnDestroyed() { Hub::ApplyingTuning = false; }

void TuningController::ApplyTuning(TuningItem* tuningItem) {
    // Cars that only stand in the garage hear of it too.
    if (!_levelData || carModification->GetCurrentLevelData() != _levelData) return;
    // Read once, before the steps below can change it. A second step bought during the wait
    // neither turns the camera nor starts a wait of its own.
    const bool isCameraBusy = Hub::ApplyingTuning;
    const bool turnsInGarage = Hub::IsGarageOpened && !Hub::SkipTuningAnimation;
    // The garage's own camera turns to the part. That dresses the car anew, still in what it wore.
    if (!isCameraBusy && turnsInGarage) Hub::OnGarageTabButtonClicked(tuningItem->Type);
    // Has to precede the save, since CarTuningSO writes just the steps whose flag is set.
    tuningItem->IsCompleted = true;
    carModification->SaveTuningData(*_levelData);
    const std::vector<CustomizationItemBase*> items = Unlock(*tuningItem);
    carModification->SaveCustomizationData(*_levelData);
    for (CustomizationItemBase* item : items) {
        Hub::CustomizationAppliedQuest(item);
        if (!tuningItem->SingleModify) Notify(tuningItem->Type);
    }
    Hub::TuningSaved();

    // The wait that is already running raises TuningActionCompleted at its end, so this path does
    // not.
    if (isCameraBusy) return Show(*tuningItem, items);
    if (turnsInGarage) return ShowInGarage(*tuningItem, items).Forget();
    auto* camera = Hub::SkipTuningAnimation ? nullptr : World::Find<TuningCameraController>();
    if (camera) {
        // The callback may run when this controller is gone, hence the Ref and its test. The items
        // are copied because the local list ends with this call.
        camera->MoveCamera(tuningItem->Type, [car = Ref(this), tuningItem, items] {
            if (car) car->Show(*tuningItem, items);
        });
    } else {
        Show(*tuningItem, items);
        Hub::TuningActionCompleted();
    }
}

std::vector<CustomizationItemBase*> TuningController::Unlock(const TuningItem& tuningItem) const {
    CarCustomizationSO* catalogue = carModification->GetSelectedCarCustomization(_levelData->CarType);
    if (!catalogue) return {};
    if (tuningItem.SingleModify) {
        catalogue->EquipSingleModificationItem(*_levelData, tuningItem.Type);
        return {catalogue->GetSingleModificationItem(*_levelData, tuningItem.Type)};
    }
    std::vector<CustomizationItemBase*> items;
    for (int id : tuningItem.ItemIDsToUnlock) {
        catalogue->UnlockItem(tuningItem.Type, id);
        items.push_back(catalogue->GetItem(tuningItem.Type, id));
        if (items.back()) catalogue->Equip(*items.back());
    }
    return items;
}

// Takes the items by value because the coroutine goes on after ApplyTuning has returned and its
// list is gone.
Task<> TuningController::ShowInGarage(TuningItem& tuningItem, std::vector<CustomizationItemBase*> items) {
    constexpr float secondsToTurn = 0.7f;
    Hub::ApplyingTuning = true;
    co_await Seconds(secondsToTurn);
    Show(tuningItem, items);
    // Cleared before the event, so that its listeners no longer find a step in progress.
    Hub::ApplyingTuning = false;
    Hub::TuningActionCompleted();
}

void TuningController::Show(TuningItem& tuningItem, const std::vector<CustomizationItemBase*>& items) const {
    for (CustomizationItemBase* item : items) Hub::ApplyCustomization(item, true);
    Managers::SoundManager::PlaySound(soundSettings->GetCustomizationSound(tuningItem.Type));
    Hub::HapticPulse(QX::Haptic::HapticType::Light);
    Hub::OnTuningApplied(&tuningItem);
}

void TuningController::Notify(CustomizationType tab) const {
    const int level = currentLevelID->Value();
    const LevelMode mode = currentLevel->GetCurrentLevelMode();
    const int customerLevel = customerGarageData->GetCustomerGarageLevelID();
    // ApplyTuning calls this for each item of a step, so a tab that was already notified for the
    // same level, car and mode is left alone. The garage button is notified in either case.
    if (!Hub::IsTabNotifiedOnce(tab, level, _levelData->CarType, mode, customerLevel))
        Hub::NotifyTab(tab, level, _levelData->CarType, mode, customerLevel);
    Hub::NotifyGarageButton(currentLevel->GetCurrentLevelID(), currentLevel->GetWorld());
}
