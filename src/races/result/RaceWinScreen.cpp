/*
 * Shows the latest race result and offers a choice between an ad that multiplies the rewards and
 * going on without it. Initialize takes the result, holds the counters at the balances from before
 * it and fills the parts for that kind of race. Both buttons lead to ClosePanel, which sends out
 * the rewards, waits for them and for chests, and leaves the race. The parameter WinSpinMultiplier
 * ties the needle, the text on the ad button and the factor for the result together.
 */
#include <algorithm>
#include <cmath>

#include "core/data/looks/CarSpriteHolderSO.h"
#include "core/data/looks/UISpriteMappingSO.h"
#include "core/data/rewards/IAPRewardMap.h"
#include "core/data/rewards/RewardKind.h"
#include "core/data/tables/rows/Races.h"
#include "core/hub/QXButton.h"
#include "core/hub/SoundManager.h"
#include "core/hub/events/Chests.h"
#include "core/hub/events/Currencies.h"
#include "core/hub/events/Purchases.h"
#include "core/hub/events/Races.h"
#include "core/interfaces/IAdManager.h"
#include "core/interfaces/ICurrencyFlyActionHandler.h"
#include "core/screens/IInitializable.h"
#include "core/screens/ScreenAnimator.h"
#include "core/util/CurrencyFormatter.h"
#include "core/vocabulary/Buttons.h"
#include "core/vocabulary/Presentation.h"
#include "platform/data/Registry.h"
#include "platform/log/Log.h"
#include "platform/motion/MethodCall.h"
#include "platform/tasks/Waits.h"
#include "platform/text/Format.h"
#include "races/entry/MoneyRacePopup.h"
#include "races/entry/RivalRaces.h"
#include "races/entry/TimeRaces.h"
#include "races/result/RaceResults.h"
#include "races/result/WinArrowRotator.h"

namespace Hub = Managers::EventManager;
using IAP::IAPRewardMap;
using Managers::SoundManager;

namespace Race {

/// The end of a race that was won: what it has given. An ad can multiply that: what a race for money gave by
/// what a needle points at, the currencies of a race against a rival by two. When the player has chosen, the
/// rewards fly to their counters and the road comes back.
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
    std::vector<Ref<Image>> rewButtonRival;  // what the ad doubles
    Ref<ICurrencyFlyActionHandler> softCurrencyFlyActionHandler, hardCurrencyFlyActionHandler,
        upgradeCurrencyFlyActionHandler, driverTokenFlyActionHandler;
    std::vector<Ref<Label>> counters;  // money, gold, bolts, tokens
    // Each shows the parts of its kind of race.
    Ref<UI::Screens::ScreenAnimator> rivalScreenAnimator, moneyRaceScreenAnimator;
    FIELDS(rewardedx2Button, noThanksButton, winTextLabel, raceButtonMultiplierText, raceRewardUIItem,
           milestoneRewardItem, milestoneRewardArea, arrowRotator, moneyRacePopup, raceFunnelIdTitle,
           clanMemberImage, rivalRewardItem, rewButtonRival, softCurrencyFlyActionHandler,
           hardCurrencyFlyActionHandler, upgradeCurrencyFlyActionHandler, driverTokenFlyActionHandler,
           counters, rivalScreenAnimator, moneyRaceScreenAnimator)

    /// Each result begins once; a popup that closes above it changes nothing.
    void Initialize() override {
        // The pointers are compared and not the contents, so the same result object coming back
        // doesn't open the choice again. If both are null it returns too, before anything reads
        // the result.
        if (_result == raceResults->Latest()) return;
        _result = raceResults->Latest();
        _isClosing = false;
        HoldCounters();
        ShowDoubled(IsRivalry() ? _result->rewards : std::vector<RaceRewardPack>());
        rewardedx2Button->buttonType = IsRivalry() ? ButtonTypeForAnalytics::rwRivalRacex2Button
                                                   : ButtonTypeForAnalytics::rwTimeRaceWinx2Button;
        winTextLabel->SetText(IsRivalry() ? "YOU WIN!" : "RACE COMPLETED");
        // The needle sets the parameter only when its field changes, and with the default angles
        // it starts in the field of 5. Had the last race left 5 here, the button would keep its
        // old text. This must come before ShowRivalRace, which sets 2.
        winSpinMultiplier->SetValue(1);
        IsRivalry() ? ShowRivalRace() : ShowMoneyRace();
        SetChoice(true);
        SoundManager::StopUISound(SoundType::Countdown);
        SoundManager::PlaySound(SoundType::Success);
    }
    void Begin() override { Animator(!IsRivalry()).ShowAsync().Forget(); }

