#include <algorithm>

#include "core/data/looks/CarSpriteHolderSO.h"
#include "core/data/looks/UISpriteMappingSO.h"
#include "core/data/rewards/IAPRewardMap.h"
#include "core/data/rewards/RewardKind.h"
#include "core/data/tables/rows/Races.h"
#include "core/hub/PipwhistleAPI.h"
#include "core/hub/QXButton.h"
#include "core/hub/SoundManager.h"
#include "core/hub/events/Chests.h"
#include "core/hub/events/Currencies.h"
#include "core/hub/events/Purchases.h"
#include "core/hub/events/Races.h"
#include "core/interfaces/IAdManager.h"
#include "core/interfaces/ICurrencyFlyActionHandler.h"
#include "core/interfaces/ILevelMoneySettingsProvider.h"
#include "core/interfaces/IRaceFunnelDataProvider.h"
#include "core/interfaces/IRivalFunnelDataProvider.h"
#include "core/save/SaveSystem.h"
#include "core/screens/IInitializable.h"
#include "core/screens/ScreenAnimator.h"
#include "core/util/CurrencyFormatter.h"
#include "core/util/GameUtilities.h"
#include "core/vocabulary/Buttons.h"
#include "core/vocabulary/Presentation.h"
#include "platform/data/Registry.h"
#include "platform/tasks/Waits.h"
#include "platform/text/Format.h"
#include "races/entry/MoneyRacePopup.h"
#include "races/entry/RivalRaces.h"
#include "races/entry/TimeRaces.h"
#include "races/result/WinArrowRotator.h"

namespace Hub = Managers::EventManager;
using IAP::IAPRewardMap;
using Managers::SoundManager;
using Utilities::GameUtilities;

namespace Race {

/// The end of a race that was won. It pays at once all that the race gives; then an ad can multiply it: what
/// a race for money gave by what a needle points at, the currencies of a race against a rival by two. When
/// the player has chosen, the rewards fly to their counters and the road comes back.
class RaceWinScreen final : public Component, public Interfaces::IInitializable {
public:
    Ref<QXButton> rewardedx2Button, noThanksButton;
    Ref<Label> winTextLabel;
    Ref<Label> raceButtonMultiplierText;  // what the ad makes of the money
    std::vector<Ref<RaceRewardUIItem>> raceRewardUIItem, milestoneRewardItem;
    Ref<SceneObject> milestoneRewardArea;
    Ref<WinArrowRotator> arrowRotator;
    Ref<MoneyRacePopup> moneyRacePopup;
    Ref<Label> raceFunnelIdTitle;
    Ref<Image> clanMemberImage;
    std::vector<Ref<RaceRewardUIItem>> rivalRewardItem;
    Ref<Image> rewButtonRival;  // what the ad doubles
    Ref<ICurrencyFlyActionHandler> softCurrencyFlyActionHandler, hardCurrencyFlyActionHandler,
        upgradeCurrencyFlyActionHandler, driverTokenFlyActionHandler;
    // Each shows the parts of its kind of race.
    Ref<UI::Screens::ScreenAnimator> rivalScreenAnimator, moneyRaceScreenAnimator;
    FIELDS(rewardedx2Button, noThanksButton, winTextLabel, raceButtonMultiplierText, raceRewardUIItem,
           milestoneRewardItem, milestoneRewardArea, arrowRotator, moneyRacePopup, raceFunnelIdTitle,
           clanMemberImage, rivalRewardItem, rewButtonRival, softCurrencyFlyActionHandler,
           hardCurrencyFlyActionHandler, upgradeCurrencyFlyActionHandler, driverTokenFlyActionHandler,
           rivalScreenAnimator, moneyRaceScreenAnimator)

