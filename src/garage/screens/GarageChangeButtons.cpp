/*
 * Builds the list of garages between which the player can switch, and carries out the switch.
 * GaragesButton opens and closes the list, the controller makes the buttons and shows or hides
 * them one after another, and a tapped button moves the player to its garage. GarageListButton
 * holds the common path: cover the game, let the subclass change the level, then raise the event
 * that fits its answer. Initialize has to run before ShowButtons, because it makes the buttons;
 * Refresh sees to that whenever there is more than one garage.
 */
#include <fmt/format.h>

#include <algorithm>
#include <utility>

#include "core/data/tables/rows/LevelData.h"
#include "core/hub/QXButton.h"
#include "core/hub/events/Garages.h"
#include "core/hub/events/OpenScreens.h"
#include "core/hub/events/Tutorials.h"
#include "core/hub/events/Worlds.h"
#include "core/interfaces/ICurrentLevelProvider.h"
#include "core/interfaces/ICustomerGarageDataProvider.h"
#include "core/interfaces/ILevelDatabaseProvider.h"
#include "core/interfaces/ILevelRewardsProvider.h"
#include "core/parameters/GenericParameter.h"
#include "core/screens/PointerUtility.h"
#include "core/vocabulary/Screens.h"
#include "garage/CarUnlocks.h"
#include "garage/screens/GarageDoor.h"
#include "platform/assets/Template.h"
#include "platform/data/Registry.h"
#include "platform/input/Input.h"
#include "platform/motion/Tween.h"
#include "platform/objects/Copy.h"
#include "platform/objects/World.h"
#include "platform/tasks/Waits.h"
#include "platform/ui/CanvasGroup.h"
#include "platform/ui/Image.h"
#include "platform/ui/Label.h"

namespace Hub = Managers::EventManager;

namespace UI::Garage {

/// A garage in the list of those to which the player can go.
class GarageListButton : public Component {
public:
    Ref<Label> labelText;
    Sprite activeSprite, inactiveSprite;
    Ref<CanvasGroup> canvasGroup;
    FIELDS(labelText, activeSprite, inactiveSprite, canvasGroup)

    virtual void Setup(int garage) = 0;
    void Show() {
        // Starting from transparent gives a full fade in, even when an earlier fade out was cut
        // short.
        canvasGroup->SetAlpha(0);
        SetUsable(true);
        FadeTo(1);
    }
    void Hide(bool isInstant) {
        SetUsable(false);
        // The instant way returns before FadeTo, which also kills the tween. Without this line a
        // fade in still running would bring the button back into view.
        _tween.Kill();
        if (isInstant) return canvasGroup->SetAlpha(0);
        FadeTo(0);
    }

protected:
    void SetInteractable(bool interactable) {
        _isInteractable = interactable;
        Need<Image>().SetSprite(interactable ? activeSprite : inactiveSprite);
    }
    /// What happens behind the cover, between two garages. Answers whether a new car waits in the next.
    virtual bool ChangeLevel() = 0;
    /// To who taps it while it leads nowhere.
    virtual void TellWhatIsMissing() const {}

    Inject<Interfaces::ICurrentLevelProvider> currentLevel{this};
    Inject<Interfaces::ILevelDatabaseProvider> levelDatabase{this};
    Inject<Interfaces::ICustomerGarageDataProvider> customerGarageData{this};

private:
    void OnEnabled() override {
        Listen(Need<Button>().onClick, [this] {
            // The exchange makes the button good for one tap. The reload takes a while behind its
            // cover, and a second tap meanwhile finds the flag false, so it cannot start another
            // reload.
            if (std::exchange(_isInteractable, false)) return ReloadGarage().Forget();
            TellWhatIsMissing();
        });
    }
    void SetUsable(bool usable) {
        canvasGroup->SetBlocksRaycasts(usable);
        canvasGroup->SetInteractable(usable);
    }
    void FadeTo(float alpha) {
        _tween.Kill();
        // Runs on unscaled time, so the fade goes on while the game's own time is slowed or
        // stopped.
        _tween =
            Tween::Value(canvasGroup, &CanvasGroup::Alpha, &CanvasGroup::SetAlpha, alpha, 0.1f).Unscaled();
    }
    Task<> ReloadGarage() {
        // The old garage is closed behind the cover before the level changes, so the switch is not
        // seen.
        co_await GarageDoor::LeaveCovered(Lifetime());
        const bool hasNewCar = ChangeLevel();
        Hub::LoadParameterAssets();
        // LeaveCovered has cleared this flag. It is set again before the events below, so their
        // listeners find the garage open.
        Hub::IsGarageOpened = true;
        hasNewCar ? Hub::NewGarageUnlockedYet() : Hub::OnGarageOpenedForNewDivision();
    }