    // Parts of the screen can call these once they have come.

    /// The score grows and its milestones come to life; then the parts that were stopped go on.
    void InitializeMoneyRacePopup() {
        moneyRacePopup->Animate(
            {_result->score, _result->oldBest, _result->milestones, _result->newMilestones},
            [this] { ContinueScreenAnimations(true); });
    }
    /// The next parts wait: those of a race for money, or of one against a rival.
    void StopScreenAnimations(bool money) { Animator(money).Stop(); }
    void ContinueScreenAnimations(bool money) { Animator(money).Continue(); }

private:
    void OnEnabled() override {
        Hub::IsAnyRacePanelActive = true;
        Listen(rewardedx2Button->onClick, &RaceWinScreen::RewardedX2Button);
        Listen(noThanksButton->onClick, &RaceWinScreen::NoThanksButton);
        Listen(winSpinMultiplier->OnValueChanged, &RaceWinScreen::OnSpinUpdated);
        Listen(Hub::RewardProcessCompleted, [this] { _rewardGiven = true; });
        // The end of the chest queue releases both waits in ClosePanel: the one for the reward
        // just sent and the last one for the chests.
        Listen(Hub::ChestQueueFinished, [this] { _rewardGiven = _chestOpeningCompleted = true; });
        // OnDisabled has let the counters go, so they are held again, but not once closing has
        // begun and the rewards are on their way to them.
        if (_result && !_isClosing) HoldCounters();  // back from another screen
    }
    void OnDisabled() override {
        Hub::IsAnyRacePanelActive = false;
        // The blocks go out through the hub and not to this screen's labels alone, so they have to
        // be lifted when the screen goes.
        BlockDisplays(false);
    }

    bool IsRivalry() const { return raceMode->Value() == RaceMode::Rivalry; }
    UI::Screens::ScreenAnimator& Animator(bool money) const {
        return *(money ? moneyRaceScreenAnimator : rivalScreenAnimator);
    }

    void SetChoice(bool isOpen) const {
        // Needs a result. Without a reward that can grow, the ad button stays off while the other
        // one works.
        rewardedx2Button->SetInteractable(isOpen &&
                                          std::ranges::any_of(_result->rewards, &RaceResult::CanGrow));
        noThanksButton->SetInteractable(isOpen);
    }
    /// The counters stand still, with what he had before, until the rewards fly to them.
    void HoldCounters() const {
        // Blocked before the old balances are written, so that a live balance doesn't replace
        // them.
        BlockDisplays(true);
        // Labels and balances are paired by index and must keep the same order. With four labels
        // and two balances the last two labels keep their text.
        for (size_t i = 0; i < counters.size() && i < _result->balances.size(); i++)
            counters[i]->SetText(Utilities::CurrencyFormatter::Format(_result->balances[i].RewardAmount));
        // Rivals give no money, and the car against them may have other money than the one on the road.
        if (!counters.empty()) counters.front()->Object().SetActive(!IsRivalry());
    }
    static void BlockDisplays(bool isBlocked) {
        Hub::BlockSoftCurrencyDisplay(isBlocked);
        Hub::BlockHardCurrencyDisplay(isBlocked);
        Hub::BlockUpgradeCurrencyDisplay(isBlocked);
        Hub::BlockDriverTokenDisplay(isBlocked);
    }

    // What the race has given.

    void ShowMoneyRace() {
        ShowRewards(raceRewardUIItem, _result->rewards);
        milestoneRewardArea->SetActive(!_result->extras.empty());
        ShowRewards(milestoneRewardItem, _result->extras);
        // Packs beyond the last cell are not drawn: with three cells and five extras, the last two
        // are missing from the screen.
        if (_result->extras.size() > milestoneRewardItem.size())
            Log::Warning(
                "Not enough UI items to display all rewards. Please add more RaceRewardUIItem components.");
        InitializeMoneyRacePopup();
        arrowRotator->StartSpin();
    }

