/*
 * Turns a won race into payments, saved progress and counters, and keeps a snapshot of it for the
 * win screen. Both kinds of race follow the same order: work out the packs, store the snapshot
 * with the old balances, record the win, pay, count, save, and then announce it. The snapshot must
 * come before the payment, or the screen would have no earlier state to count up from. An ad
 * multiplies later through Multiply, which works from the result it is handed and not from the
 * latest one.
 */
#include "races/result/RaceResults.h"

#include "core/data/rewards/RewardKind.h"
#include "core/data/tables/rows/Races.h"
#include "core/hub/PipwhistleAPI.h"
#include "core/hub/events/Currencies.h"
#include "core/hub/events/LiveEvents.h"
#include "core/hub/events/Races.h"
#include "core/hub/events/Screens.h"
#include "core/interfaces/ICollectionBookFunnel.h"
#include "core/interfaces/ICurrentLevelProvider.h"
#include "core/interfaces/ILevelMoneySettingsProvider.h"
#include "core/interfaces/IRaceFunnelDataProvider.h"
#include "core/interfaces/IRivalFunnelDataProvider.h"
#include "core/save/SaveSystem.h"
#include "core/vocabulary/Screens.h"
#include "platform/injection/Installer.h"
#include "platform/math/Normalize.h"
#include "races/entry/TimeRaces.h"

namespace Hub = Managers::EventManager;
using Managers::SaveSystem;