    bool _isInteractable = false;
    Tween _tween;
};

/// Leads to the first car of a garage.
class GarageChangeButton final : public GarageListButton {
    void Setup(int garage) override {
        _garageID = garage;
        labelText->SetText("Garage " + std::to_string(garage));
        // The garage in which the player stands leads nowhere, so its button is off. From the
        // customers' garage each numbered garage is a way out, also the one with the current
        // number.
        SetInteractable(customerGarageData->IsCustomerGarageActive() ||
                        garage != currentLevel->GetCurrentGarageID());
    }
    bool ChangeLevel() override {
        // The customers' garage is left first, so that GetCurrentLevelData below is asked when the
        // player is already out of it.
        if (customerGarageData->IsCustomerGarageActive()) {
            customerGarageData->LeaveCustomerGarage();
            Hub::LoadParameterAssets();
        }
        currentLevel->SetCurrentLevelData(*levelDatabase->GetGarageFirstLevelData(_garageID),
                                          currentLevel->GetCurrentLevelData());
        return false;
    }

    int _garageID = 0;
};
REGISTER(GarageChangeButton)

/// Leads to the customers' garage, once it is open.
class CustomerGarageJoinButton final : public GarageListButton {
public:
    Ref<SceneObject> lockedLabel;
    FIELDS_AFTER(GarageListButton, lockedLabel)

private:
    void Setup(int /*garage*/) override {
        const bool isActive = customerGarageData->IsCustomerGarageActive();
        // Being inside counts as open, whatever CanJoinCustomerGarage answers. A closed garage
        // returns early and leaves _isInteractable false, which is what sends a tap on to
        // TellWhatIsMissing.
        const bool isOpen = isActive || customerGarageData->CanJoinCustomerGarage();
        lockedLabel->SetActive(!isOpen);
        if (!isOpen) return;
        SetInteractable(!isActive);
        labelText->margins.y = labelText->margins.x;  // without the lock
        // The margins are changed as a plain field, so the label has to be told.
        labelText->Changed();
    }
    bool ChangeLevel() override {
        // Kept from before the garage is opened, because it also decides the answer: true on the
        // first visit makes ReloadGarage raise NewGarageUnlockedYet, false the event for a change
        // of garage.
        const bool isFirst = !customerGarageData->CustomerGarageIsUnlocked();
        if (isFirst) {
            OpenCustomerGarage(*customerGarageData, *levelRewards, *carUnlockCount);
        } else {
            customerGarageData->JoinCustomerGarage();
        }
        return isFirst;
    }
    void TellWhatIsMissing() const override {
        // A tap also ends here when the button's one use is spent or the player is already inside.
        // Only a visible lock means that something is missing. The car named is the last of the
        // main list, which must not be empty.
        if (lockedLabel->IsActive())
            Hub::ShowLockedButtonInfo(
                fmt::format("FULLY TUNE CAR {}", levelDatabase->GetMainFunnelLevelDataList().back().LevelID));
    }

    Inject<Interfaces::ILevelRewardsProvider> levelRewards{this};
    Inject<GenericParameter<int>> carUnlockCount{this, "carUnlockCount"};
};
REGISTER(CustomerGarageJoinButton)

/// The garages that the player has reached, and that of the customers. They come and go one by one.
class GarageChangeButtonsController final : public Component {
public:
    AssetRef<Template> garageButton, customerGarageButton;
    FIELDS(garageButton, customerGarageButton)

