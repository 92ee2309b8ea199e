/*
 * Turns the reward fields of race rows into lists and keeps the player's progress in SaveSystem.
 * The rows stay unchanged: the methods are const, and those about progress load and save records
 * under a key built from completedKey. Races against the clock and against rivals save lists of
 * won races through the helpers at the top. A money race saves one record with its high score and
 * its count of completed milestones. Changing the format of a key loses sight of progress already
 * saved.
 */
#include "core/data/tables/rows/Races.h"

#include <fmt/format.h>

#include <algorithm>

#include "core/save/SaveSystem.h"

using Managers::SaveSystem;

namespace {

using SavedRaces = std::vector<SerializableFunnelData>;

SavedRaces::iterator Find(SavedRaces& races, int funnelId) {
    return std::find_if(races.begin(), races.end(),
                        [&](const SerializableFunnelData& race) { return race.FunnelId == funnelId; });
}

bool IsRaceCompleted(const std::string& key, int funnelId) {
    auto races = SaveSystem::Load<SavedRaces>(key);
    const auto race = Find(races, funnelId);
    return race != races.end() && race->IsCompleted;
}

void CompleteRace(const std::string& key, int funnelId) {
    auto races = SaveSystem::Load<SavedRaces>(key);
    const auto race = Find(races, funnelId);
    // An entry that exists is changed in place, so winning again adds no second one; Find would
    // see only the first.
    if (race != races.end()) {
        race->IsCompleted = true;
    } else {
        races.push_back({funnelId, true});
    }
    SaveSystem::Save(key, races);
}

}  // namespace

std::vector<RaceRewardPack> RaceRewardPack::Filled(std::initializer_list<RaceRewardPack> packs) {
    std::vector<RaceRewardPack> filled;
    for (const RaceRewardPack& pack : packs) {
        // Only the type decides: {None, 50} is dropped, while a pack with another type and an
        // amount of 0 stays.
        if (pack.RewardType != RewardType::None) filled.push_back(pack);
    }
    return filled;
}

std::vector<RaceRewardPack> RaceFunnelData::GetRaceRewardPacks() const {
    return RaceRewardPack::Filled({{RewardType, RewardAmount}, {RewardType2, RewardAmount2}});
}

bool RaceFunnelData::IsCompleted(int currentLevelID) const {
    // The level comes from the caller, not from LevelId: for level 12 the default key is
    // RaceFunnel_12, and the races of that level share one list.
    return IsRaceCompleted(fmt::format("{}{}", completedKey, currentLevelID), RaceFunnelId);
}

void RaceFunnelData::MarkAsCompleted(int currentLevelID) const {
    CompleteRace(fmt::format("{}{}", completedKey, currentLevelID), RaceFunnelId);
}

std::vector<RaceRewardPack> RaceRivalData::GetRaceRewardPacks() const {
    return RaceRewardPack::Filled({{RewardType, RewardAmount}, {RewardType2, RewardAmount2}});
}

std::string RaceRivalData::SaveKey(int garageId, LevelMode levelMode) const {
    // Keeps garage 3 of the customers apart from garage 3 of the other modes: for race 7 the
    // default keys end in CustomerGarage_3_7 and 3_7.
    const char* mode = levelMode == LevelMode::CustomerGarage ? "CustomerGarage_" : "";
    return fmt::format("{}{}{}_{}", completedKey, mode, garageId, RaceFunnelId);
}

bool RaceRivalData::IsCompleted(int garageId, LevelMode levelMode) const {
    return IsRaceCompleted(SaveKey(garageId, levelMode), RaceFunnelId);
}

void RaceRivalData::MarkAsCompleted(int garageId, LevelMode levelMode) const {
    CompleteRace(SaveKey(garageId, levelMode), RaceFunnelId);
}

std::vector<RaceRewardPack> RivalRaceCompletionRewardData::GetRewardPacks() const {
    return RaceRewardPack::Filled(
        {{RewardType, RewardAmount}, {RewardType2, RewardAmount2}, {RewardType3, RewardAmount3}});
}

