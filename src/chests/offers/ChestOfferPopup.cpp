/*
 * Lets the player choose between a free chest and a better one for an ad, each with an upgrade of
 * the car in some variants. Begin picks the chests, fills both items and draws the upgrade. The
 * claims meet in GiveChest, where _isOffering lets just one of them through; the close button and
 * the end of an ad read the same flag. An ad that ends after the popup has closed, or after the
 * free chest was taken, still pays out, but without opening the chest.
 */
#include <algorithm>

#include "chests/ChestTables.h"
#include "chests/offers/ChestGift.h"
#include "chests/offers/ChestOfferCard.h"
#include "core/data/levels/LevelUpgradeData.h"
#include "core/hub/events/Chests.h"
#include "core/hub/events/Screens.h"
#include "core/hub/events/Upgrades.h"
#include "core/interfaces/IAdManager.h"
#include "core/interfaces/ICarUpgrades.h"
#include "core/interfaces/ICurrentLevelProvider.h"
#include "core/interfaces/IGameSettingsProvider.h"
#include "core/interfaces/ILevelUpgradeSettingsProvider.h"
#include "core/interfaces/ITierMappingProvider.h"
#include "core/screens/IInitializable.h"
#include "core/util/EnumFormatter.h"
#include "core/vocabulary/Screens.h"
#include "core/vocabulary/Upgrades.h"
#include "platform/data/Registry.h"
#include "platform/random/Random.h"
#include "platform/tasks/Waits.h"
#include "platform/text/Format.h"

namespace Hub = Managers::EventManager;

namespace Chest {

/// One of the two chests of the popup. Where each tier is drawn by itself, it shows more of them.
class ChestOfferItem final : public ChestOfferCard {
public:
    // One set of objects for each layout; Initialize turns one on and the other off.
    std::vector<Ref<SceneObject>> defaultDisplayObjects, chestTierADisplayObjects;
    ChestSystem::TierLabels percentageLabelsChestTierA;
    FIELDS_AFTER(ChestOfferCard, defaultDisplayObjects, chestTierADisplayObjects, percentageLabelsChestTierA)

    void Initialize(ChestType chestType) override {
        // The layout is chosen on each call, by the same test that TierLabels uses, so the rows
        // that are filled are the rows that show.
        for (const Ref<SceneObject>& object : defaultDisplayObjects) object->SetActive(!IsLong());
        for (const Ref<SceneObject>& object : chestTierADisplayObjects) object->SetActive(IsLong());
        ChestOfferCard::Initialize(chestType);
    }

private:
    bool IsLong() const { return gameSettings->ChestTierA() || gameSettings->ChestTierC(); }

    const Sprite& Background(ChestType chestType) const override {
        return tierMapping->GetStrokeOfferSprite(chestType);
    }
    std::string ItemCountText(int count) const override {
        return ToText(count) + (count == 1 ? " Item" : " Items");
    }
    const ChestSystem::TierLabels& TierLabels() const override {
        return IsLong() ? percentageLabelsChestTierA : percentageLabels;
    }
    // The short layout gives "25%". The long one adds the amount and the tier in its colour, as in
    // "25% 2x" and then the name; an amount of 0 is shown as 1x.
    std::string TierText(const ChestSystem::ChestBase& chest, CustomizationTierType tier) const override {
        const std::string percentage = chest.GetTierPercentage(tier) + "%";
        if (!IsLong()) return percentage;
        return Text::Format("{0} <color={1}>{2}x {3}</color> Item", percentage,
                            ToText(tierMapping->GetTierColor(tier)), std::max(1, chest.GetTierAmount(tier)),
                            Utilities::EnumFormatter::FormatEnum(tier));
    }

    Inject<Interfaces::IGameSettingsProvider> gameSettings{this};
};
REGISTER(ChestOfferItem)

/// Offers a chest for nothing, or a better one for an ad. In two variants of the chest experiment an upgrade
/// of the car comes with it.
class ChestOfferPopup final : public Component, public Interfaces::IInitializable {
public:
    Ref<ChestOfferItem> freeChestItem, rewardedChestItem;
    Ref<Label> freeUpgradeInfoLabel, rewardedUpgradeInfoLabel;
    Ref<QXButton> closeButton;
    FIELDS(freeChestItem, rewardedChestItem, freeUpgradeInfoLabel, rewardedUpgradeInfoLabel, closeButton)