    void ShowRivalRace() {
        const RaceRivalData* race = _result->rival;
        std::optional<Rival::RivalClanMember> beaten;
        // Without rival data the title and the picture hide and the rewards still show. An
        // opponent that isn't found hides just the picture.
        if (race) beaten = rivalRaces->Opponent(race->RaceTier, race->RaceFunnelId, race->Boss);
        raceFunnelIdTitle->Object().SetActive(race);
        clanMemberImage->Object().SetActive(beaten.has_value());
        if (beaten) clanMemberImage->SetSprite(beaten->memberSprite);
        if (race) raceFunnelIdTitle->SetText(Text::Format("RACE {0}", race->RaceFunnelId));
        ShowRewards(rivalRewardItem, _result->rewards);
        // No needle is started for a rival, so the factor that RewardedX2Button reads is set here.
        // OnSpinUpdated passes over rivalries, which is why the text is set by hand as well.
        winSpinMultiplier->SetValue(2);
        raceButtonMultiplierText->SetText("x2");
    }

    // Works on its own copy, because it takes out what can't grow. If the second of three rewards
    // can't, the first two images show the first and the third, and the others hide.
    void ShowDoubled(std::vector<RaceRewardPack> rewards) const {
        std::erase_if(rewards, std::not_fn(&RaceResult::CanGrow));
        for (size_t i = 0; i < rewButtonRival.size(); i++) {
            rewButtonRival[i]->Object().SetActive(i < rewards.size());
            if (i < rewards.size())
                rewButtonRival[i]->SetSprite(
                    Scriptables::UISpriteMappingSO::Instance().GetSpriteByRewardType(rewards[i].RewardType));
        }
    }

    void ShowRewards(const std::vector<Ref<RaceRewardUIItem>>& cells,
                     const std::vector<RaceRewardPack>& packs) {
        // Each currency is to fly from the picture in its cell. A money race comes through here
        // for the rewards and then for the extras, so for a type in both, the cell among the
        // extras is handed over last.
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
        // A rival's button keeps its fixed text, and without rewards there is no first one to
        // read. The amount shown is that of the first reward alone: 1200 at a multiplier of 3 is
        // shown as 3600.
        if (IsRivalry() || _result->rewards.empty()) return;
        raceButtonMultiplierText->SetText(
            "x" + Utilities::CurrencyFormatter::Format(_result->rewards.front().RewardAmount * multiplier));
    }

    void RewardedX2Button() {
        // The needle stops before the factor is read below, so the field where the player pressed
        // is the one that counts.
        arrowRotator->StopSpin();
        SetChoice(false);
        adName->SetValue(IsRivalry() ? "rwRivalRaceWinx2" : "rwTimeRaceWinx2");
        // The screen may be gone or show another race when the ad ends. So the callback holds the
        // result, the results and the factor itself, and the screen by a Ref that it tests first.
        const auto onEnd = [screen = Ref(this), results = raceResults.Get(), result = _result,
                            factor = winSpinMultiplier->Value()](bool isWatched) {
            // Comes before the checks on the screen: a watched ad counts even if the screen has
            // closed meanwhile.
            if (isWatched) results->Multiply(*result, factor);
            if (!screen || !screen->IsRunning() || screen->_result != result) return;
            // After an ad that wasn't watched to the end both buttons open again. The needle stays
            // where it stopped, so a second try has the same factor.
            if (!isWatched) return screen->SetChoice(true);
            SoundManager::PlaySound(SoundType::Success);
            screen->ClosePanel().Forget();
        };
        adManager->ShowReward(onEnd, IsRivalry() ? AdReward::Everywhere : AdReward::ThisWorld);
    }

    void NoThanksButton() {
        arrowRotator->StopSpin();
        SetChoice(false);
        adName->SetValue(IsRivalry() ? "intRivRaceWin" : "intTimeRaceWin");
        adManager->ShowInterstitial([screen = Ref(this)] {
            if (screen) screen->ClosePanel().Forget();
        });
    }

    // The end.

    Task<> ClosePanel() {
        // A second call would send the rewards out again. The flag stays set until Initialize
        // takes the next result.
        if (std::exchange(_isClosing, true)) co_return;
        SetChoice(false);
        HandOverDriverChests();
        // This list has to live until the end of the coroutine, since the hub gets pointers into
        // it.
        const std::vector<IAPRewardMap> rewards = RewardsToShow();
        // RewardsToShow puts the chest last, so looking at the last entry is enough.
        const bool hasChest = !rewards.empty() && IsChest(rewards.back());
        // Set before anything is sent, because the chest queue can finish while the loop still
        // waits.
        _chestOpeningCompleted = !hasChest;
        for (const IAPRewardMap& reward : rewards) {
            // Cleared before the call and not after it, or an answer that comes during ShowReward
            // would be lost and the wait would not end.
            _rewardGiven = false;
            Hub::ShowReward(&reward, &reward == &rewards.back());
            // Before a chest covers the counters, each reward arrives.
            if (hasChest) co_await Until([this] { return _rewardGiven; });
        }
        // Without a chest the rewards are sent in one go and nothing is awaited, so a fixed time
        // lets them fly. The wait below then passes at once.
        if (!hasChest) co_await Seconds(2.5);
        co_await Until([this] { return _chestOpeningCompleted; });
        IsRivalry() ? rivalRaces->Leave() : timeRaces->Leave();
    }