namespace Race {

INSTALLER(RaceResultsInstaller) { container.Bind<RaceResults>().New<RaceResults>(); }

namespace {

using Packs = std::vector<RaceRewardPack>;

Packs Balances() {
    return {{RewardType::Money, Hub::GetSoftCurrency()},
            {RewardType::Gold, Hub::GetHardCurrency()},
            {RewardType::UpgradeCurrency, Hub::GetUpgradeCurrency()},
            {RewardType::DriverToken, Hub::GetDriverToken()}};
}

void Pay(const Packs& packs, ChestDropType from) {
    for (const RaceRewardPack& pack : packs)
        RewardKind::Of(pack.RewardType).GivePrize(pack.RewardAmount, from);
}

}  // namespace

Packs RaceResult::All() const {
    // The rewards of the race come first and the extras follow; the copy leaves the stored result
    // as it is.
    Packs all = rewards;
    all.insert(all.end(), extras.begin(), extras.end());
    return all;
}

bool RaceResult::CanGrow(const RaceRewardPack& pack) {
    const RewardType type = pack.RewardType;
    return type == RewardType::Gold || type == RewardType::Money || type == RewardType::DriverToken;
}

void RaceResults::WinForMoney() {
    PayMoneyRace();
    Hub::ChangeScreen(ScreenType::RaceWinScreen);
}

void RaceResults::PayMoneyRace(const RaceFunnelData* finished) {
    const MoneyRaceData* race = moneyRace->GetAvailableFunnelData();
    // Read before the new score is granted below, since the comparison at the end needs the former
    // best. Without a money race it is 0.
    const float score = moneyRaceScore->Value(), oldBest = race ? race->GetPlayerHighScore() : 0;
    // The share of the money runs from 0.1 for a score of 0 to 1 for a score that equals the old
    // best.
    const float share = Normalize(score, 0, oldBest, 0.1f, 1);
    const Packs money{{RewardType::Money, levelMoneySettings->GetMoneyRaceMoney() * share}};
    // With false this is a mere question; the call with true further down grants the milestones.
    Packs milestones = race ? race->GetGrantedRaceRewardPacks(score, false) : Packs();
    // Counted before the empty packs are removed, because a milestone without a reward is still
    // reached. Of three with one empty, two are paid and three are counted.
    const size_t newMilestones = milestones.size();
    std::erase_if(milestones, [](const RaceRewardPack& pack) { return pack.RewardType == RewardType::None; });
    const Packs finish = finished ? finished->GetRaceRewardPacks() : Packs();
    Packs extras = milestones;
    extras.insert(extras.end(), finish.begin(), finish.end());
    // A new object for each win, so whoever still holds an earlier result keeps it unchanged.
    // Balances and milestones are read here, before anything is granted.
    latest = std::make_shared<RaceResult>(RaceResult{.rewards = money,
                                                     .extras = extras,
                                                     .balances = Balances(),
                                                     .score = score,
                                                     .oldBest = oldBest,
                                                     .milestones = moneyRace->GetFunnelUIData(),
                                                     .newMilestones = newMilestones});

    if (race) race->GetGrantedRaceRewardPacks(score, true);
    if (finished) finished->MarkAsCompleted(currentLevel->GetCurrentLevelID());
    Pay(money, ChestDropType::timeRace);
    Pay(milestones, ChestDropType::debugger);
    Pay(finish, ChestDropType::timeRace);
    timeRaces->BeginCooldown();
    CountMoneyRace(newMilestones);
    SaveSystem::SaveCommonParameterAssets();
    // Equalling the old best counts as beating it, but a first score does not, as there was
    // nothing to beat.
    if (score >= oldBest && oldBest > 0.1f) Hub::MoneyRaceHighscoreBeaten(score);
    if (finished) Hub::TimeAgainstCompleted();
}

void RaceResults::CountMoneyRace(size_t newMilestones) {
    Hub::MoneyRaceCompleted();
    timeRaceCount->Add(1);
    PipwhistleAPI::TrackEvent("timeRaceComp");
    for (size_t i = 0; i < newMilestones; i++) {
        timeRewId->Add(1);
        PipwhistleAPI::TrackEvent("timeRaceRewComp");
    }
}

void RaceResults::WinAgainstRival(const RaceRivalData* race) {
    const Packs rewards = race ? race->GetRaceRewardPacks() : Packs();
    latest =
        std::make_shared<RaceResult>(RaceResult{.rewards = rewards, .rival = race, .balances = Balances()});
    // The snapshot is stored by now, so the win screen can read it as soon as it opens. A null
    // race leaves it with no rewards, but the win is still shown and counted.
    Hub::ChangeScreen(ScreenType::RaceWinScreen);

    const bool isCounted = RecordWin(race);
    Pay(rewards, ChestDropType::rivRace);
    rivalRaceCompleteAnimation->SetValue(!Hub::HighlightAfterRivalRace);
    rivRaceCount->Add(1);
    PipwhistleAPI::TrackEvent(collectionBookRaceActive->Value() ? "colRaceComp" : "rivRaceComp");
    SaveSystem::SaveCommonParameterAssets();
    if (race && race->Boss != BossType::None) Hub::RivalRaceBossCompleted();
    // A win that the ladder does not count has been paid and saved, yet it must not set off the
    // ladder's events or rewards.
    if (!isCounted) return;
    Hub::RivalRaceCompleted();
    // Comes last because it has to see this win as recorded.
    rivalFunnel->CheckAndGiveCompletionRewards();
}

/// Answers whether the ladder counts it.
bool RaceResults::RecordWin(const RaceRivalData* race) const {
    if (!collectionBookRaceActive->Value()) return rivalFunnel->MarkAsWon(race);
    if (race)
        collectionBookFunnel->MarkRaceCompleted(Hub::CollectionBookCurrentEntryPoint,
                                                Hub::CollectionBookCurrentLevelId, race->RaceFunnelId);
    // A race of the collection book counts, except while a weekend event is loaded.
    return !Hub::WeekendEventLoaded;
}

void RaceResults::Multiply(const RaceResult& result, float factor) const {
    // The reward itself was paid at the win, so just the difference is due: 100 gold at a factor
    // of 3 gives 200 more. Packs that cannot grow and the extras are left alone.
    for (const RaceRewardPack& pack : result.rewards)
        if (RaceResult::CanGrow(pack)) Pay({{pack.RewardType, pack.RewardAmount * (factor - 1)}}, {});
}

}  // namespace Race