    void Begin() override;

private:
    // Both the labels and the claims take their numbers from here, so what is promised is what is
    // given.
    static constexpr int freeUpgrades = 1, rewardedUpgrades = 3;

    void OnEnabled() override;
    // With the flag down, an ad that ends later queues its chest instead of opening it over
    // another screen.
    void OnDisabled() override { Hub::ChestOfferPopUpStatus = _isOffering = false; }
    void FreeChestClaim();
    void RewardedChestClaim();
    void GiveChest(ChestType type, int upgrades);
    void GenerateRandomUpgrade();
    Task<> ClosePopup();

    Inject<ChestSystem::ChestFunnelSO> chestFunnel{this};
    Inject<ChestGift> chestGift{this};
    Inject<Interfaces::ICarUpgrades> carUpgrades{this};
    Inject<Managers::IAdManager> adManager{this};
    Inject<Interfaces::IGameSettingsProvider> gameSettings{this};
    Inject<Interfaces::ICurrentLevelProvider> currentLevel{this};
    Inject<Interfaces::ILevelUpgradeSettingsProvider> levelUpgradeSettings{this};
    Inject<Random> random{this};
    Inject<GenericParameter<int>> staminaUpgradeLevel{this, "StaminaUpgradeLevel"};
    Inject<GenericParameter<int>> topSpeedUpgradeLevel{this, "TopSpeedUpgradeLevel"};
    Inject<GenericParameter<int>> accelerationUpgradeLevel{this, "AccelerationUpgradeLevel"};
    Inject<GenericParameter<bool>> carUpgradeRewardsActive{this, "CarUpgradeRewardsActive"};
    Inject<GenericParameter<std::string>> chestRewardedWatched{this, "chestRewardedWatched"};
    Inject<GenericParameter<std::string>> adName{this, "adName"};
    ChestType _freeChestType{}, _rwChestType{};
    // Empty while no upgrade goes with the chests; then the labels are hidden and the claims give
    // the chest alone.
    std::optional<CarUpgradeCondition_A> _selectedUpgradeType;
    bool _isOffering = false;  // nothing was taken yet
};
REGISTER(ChestOfferPopup)

void ChestOfferPopup::OnEnabled() {
    Hub::ChestOfferPopUpStatus = true;
    Listen(freeChestItem->OnClaim, &ChestOfferPopup::FreeChestClaim);
    Listen(rewardedChestItem->OnClaim, &ChestOfferPopup::RewardedChestClaim);
    Listen(closeButton->onClick, [this] { ClosePopup().Forget(); });
}

void ChestOfferPopup::Begin() {
    _isOffering = true;
    const std::optional<ChestType> next = chestFunnel->GetNextChestType();
    // With nothing to offer the popup leaves again before either item is filled.
    if (!next) return Hub::ChangeScreen(ScreenType::Idle);
    _freeChestType = *next;
    _rwChestType = OneTierUp(*next);
    freeChestItem->Initialize(_freeChestType);
    rewardedChestItem->Initialize(_rwChestType);
    rewardedChestItem->chestClaimButton->buttonType = RewardedButton(_rwChestType);
    GenerateRandomUpgrade();
}

void ChestOfferPopup::GenerateRandomUpgrade() {
    // May be null for a level without settings, in which case no upgrade is offered.
    const LevelUpgradeData* settings =
        levelUpgradeSettings->GetLevelUpgradeSettings(currentLevel->GetRealLevelID());
    struct Upgrade {
        CarUpgradeCondition_A type;
        const char* name;
        int level;
    };
    std::vector<Upgrade> upgrades;
    if (settings && (gameSettings->ChestTierA() || gameSettings->ChestTierC())) {
        upgrades = {{CarUpgradeCondition_A::STAMINA, "STAMINA", staminaUpgradeLevel->Value()},
                    {CarUpgradeCondition_A::TOPSPEED, "TOP SPEED", topSpeedUpgradeLevel->Value()},
                    {CarUpgradeCondition_A::ACCELERATION, "ACCELERATION", accelerationUpgradeLevel->Value()}};
        // What has reached its limit drops out: with a MaxUpgradeAmount of 10, a level of 10 goes
        // and a level of 4 stays. If all three go, the chests come without an upgrade.
        std::erase_if(upgrades,
                      [&](const Upgrade& each) { return each.level >= settings->MaxUpgradeAmount; });
    }
    // Cleared first, so that the draw of an earlier offer can't be given with this one.
    _selectedUpgradeType.reset();
    // The labels are optional, hence the checks here and below.
    for (const Ref<Label>& label : {freeUpgradeInfoLabel, rewardedUpgradeInfoLabel})
        if (label) label->Object().SetActive(!upgrades.empty());
    if (upgrades.empty()) return;
    // Both chests carry the same kind of upgrade and differ only in the amount. The reference
    // points into the local list, so only the type is kept.
    const Upgrade& upgrade = random->Pick(upgrades);
    _selectedUpgradeType = upgrade.type;
    if (freeUpgradeInfoLabel)
        freeUpgradeInfoLabel->SetText(Text::Format("+{0} {1} UPGRADE", freeUpgrades, upgrade.name));
    if (rewardedUpgradeInfoLabel)
        rewardedUpgradeInfoLabel->SetText(Text::Format("+{0} {1} UPGRADE", rewardedUpgrades, upgrade.name));
}

// Needs no check of its own, since GiveChest turns away a second claim.
void ChestOfferPopup::FreeChestClaim() {
    chestRewardedWatched->SetValue("no");
    GiveChest(_freeChestType, freeUpgrades);
}

void ChestOfferPopup::RewardedChestClaim() {
    if (!_isOffering) return;  // another finger has taken the free one
    chestRewardedWatched->SetValue("yes");
    adName->SetValue(RewardedAd(_rwChestType));
    // Once the ad was seen the chest is his, whatever he has closed meanwhile.
    const auto onEnd = [me = Ref(this), gift = chestGift.Get(), type = _rwChestType, car = carUpgrades.Get(),
                        upgrade = _selectedUpgradeType](bool isWatched) {
        // Without a full view nothing is given and the offer stays open, so the free chest can
        // still be taken.
        if (!isWatched) return;
        // While the offer is open the usual way is taken, which also opens the chest and tells the
        // road about the upgrades.
        if (me && me->_isOffering) return me->GiveChest(type, rewardedUpgrades);
        gift->Queue(type);
        // Each call raises the level by one step, so three calls follow here; with no upgrade
        // drawn the loop doesn't run at all.
        for (int i = 0; upgrade && i < rewardedUpgrades; i++) car->Upgrade(*upgrade, true);
    };
    adManager->ShowReward(onEnd, _selectedUpgradeType ? AdReward::ThisWorld : AdReward::Everywhere);
}

void ChestOfferPopup::GiveChest(ChestType type, int upgrades) {
    // Reads and lowers the flag in one step: the first claim finds true and goes on, a later one
    // finds false and gives nothing.
    if (!std::exchange(_isOffering, false)) return;
    chestGift->Give(type).Forget();
    if (!_selectedUpgradeType) return;
    for (int i = 0; i < upgrades; i++) carUpgrades->Upgrade(*_selectedUpgradeType, true);
    // Type and amount are written before the flag below, so whoever reacts to the flag finds both.
    Hub::UpgradeType = *_selectedUpgradeType;
    Hub::UpgradeAmount = upgrades;
    carUpgradeRewardsActive->SetValue(true);  // the road shows them
}

Task<> ChestOfferPopup::ClosePopup() {
    // The short wait leaves time for a claim made at nearly the same moment; the flag is read only
    // afterwards.
    co_await Seconds(0.075);
    if (_isOffering) Hub::ChangeScreen(ScreenType::Idle);  // else his chest opens by now
}

}  // namespace Chest
