#include "core/hub/EventManager.h"
#include "core/hub/QXButton.h"
#include "core/interfaces/ILevelDatabaseProvider.h"
#include "core/vocabulary/Screens.h"
#include "platform/assets/Template.h"
#include "platform/data/Registry.h"
#include "platform/objects/Copy.h"
#include "platform/tasks/Waits.h"
#include "platform/ui/Label.h"

using Managers::EventManager;

namespace UI::Garage {

/// Leads to the first car of a garage.
class GarageChangeButton final : public Component {
public:
    Ref<Label> labelText;
    FIELDS(labelText)

    void Setup(int garageID) {
        _garageID = garageID;
        labelText->SetText("Garage " + std::to_string(garageID));
        GetComponent<Button>()->SetInteractable(levelDatabase->IsCustomerGarageActive() ||
                                                garageID != levelDatabase->GetCurrentGarageID());
    }

private:
    void OnEnabled() override {
        _isChanging = false;
        Listen(GetComponent<Button>()->onClick, &GarageChangeButton::OnClick);
    }
    void OnClick() {
        if (!std::exchange(_isChanging, true)) Change().Forget();
    }
    Task<> Change() {
        EventManager::ChangeScreen(ScreenType::Transition);
        while (EventManager::Transitioning) co_await NextFrame();
        EventManager::OnGarageClosed();
        EventManager::IsGarageOpened = false;
        if (levelDatabase->IsCustomerGarageActive()) {
            levelDatabase->LeaveCustomerGarage();
            EventManager::LoadParameterAssets();
        }
        levelDatabase->SetCurrentLevelData(*levelDatabase->GetGarageFirstLevelData(_garageID),
                                           levelDatabase->GetCurrentLevelData());
        EventManager::LoadParameterAssets();
        EventManager::IsGarageOpened = true;
        _isChanging = false;
        EventManager::OnGarageOpenedForNewDivision();
    }

    Inject<Interfaces::ILevelDatabaseProvider> levelDatabase{this};
    int _garageID = 0;
    bool _isChanging = false;
};
REGISTER(GarageChangeButton)

/// The garages that the player has reached, once there is more than one.
class GarageChangeButtonsController final : public Component {
public:
    AssetRef<Template> garageButton;
    FIELDS(garageButton)

private:
    void OnEnabled() override {
        Listen(EventManager::OnScreenChanged, &GarageChangeButtonsController::OnScreenChanged);
        Show();
    }
    void OnScreenChanged(ScreenType screen) {
        if (screen == ScreenType::Garage) Show();
    }
    void Show() {
        const int reached = levelDatabase->GetActiveGarageCount();
        const auto garages =
            static_cast<size_t>(reached > 1 && !EventManager::WeekendEventLoaded ? reached : 0);
        while (_garageButtons.size() < garages)
            _garageButtons.emplace_back(
                Copy(garageButton->Root(), &Object()).GetComponent<GarageChangeButton>());
        for (size_t i = 0; i < _garageButtons.size(); i++) {
            _garageButtons[i]->Object().SetActive(i < garages);
            if (i < garages) _garageButtons[i]->Setup(static_cast<int>(i) + 1);
        }
    }

    Inject<Interfaces::ILevelDatabaseProvider> levelDatabase{this};
    std::vector<Ref<GarageChangeButton>> _garageButtons;
};
REGISTER(GarageChangeButtonsController)

}  // namespace UI::Garage