    void Initialize() {
        while (!Object().Children().empty()) World::DestroyNow(Object().Children().back());
        // DestroyNow takes the children away at once, which lets the loop above end. The
        // references to them have to go as well.
        _garageButtons.clear();
        const int reached = currentLevel->GetActiveGarageCount();
        // With 3 garages reached this makes four buttons: 1, 2 and 3, then the customers' one,
        // whose Setup ignores the 4 it gets.
        for (int garage = 1; garage <= reached; garage++) Add(*garageButton, garage);
        Add(*customerGarageButton, reached + 1);
        // New buttons start unseen and deaf to taps until ShowButtons. This also cancels a run
        // that was still going through the old ones.
        HideButtons(true);
    }
    void ShowButtons() {
        Run(_garageButtons, [](GarageListButton& button) { button.Show(); }).Forget();
    }
    void HideButtons(bool isInstant) {
        // The instant way starts no run of its own, so a showing still under way has to be stopped
        // here, or its remaining buttons would appear afterwards.
        _run.Cancel();
        if (isInstant) {
            for (const Ref<GarageListButton> button : _garageButtons) button->Hide(true);
            return;
        }
        // Buttons leave in the opposite order, so the last to come is the first to go.
        std::vector<Ref<GarageListButton>> lastFirst(_garageButtons.rbegin(), _garageButtons.rend());
        Run(std::move(lastFirst), [](GarageListButton& button) { button.Hide(false); }).Forget();
    }

private:
    void OnDisabled() override { _run.Cancel(); }
    void Add(const Template& original, int garage) {
        _garageButtons.emplace_back(Copy(original.Root(), &Object()).GetComponent<GarageListButton>());
        _garageButtons.back()->Setup(garage);
    }
    // The list is taken by value, since the coroutine waits between buttons and Initialize may
    // refill _garageButtons meanwhile. Renewing the source first keeps a showing and a hiding from
    // working against each other.
    Task<> Run(std::vector<Ref<GarageListButton>> buttons, void (*action)(GarageListButton&)) {
        _run.Renew();
        const CancelToken token = _run.Token();
        for (const Ref<GarageListButton>& button : buttons) {
            if (button) action(*button);
            // Four buttons begin their fades at 0, 0.05, 0.1 and 0.15 seconds, so the fades of 0.1
            // seconds overlap.
            co_await UnscaledSeconds(0.05, token);
        }
    }

    Inject<Interfaces::ICurrentLevelProvider> currentLevel{this};
    Inject<Interfaces::ILevelDatabaseProvider> levelDatabase{this};
    Inject<Interfaces::ICustomerGarageDataProvider> customerGarageData{this};
    std::vector<Ref<GarageListButton>> _garageButtons;
    CancelSource _run;  // a new run ends the one before
};
REGISTER(GarageChangeButtonsController)

/// Opens the list of garages, once there is more than one. A tap elsewhere closes it.
class GaragesButton final : public Component {
public:
    Ref<QXButton> garagesButton;
    Ref<GarageChangeButtonsController> garageChangeButtonsController;
    Ref<SceneObject> openArrow, garageUnlockInfoButton;
    Ref<CanvasGroup> canvasGroup;
    FIELDS(garagesButton, garageChangeButtonsController, openArrow, garageUnlockInfoButton, canvasGroup)

private:
    void OnEnabled() override {
        Listen(garagesButton->onClick, [this] { SetOpen(!_showingButtons); });
        Listen(Hub::OnScreenChanged, [this](ScreenType screen) {
            if (screen == ScreenType::Garage) Refresh();
        });
        Refresh();
    }
    void Refresh() {
        const int garages = currentLevel->GetActiveGarageCount();
        const bool isActive = garages > 1;
        canvasGroup->Show(isActive);
        constexpr int lastOfFirstGarage = 8;
        // The hint needs a single garage and exactly level 8 as the furthest reached; at 7 or 9 it
        // is hidden.
        garageUnlockInfoButton->SetActive(garages == 1 && reachedMaxLevelID->Value() == lastOfFirstGarage);
        // The list is rebuilt closed, so the flag and the arrow below are put back to match it.
        if (isActive) garageChangeButtonsController->Initialize();
        _showingButtons = false;
        openArrow->SetActive(false);
    }
    void OnFrame() override {
        if (!_showingButtons || !Input::MouseDown()) return;
        // Climbs from the pressed object to its parents. Reaching this object means a press within
        // it, and the list stays; running out of parents, or having nothing under the pointer,
        // closes it.
        const SceneObject* pressed = PointerUtility::GetUIObjectUnderPointer();
        while (pressed && pressed != &Object()) pressed = pressed->Parent();
        if (!pressed) SetOpen(false);
    }
    void SetOpen(bool open) {
        _showingButtons = open;
        openArrow->SetActive(open);
        if (open) {
            garageChangeButtonsController->ShowButtons();
        } else {
            garageChangeButtonsController->HideButtons(false);
        }
    }

    Inject<Interfaces::ICurrentLevelProvider> currentLevel{this};
    Inject<Interfaces::ILevelDatabaseProvider> levelDatabase{this};
    Inject<Interfaces::ICustomerGarageDataProvider> customerGarageData{this};
    Inject<GenericParameter<int>> reachedMaxLevelID{this, "ReachedMaxLevelID"};
    bool _showingButtons = false;
};
REGISTER(GaragesButton)

}  // namespace UI::Garage