    /// It also shows again when a chest above it has been opened: still the same race.
    void Initialize() override {
        if (std::exchange(_isInitialized, true)) return;
        _rewards.clear();
        BlockDisplays(true);
        winSpinMultiplier->SetValue(1);
        rivalRaceCompleteAnimation->SetValue(false);
        rewButtonRival->Object().SetActive(false);
        rewardedx2Button->buttonType = IsRivalry() ? ButtonTypeForAnalytics::rwRivalRacex2Button
                                                   : ButtonTypeForAnalytics::rwTimeRaceWinx2Button;
        winTextLabel->SetText(IsRivalry() ? "YOU WIN!" : "RACE COMPLETED");
        if (IsRivalry()) {
            GiveRivalRaceRewards();
        } else {
            GiveMoneyRaceRewards();
        }
        SetChoice(true);
        Managers::SaveSystem::SaveCommonParameterAssets();
        SoundManager::StopUISound(SoundType::Countdown);
        SoundManager::PlaySound(SoundType::Success);
        (IsRivalry() ? rivalScreenAnimator : moneyRaceScreenAnimator)->ShowAsync().Forget();
    }

private:
    void OnEnabled() override {
        Hub::IsAnyRacePanelActive = true;
        Listen(rewardedx2Button->onClick, &RaceWinScreen::RewardedX2Button);
        Listen(noThanksButton->onClick, &RaceWinScreen::NoThanksButton);
        Listen(winSpinMultiplier->OnValueChanged, &RaceWinScreen::OnSpinUpdated);
        Listen(Hub::RewardProcessCompleted, [this] { _rewardGiven = true; });
        Listen(Hub::ChestQueueFinished, [this] { _rewardGiven = _chestOpeningCompleted = true; });
    }
    void OnDisabled() override { Hub::IsAnyRacePanelActive = false; }

    bool IsRivalry() const { return raceMode->Value() == RaceMode::Rivalry; }

    void SetChoice(bool isOpen) const {
        const bool canGrow = !IsRivalry() || std::ranges::any_of(_rivalRewards, &IsDoubled);
        rewardedx2Button->SetInteractable(isOpen && canGrow);
        noThanksButton->SetInteractable(isOpen);
    }
    /// The counters stand still until the rewards fly to them.
    static void BlockDisplays(bool isBlocked) {
        Hub::BlockSoftCurrencyDisplay(isBlocked);
        Hub::BlockHardCurrencyDisplay(isBlocked);
        Hub::BlockUpgradeCurrencyDisplay(isBlocked);
        Hub::BlockDriverTokenDisplay(isBlocked);
    }

    // What a race for money gives.

    void GiveMoneyRaceRewards() {
        const float score = moneyRaceScore->Value();
        const MoneyRaceData* race = moneyRace->GetAvailableFunnelData();
        const float oldBest = race ? race->GetPlayerHighScore() : 0;
        moneyRacePopup->Initialize();  // with the milestones from before

        _money =
            levelMoneySettings->GetMoneyRaceMoney() * GameUtilities::Normalize(score, 0, oldBest, 0.1f, 1);
        const RaceRewardPack money{RewardType::Money, _money};
        Give(money.RewardType, _money, ChestDropType::timeRace);
        ShowRewards(raceRewardUIItem, {money});

        std::vector<RaceRewardPack> extras;
        if (race) extras = race->GetGrantedRaceRewardPacks(score, true);
        const size_t newMilestones = extras.size();
        for (const RaceRewardPack& pack : extras)
            Give(pack.RewardType, static_cast<float>(pack.RewardAmount), ChestDropType::debugger);
        CountRace(newMilestones);
        if (score >= oldBest && oldBest > 0.1f) Hub::MoneyRaceHighscoreBeaten(score);

        if (const RaceFunnelData* completed = Hub::CompletedTimeRace) {  // paid with the finish
            for (const RaceRewardPack& pack : completed->GetRaceRewardPacks()) {
                extras.push_back(pack);
                AddReward({.rewardType = pack.RewardType, .quantity = static_cast<float>(pack.RewardAmount)});
            }
        }
        std::erase_if(extras, [](const RaceRewardPack& pack) { return pack.RewardType == RewardType::None; });
        milestoneRewardArea->SetActive(!extras.empty());
        ShowRewards(milestoneRewardItem, extras);
        moneyRacePopup->Animate({score, oldBest, newMilestones});
        arrowRotator->StartSpin();
    }

    void CountRace(size_t newMilestones) {
        Hub::MoneyRaceCompleted();
        timeRaceCount->Add(1);
        PipwhistleAPI::TrackEvent("timeRaceComp");
        for (size_t i = 0; i < newMilestones; i++) {
            timeRewId->Add(1);
            PipwhistleAPI::TrackEvent("timeRaceRewComp");
        }
    }

    // What a race against a rival gives.

