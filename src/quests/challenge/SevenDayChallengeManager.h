#pragma once
#include "core/data/tables/TableAsset.h"
#include "core/parameters/GenericParameter.h"
#include "core/vocabulary/Progress.h"
#include "platform/data/OrderedMap.h"
#include "platform/objects/Component.h"
#include "platform/tasks/Task.h"
#include "platform/time/DateTime.h"
#include "quests/track/IQuestTrack.h"

namespace SevenDayChallenge {

/// One quest of a day.
struct QuestConfig {
    int questId = 0;  // unique in its day
    int day = 0;
    std::string header;
    ProgressType progressType{};
    double targetValue = 0;
    RewardConfig reward;
    int xpAmount = 0;
    bool isCompleted = false;  // claimed
};

/// What saves hold of it.
struct SerializableQuestData {
    int Day = 0, ID = 0;
    bool IsCompleted = false;
    FIELDS(Day, ID, IsCompleted)
    SAVED_AS("SevenDayChallenge::SerializableQuestData")
};

/// The days of the challenge, and what its track of experience gives.
class SevenDayChallengeDatabaseSO : public TableAsset {
public:
    OrderedMap<int, std::vector<QuestConfig>> days;
    std::vector<PinPointConfig> pinPoints;

    void LoadExcel() override;

private:
    void Check(const TableCheck& check) const override;
};

/// A week of quests, a list for each day. It begins when the player first opens its screen; each day opens
/// the next list. After seven days nothing counts any more, and a day later all that wasn't claimed is gone.
class SevenDayChallengeManager : public Component, public IQuestTrack {
public:
    const std::vector<QuestConfig>& QuestsOf(int day) const { return _days.Get(day); }
    const std::vector<PinPointConfig>& PinPoints() const override { return _pinPoints; }
    int CollectedXp() const override;
    int MaxXp() const override;

    bool IsDayOpen(int day) const { return ElapsedDays() >= day; }
    bool IsDayCompleted(int day) const;
    bool HasDayNotification(int day) const;
    bool IsReached(const QuestConfig& quest) const;
    static double ProgressOf(const QuestConfig& quest);
    /// Until nothing counts any more.
    TimeSpan RemainingTime() const override;

    void Open() override;
    /// Answers whether it can be claimed; then it is.
    bool Claim(int day, int questId);
    bool ClaimPinPoint(size_t place) override;
    /// The next time that the player looks, it begins anew.
    void Reset();

private:
    void OnEnabled() override;
    void OnCreated() override;
    Task<> Run();

    void Load();
    void SaveQuests() const;
    /// All that is saved of one challenge.
    std::vector<std::string> Keys() const;
    /// The date may be wrong, now or when the challenge began. The one that fits it goes on.
    void FollowDate();
    /// Sets this challenge aside. The one that was there goes on, or none.
    void ChangePlaces();
    bool HasButtonNotification() const;

    /// None before the clock is ready; now, before it has begun.
    DateTime Begin() const;
    int ElapsedDays() const;
    bool CanCountProgress() const;

    Inject<SevenDayChallengeDatabaseSO> database{this};
    Inject<GenericParameter<int>> sDayLoopId{this, "sDayLoopIdKey"};  // for analytics, all three
    Inject<GenericParameter<int>> sDayScore{this, "sDayScoreKey"};
    Inject<GenericParameter<int>> sDayId{this, "sDayIdKey"};

    OrderedMap<int, std::vector<QuestConfig>> _days;
    std::vector<PinPointConfig> _pinPoints;
};

}  // namespace SevenDayChallenge
