/*
 * Draws the rewards of a whole ladder into a row of slots and lets the player claim them in a
 * popup. The display and the popup share the same slot drawing; the display adds a tick for what
 * was given, the popup adds the payment. The popup takes the ID of the reward from the save when
 * it opens, shows the packs, and on a tap compares that ID with the save again before it pays,
 * marks the reward and deletes the pending entry. The save is thus what decides whether something
 * is still owed.
 */
#include "races/ladder/RivalRaceRewards.h"

#include <algorithm>
#include <utility>

#include "core/data/looks/UISpriteMappingSO.h"
#include "core/data/rewards/RewardKind.h"
#include "core/hub/events/OpenScreens.h"
#include "core/hub/events/Screens.h"
#include "core/interfaces/IRivalFunnelDataProvider.h"
#include "core/save/SaveSystem.h"
#include "core/screens/IInitializable.h"
#include "core/screens/UIScreen.h"
#include "core/util/CurrencyFormatter.h"
#include "core/vocabulary/Chests.h"
#include "platform/data/Registry.h"
#include "platform/text/Format.h"
#include "platform/ui/Button.h"
#include "races/ladder/RivalFunnelSO.h"

namespace Hub = Managers::EventManager;
using Managers::SaveSystem;

namespace Race::RivalFunnel {

void RivalRaceRewardVisualizer::Initialize(const RaceRewardPack& reward, bool isGiven) const {
    // The parts of a slot may be left unassigned, since a slot that just displays needs no fly
    // handler and one that is claimed needs no tick.
    if (rewardImage)
        rewardImage->SetSprite(
            Scriptables::UISpriteMappingSO::Instance().GetSpriteByRewardType(reward.RewardType));
    // Chests are counted with up to two decimals and no trailing zeros, so 3 becomes "x3" and 2.5
    // becomes "x2.5"; the other kinds go through the currency format.
    const std::string amount = RewardKind::IsChestProduct(reward.RewardType)
                                   ? Text::Format("{0:0.##}", reward.RewardAmount)
                                   : Utilities::CurrencyFormatter::Format(reward.RewardAmount);
    if (quantityText) quantityText->SetText("x" + amount);
    if (checkIcon) checkIcon->SetActive(isGiven);
    if (currencyFlyActionHandler) currencyFlyActionHandler->SetCurrencyType(reward.RewardType);
}

void RivalRaceRewardVisualizer::Show(const std::vector<RivalRaceRewardVisualizer>& slots,
                                     const std::vector<RaceRewardPack>& rewards, bool areGiven) {
    // With three slots and two rewards, the first two slots are filled and the third is hidden.
    // Rewards beyond the last slot are not drawn, though Pay still gives them. Unlike the other
    // parts, the slot object has to be assigned.
    for (size_t i = 0; i < slots.size(); i++) {
        slots[i].slot->SetActive(i < rewards.size());
        if (i < rewards.size()) slots[i].Initialize(rewards[i], areGiven);
    }
}

void RivalRaceRewardDisplay::Initialize(const RivalRaceCompletionReward* completionReward,
                                        bool allRacesCompleted) {
    const auto rewards =
        completionReward ? completionReward->GetRewardPacks() : std::vector<RaceRewardPack>();
    // The tick needs both the finished races and the mark in the save. The pointer is tested
    // before its ID is read.
    const bool isGiven =
        allRacesCompleted && completionReward && rivalFunnel->IsRewardGiven(completionReward->ID);
    RivalRaceRewardVisualizer::Show(rewardVisualizerList, rewards, isGiven);
}
REGISTER(RivalRaceRewardDisplay)

/// Gives the reward for a whole ladder: of a garage, of a league, of a weekend event.
class RivalRaceLeagueRewardsPopup final : public UI::Screens::UIScreen, public Interfaces::IInitializable {
public:
    Ref<Button> claimButton;
    std::vector<RivalRaceRewardVisualizer> rewardVisualizerList;
    Ref<Label> headerText;
    FIELDS(claimButton, rewardVisualizerList, headerText)

private:
    void OnEnabled() override { Listen(claimButton->onClick, &RivalRaceLeagueRewardsPopup::Claim); }

