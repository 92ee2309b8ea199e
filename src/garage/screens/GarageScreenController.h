#pragma once
#include "core/data/looks/GenericSpriteMappingSo.h"
#include "core/interfaces/ILevelRewardsProvider.h"
#include "core/screens/IInitializable.h"
#include "garage/screens/CarTierPart.h"
#include "garage/screens/CustomizationPanel.h"
#include "garage/screens/GarageCarCard.h"
#include "garage/screens/GarageUIStateApplier.h"
#include "platform/tasks/Task.h"
#include "platform/ui/RectTransform.h"
#include "platform/ui/ScrollView.h"

namespace UI::Customization {

/// The kinds of items that the car can wear, a tab for each, and the items of the selected one.
class GarageScreenController : public Component,
                               public Interfaces::IInitializable,
                               public ICustomizaitonScreen {
public:
    Ref<RectTransform> tabButtonsContent;  // scrolls
    Ref<CustomizationPanelItemContent> itemContent;
    FIELDS(tabButtonsContent, itemContent)

    void Initialize() override;
    void OnButtonClicked(CustomizationPanelTabButton& tab) override;

protected:
    void SetUpTabs();
    /// The one that was open for this car, else the first.
    void SelectTab();

    Inject<Interfaces::ICurrentLevelProvider> currentLevel{this};
    Inject<Interfaces::ICustomerGarageDataProvider> customerGarageData{this};
    Inject<Interfaces::ICarModificationProvider> carModification{this};

private:
    void OnDisabled() override { _car = nullptr; }
    std::vector<CustomizationPanelTabButton*> Tabs() const {
        return tabButtonsContent->Object().GetComponentsInChildren<CustomizationPanelTabButton>(true);
    }
    bool OwnsMore(const LevelData& level, CustomizationType type) const;

    Ref<const LevelData> _car;  // of this visit
    Ref<CustomizationPanelTabButton> _selectedTabButton;
};

/// Base of the screens of all garages: the car's card, what it wears, and how the next one is unlocked.
class GarageCarScreen : public GarageScreenController {
public:
    Ref<GarageCarCard> carCard;
    Ref<QXButton> driveButton, unlockButton;
    Ref<QXButton> nextCarButton, previousCarButton;  // none where only one car stands
    std::vector<Ref<CarTierPart>> carTierParts;
    Ref<ScrollView> carStrip;  // shows them; none where only one car stands
    Ref<Label> leagueText;     // none during events
    Ref<Garage::GarageUIStateApplier> garageUIStateApplier;
    FIELDS_AFTER(GarageScreenController, carCard, driveButton, unlockButton, nextCarButton, previousCarButton,
                 carTierParts, carStrip, leagueText, garageUIStateApplier)

    void Initialize() override;

protected:
    /// A class that overrides it calls it.
    void OnEnabled() override;

    // What differs from garage to garage.

    /// What the player can unlock now. The last that holds counts.
    virtual void UpdateUnlockState() = 0;
    /// States in which the player chooses what the car wears.
    virtual bool ShowsItems(const std::string& state) const {
        return state == Garage::GarageUIStateApplier::none;
    }
    virtual Task<> UnlockCar() = 0;

    /// The next car comes when the garage was opened for it. One for each visit.
    void OfferNextCar(const Event<>& changeCar);
    void OfferCurrentCar();
    void SetState(const char* state) { garageUIStateApplier->SetState(state); }
    void ShowLeague(int tier);

    /// The car's record is done: the flags of the visit end.
    static void EndUnlocking();
    /// They show with the first drive in the new car.
    void PromiseLevelRewards();
    /// The new car is looked at for a moment, then it drives.
    Task<> DriveAway();

    Inject<GenericParameter<int>> carID{this, "carID"};  // for analytics
    Inject<GenericParameter<int>> carUnlockCount{this, "carUnlockCount"};
    Inject<Interfaces::ILevelRewardsProvider> levelRewards{this};

private:
    void OnCreated() override;
    void ShowCarCard();
    void ShowCars();

    Inject<Scriptables::GenericSpriteMappingSo> genericSpriteMapping{this};
    bool _isCarOffered = false;
};

}  // namespace UI::Customization