    static bool IsChest(const IAPRewardMap& reward) {
        return RewardKind::Of(reward.rewardType).carChest.has_value();
    }
    /// What its counter doesn't show yet, with what an ad has added. Rounded up, it would make the counter
    /// fall.
    float Gained(RewardType type) const {
        // The balance now less the one from before the race: 1000 before and 1500 now give just
        // under 500. A type with no balance in the result gives 0 but still gets its entry in
        // RewardsToShow.
        const auto before = std::ranges::find(_result->balances, type, &RaceRewardPack::RewardType);
        if (before == _result->balances.end()) return 0;
        const double gained = RewardKind::Of(type).balance() - before->RewardAmount;
        // The cast to float can round a gain up, by less than one step, so one step towards zero
        // keeps it from exceeding the real gain. Zero stays zero.
        return std::nextafter(static_cast<float>(gained), 0.0f);
    }
    /// One of a kind, and at the end one for all chests, which open together.
    std::vector<IAPRewardMap> RewardsToShow() const {
        std::vector<IAPRewardMap> rewards;
        for (const RaceRewardPack& pack : _result->All()) {
            const IAPRewardMap reward{.rewardType = pack.RewardType, .quantity = Gained(pack.RewardType)};
            // Gained covers the whole rise of a type, so a second entry would count it twice:
            // money among both the rewards and the extras makes one entry with the sum.
            const bool isShown = std::ranges::any_of(rewards, [&](const IAPRewardMap& other) {
                return other.rewardType == reward.rewardType || (IsChest(other) && IsChest(reward));
            });
            if (!isShown && !RewardKind::Of(reward.rewardType).driverChest) rewards.push_back(reward);
        }
        // Chests go behind the rest, which keeps its order. ClosePanel relies on this to find the
        // chest.
        std::ranges::stable_partition(rewards, std::not_fn(IsChest));
        return rewards;
    }

    /// The driver has his already; they fly to him once the road is back.
    void HandOverDriverChests() {
        // Emptied first, so that chests from an earlier race don't fly again.
        Hub::RaceDriverChestRewards.Clear();
        for (const RaceRewardPack& pack : _result->All()) {
            const auto chest = RewardKind::Of(pack.RewardType).driverChest;
            if (!chest) continue;
            constexpr double most = 1000;
            // Packs for the same chest add up. Each is held between 0 and 1000 before the cast, so
            // 1500 counts as 1000 and a negative amount as nothing.
            Hub::RaceDriverChestRewards[*chest] += static_cast<int>(std::clamp(pack.RewardAmount, 0.0, most));
            raceDriverRewardsActive->SetValue(true);
        }
    }

    Inject<Managers::IAdManager> adManager{this};
    Inject<RaceResults> raceResults{this};
    Inject<TimeRaces> timeRaces{this};
    Inject<Rival::RivalRaces> rivalRaces{this};
    Inject<GenericParameter<RaceMode>> raceMode{this, "RaceMode"};
    Inject<GenericParameter<bool>> raceDriverRewardsActive{this, "RaceDriverRewardsActive"};
    // The needle injects the same parameter by this name, so the two names must stay alike.
    Inject<GenericParameter<float>> winSpinMultiplier{this, "WinSpinMultiplier"};
    Inject<GenericParameter<std::string>> adName{this, "adName"};

    // Null until the first Initialize. An ad's callback holds its own share, so a result can
    // outlast its turn on this screen.
    std::shared_ptr<const RaceResult> _result;
    bool _isClosing = false;
    // Set by the hub's events and watched by the waits in ClosePanel.
    bool _rewardGiven = false, _chestOpeningCompleted = false;
};
REGISTER(RaceWinScreen)
CALLABLE(RaceWinScreen, InitializeMoneyRacePopup)
CALLABLE(RaceWinScreen, StopScreenAnimations)
CALLABLE(RaceWinScreen, ContinueScreenAnimations)

}  // namespace Race