    void Initialize() override {
        _currentRewardID = PendingRewardID();
        const RivalRaceCompletionReward* reward = rivalFunnel->GetRewardByID(_currentRewardID);
        // With nothing to claim the popup closes itself at once, before any slot is drawn.
        if (!reward) return CloseScreen();
        if (headerText) headerText->SetText(HeaderOf(*reward));
        RivalRaceRewardVisualizer::Show(rewardVisualizerList, reward->GetRewardPacks(), false);
    }

    static std::string_view HeaderOf(const RivalRaceCompletionReward& reward) {
        static constexpr std::string_view garages[] = {"BRONZE GARAGE", "SILVER GARAGE", "GOLD GARAGE"};
        static constexpr std::string_view leagues[] = {"BRONZE LEAGUE", "SILVER LEAGUE", "GOLD LEAGUE"};
        // The order decides: a weekend reward ignores its other numbers, and a garage goes before
        // a league. Garages count from 1 and leagues from 0, so GarageID 2 gives "SILVER GARAGE",
        // while GarageID 0 with LeagueIndex 2 gives "GOLD LEAGUE". Numbers above the range give an
        // empty header.
        if (reward.IsWeekendEvent) return "RACES";
        if (reward.GarageID >= 1) return reward.GarageID <= 3 ? garages[reward.GarageID - 1] : "";
        return reward.LeagueIndex >= 0 && reward.LeagueIndex <= 2 ? leagues[reward.LeagueIndex] : "";
    }

    static int PendingRewardID() {
        return SaveSystem::Load<RivalRacePendingRewardSaveData>(RivalRacePendingRewardSaveData::Key)
            .PendingRewardID;
    }

    /// Pays and marks in one frame, so that no second tap and no end of the game comes between. What a
    /// weekend owes is paid at its end, which may come while this is open.
    void Claim() {
        // Takes the ID away before anything is paid: a second tap finds -1, gets no reward and
        // returns.
        const int id = std::exchange(_currentRewardID, -1);
        const RivalRaceCompletionReward* reward = rivalFunnel->GetRewardByID(id);
        if (!reward) return;
        // The pending entry may have been settled or replaced since the popup opened. Paying then
        // would give the same reward twice.
        if (id != PendingRewardID()) return CloseScreen();
        Pay(reward->GetRewardPacks());
        rivalFunnel->MarkRewardAsGiven(id);
        SaveSystem::Delete(RivalRacePendingRewardSaveData::Key);
        CloseScreen();
    }

    void Pay(const std::vector<RaceRewardPack>& rewards) const {
        for (size_t i = 0; i < rewards.size(); i++) {
            const auto& [type, amount] = rewards[i];
            ICurrencyFlyActionHandler* fly = i < rewardVisualizerList.size()
                                                 ? rewardVisualizerList[i].currencyFlyActionHandler.Get()
                                                 : nullptr;
            // A reward without a slot or without a handler is paid directly. The continue keeps it
            // from also going through the fly, so a pack takes one way or the other.
            if (!fly) {
                RewardKind::Of(type).GivePrize(amount, ChestDropType::rivRace);
                continue;
            }
            // The clamp limits just this count: an amount of 500 gives 12 and 0.5 gives 1. The
            // next call still passes the full amount.
            fly->ChangeCurrencyAmount(static_cast<int>(std::clamp(amount, 1.0, 12.0)));
            // The delays grow with the index, 0.1, 0.15 and 0.2 for the first three, so that the
            // flies start one after another.
            fly->QueueCurrencyFly(amount, true, {.delay = 0.1f + 0.05f * static_cast<float>(i)});
        }
    }

    static void CloseScreen() { Hub::ChangeScreen(Hub::RecentMainScreen); }

    Inject<Interface::IRivalFunnelDataProvider> rivalFunnel{this};
    int _currentRewardID = -1;
};
REGISTER(RivalRaceLeagueRewardsPopup)

}  // namespace Race::RivalFunnel