    void GiveRivalRaceRewards() {
        _rivalRewards.clear();
        rivRaceCount->Add(1);
        PipwhistleAPI::TrackEvent(collectionBookRaceActive->Value() ? "colRaceComp" : "rivRaceComp");
        rivalRaceCompleteAnimation->SetValue(!Hub::HighlightAfterRivalRace);
        const RaceRivalData* race = rivalFunnel->GetAvailableFunnelData();
        const auto* beaten = race ? rivalRaces->Opponent(race->RaceTier, race->RaceFunnelId) : nullptr;
        raceFunnelIdTitle->Object().SetActive(race);
        clanMemberImage->Object().SetActive(beaten);
        if (beaten) clanMemberImage->SetSprite(beaten->memberSprite);
        if (race) {
            if (race->Boss != BossType::None) Hub::RivalRaceBossCompleted();
            _rivalRewards = race->GetRaceRewardPacks();
            raceFunnelIdTitle->SetText(Text::Format("RACE {0}", race->RaceFunnelId));
        }
        for (const RaceRewardPack& pack : _rivalRewards)
            Give(pack.RewardType, static_cast<float>(pack.RewardAmount), ChestDropType::rivRace);
        ShowRewards(rivalRewardItem, _rivalRewards);

        const auto doubled = std::ranges::find_if(_rivalRewards, &IsDoubled);
        rewButtonRival->Object().SetActive(doubled != _rivalRewards.end());
        if (doubled != _rivalRewards.end())
            rewButtonRival->SetSprite(
                Scriptables::UISpriteMappingSO::Instance().GetSpriteByRewardType(doubled->RewardType));
        winSpinMultiplier->SetValue(2);
        raceButtonMultiplierText->SetText("x2");
    }
    static bool IsDoubled(const RaceRewardPack& pack) {
        const RewardType type = pack.RewardType;
        return type == RewardType::Gold || type == RewardType::Money || type == RewardType::DriverToken;
    }

    void Give(RewardType type, float quantity, ChestDropType source) {
        const IAPRewardMap reward{
            .rewardType = type, .chestDropType = source, .quantity = quantity, .overrideAmount = true};
        AddReward(reward);
        Hub::GiveReward(&reward);
    }

    static bool IsChest(const IAPRewardMap& reward) {
        return RewardKind::Of(reward.rewardType).carChest.has_value();
    }

    /// What is shown in the end: one of a kind, and one time the chests, which open all together.
    void AddReward(const IAPRewardMap& reward) {
        const auto same = std::ranges::find(_rewards, reward.rewardType, &IAPRewardMap::rewardType);
        if (same != _rewards.end()) {
            same->quantity += reward.quantity;
        } else if (!IsChest(reward) || std::ranges::none_of(_rewards, IsChest)) {
            _rewards.push_back(reward);
        }
    }

    void ShowRewards(const std::vector<Ref<RaceRewardUIItem>>& cells,
                     const std::vector<RaceRewardPack>& packs) {
        RaceRewardUIItem::Show(cells, packs);
        for (size_t i = 0; i < cells.size() && i < packs.size(); i++)
            if (ICurrencyFlyActionHandler* fly = FlyOf(packs[i].RewardType))
                fly->SetSource(&cells[i]->rewardImage->Rect());
    }
    ICurrencyFlyActionHandler* FlyOf(RewardType type) const {
        switch (type) {
            case RewardType::Money:
                return softCurrencyFlyActionHandler;
            case RewardType::Gold:
                return hardCurrencyFlyActionHandler;
            case RewardType::UpgradeCurrency:
                return upgradeCurrencyFlyActionHandler;
            case RewardType::DriverToken:
                return driverTokenFlyActionHandler;
            default:
                return nullptr;
        }
    }

    // The choice.

    void OnSpinUpdated(float multiplier) {
        if (IsRivalry()) return;
        raceButtonMultiplierText->SetText("x" + Utilities::CurrencyFormatter::Format(_money * multiplier));
    }

    void RewardedX2Button() {
        arrowRotator->StopSpin();
        SetChoice(false);
        adName->SetValue(IsRivalry() ? "rwRivalRaceWinx2" : "rwTimeRaceWinx2");
        adManager->ShowReward([screen = Ref(this)](bool isWatched) {
            if (!screen) return;
            if (!isWatched) return screen->SetChoice(true);
            screen->GiveExtra();
            SoundManager::PlaySound(SoundType::Success);
            screen->ClosePanel().Forget();
        });
    }