std::array<MoneyRaceData::Milestone, MoneyRaceData::TotalMilestones> MoneyRaceData::Milestones() const {
    return {{{MilestoneScore1, {RewardType, RewardAmount}},
             {MilestoneScore2, {RewardType2, RewardAmount2}},
             {MilestoneScore3, {RewardType3, RewardAmount3}},
             {MilestoneScore4, {RewardType4, RewardAmount4}}}};
}

std::string MoneyRaceData::SaveKey() const { return fmt::format("{}{}", completedKey, LevelId); }

MoneyRaceSerializedFunnelData MoneyRaceData::Progress() const {
    return SaveSystem::Load<MoneyRaceSerializedFunnelData>(SaveKey());
}

std::vector<RaceRewardPack> MoneyRaceData::GetRaceRewardPacks() const {
    const auto [first, second, third, fourth] = Milestones();
    return RaceRewardPack::Filled({first.reward, second.reward, third.reward, fourth.reward});
}

float MoneyRaceData::GetPlayerHighScore() const { return Progress().HighScore; }

bool MoneyRaceData::IsCompleted(int milestoneIndex) const {
    return Progress().CompletedMilestonesCount >= milestoneIndex;
}

void MoneyRaceData::MarkAsCompleted() const {
    MoneyRaceSerializedFunnelData progress = Progress();
    progress.CompletedMilestonesCount++;
    SaveSystem::Save(SaveKey(), progress);
}

void MoneyRaceData::UpdateHighScore(float newScore) const {
    MoneyRaceSerializedFunnelData progress = Progress();
    // Raise the score only after its rewards are granted, since GetGrantedRaceRewardPacks gives
    // nothing up to the saved high score.
    if (newScore <= progress.HighScore) return;
    progress.HighScore = newScore;
    SaveSystem::Save(SaveKey(), progress);
}

std::vector<RaceRewardPack> MoneyRaceData::GetGrantedRaceRewardPacks(float newScore, bool dataSave) const {
    std::vector<RaceRewardPack> granted;
    MoneyRaceSerializedFunnelData progress = Progress();
    if (newScore <= progress.HighScore) return granted;

    const auto milestones = Milestones();
    // Starts at the first milestone above the old high score, so the scores must rise from
    // milestone 1 to 4. With scores of 100, 200, 300 and 400, a high score of 150 and a new score
    // of 320, it starts at 200 and grants the rewards of 200 and 300.
    auto milestone = std::find_if(milestones.begin(), milestones.end(),
                                  [&](const Milestone& each) { return each.score > progress.HighScore; });
    for (; milestone != milestones.end(); ++milestone) {
        if (newScore >= milestone->score) granted.push_back(milestone->reward);
    }
    if (dataSave) {
        // A reward of type None is counted too, because the count stands for milestones, not for
        // filled packs.
        progress.CompletedMilestonesCount += static_cast<int>(granted.size());
        progress.HighScore = newScore;
        SaveSystem::Save(SaveKey(), progress);
    }
    return granted;
}

std::optional<RaceRewardPack> MoneyRaceData::GetRaceRewardPackById(int id) const {
    if (id < 0 || id >= TotalMilestones) return {};
    return Milestones()[id].reward;
}

std::vector<Race::RaceFunnel::UI::MoneyRaceFunnelUIData> MoneyRaceData::GetUIData() const {
    std::vector<Race::RaceFunnel::UI::MoneyRaceFunnelUIData> data;
    const int completed = Progress().CompletedMilestonesCount;
    for (const Milestone& milestone : Milestones()) {
        // The size before the push is the index of this milestone. With 2 completed, 0 and 1 are
        // Completed, 2 is Available and 3 is Lock; with 4 completed, none is Available.
        const int index = static_cast<int>(data.size());
        const auto state = index < completed    ? RacePopupUIItemState::Completed
                           : index == completed ? RacePopupUIItemState::Available
                                                : RacePopupUIItemState::Lock;
        data.push_back({state, milestone.reward, milestone.score});
    }
    return data;
}