    void GiveExtra() {
        const float extra = winSpinMultiplier->Value() - 1;  // times what is paid already
        if (!IsRivalry()) return Give(RewardType::Money, _money * extra, ChestDropType::timeRace);
        for (const RaceRewardPack& pack : _rivalRewards)
            if (IsDoubled(pack))
                Give(pack.RewardType, static_cast<float>(pack.RewardAmount) * extra, ChestDropType::rivRace);
    }

    void NoThanksButton() {
        arrowRotator->StopSpin();
        SetChoice(false);
        adName->SetValue(IsRivalry() ? "intRivRaceWin" : "intTimeRaceWin");
        adManager->ShowInterstitial([screen = Ref(this)] {
            if (screen) screen->ClosePanel().Forget();
        });
    }

    // The end. It begins once for each race: the choice is closed then.

    Task<> ClosePanel() {
        HandOverDriverChests();
        std::ranges::stable_partition(_rewards, std::not_fn(IsChest));
        const bool hasChest = std::ranges::any_of(_rewards, IsChest);
        _chestOpeningCompleted = !hasChest;
        for (size_t i = 0; i < _rewards.size(); i++) {
            _rewardGiven = false;
            Hub::ShowReward(&_rewards[i], i + 1 == _rewards.size());
            // Before a chest covers the counters, each reward arrives.
            if (hasChest) co_await Until([this] { return _rewardGiven; });
        }
        if (!hasChest) co_await Seconds(2.5);
        co_await Until([this] { return _chestOpeningCompleted; });
        _isInitialized = false;
        BlockDisplays(false);
        if (IsRivalry()) {
            rivalRaces->Leave();
        } else {
            timeRaces->Leave();
        }
    }

    /// The driver gets his once the road is back.
    void HandOverDriverChests() {
        Hub::RaceDriverChestRewards.Clear();
        std::erase_if(_rewards, [this](const IAPRewardMap& reward) {
            const auto chest = RewardKind::Of(reward.rewardType).driverChest;
            if (!chest) return false;
            constexpr float most = 1000;
            Hub::RaceDriverChestRewards[*chest] = static_cast<int>(std::clamp(reward.quantity, 0.0f, most));
            raceDriverRewardsActive->SetValue(true);
            return true;
        });
    }

    Inject<RaceFunnel::Interface::IMoneyRaceDataProvider> moneyRace{this};
    Inject<RivalFunnel::Interface::IRivalFunnelDataProvider> rivalFunnel{this};
    Inject<Interfaces::ILevelMoneySettingsProvider> levelMoneySettings{this};
    Inject<Managers::IAdManager> adManager{this};
    Inject<TimeRaces> timeRaces{this};
    Inject<Rival::RivalRaces> rivalRaces{this};
    Inject<GenericParameter<RaceMode>> raceMode{this, "RaceMode"};
    Inject<GenericParameter<bool>> collectionBookRaceActive{this, "CollectionBookRaceActive"};
    Inject<GenericParameter<bool>> rivalRaceCompleteAnimation{this, "RivalRaceCompleteAnimation"};
    Inject<GenericParameter<bool>> raceDriverRewardsActive{this, "RaceDriverRewardsActive"};
    Inject<GenericParameter<float>> winSpinMultiplier{this, "WinSpinMultiplier"};
    Inject<GenericParameter<float>> moneyRaceScore{this, "MoneyRaceScore"};
    Inject<GenericParameter<int>> timeRaceCount{this, "timeRaceCount"};
    Inject<GenericParameter<int>> timeRewId{this, "timeRewId"};
    Inject<GenericParameter<int>> rivRaceCount{this, "rivRaceCount"};
    Inject<GenericParameter<std::string>> adName{this, "adName"};

    bool _isInitialized = false;                // for this race
    float _money = 0;                           // of a race for money
    std::vector<RaceRewardPack> _rivalRewards;  // of one against a rival
    std::vector<IAPRewardMap> _rewards;         // all that was given
    bool _rewardGiven = false, _chestOpeningCompleted = false;
};
REGISTER(RaceWinScreen)

}  // namespace Race
