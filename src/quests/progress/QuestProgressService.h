#pragma once
#include <optional>

#include "core/parameters/GenericParameter.h"
#include "core/vocabulary/Progress.h"
#include "platform/data/OrderedMap.h"
#include "platform/objects/Component.h"
#include "platform/tasks/Task.h"

namespace Events::Interface {
class ICurrentEventProvider;
}
namespace Interfaces {
class ICurrentLevelProvider;
class ICustomerGarageDataProvider;
class IFeatureDataProvider;
}  // namespace Interfaces

namespace QuestSystem {

/// How far the player is in one kind of progress. Saves hold a list of these.
struct SerializableProgressData {
    int ID = 0;  // a `ProgressType`
    double Value = 0;
    OrderedMap<int, double> LevelValues;  // by level or day; -1 where there is only one
    bool Initialized = false;
    OrderedMap<int, bool> LevelInitialized;  // the levels that quests have begun to count
    FIELDS(ID, Value, LevelValues, Initialized, LevelInitialized)
    SAVED_AS("QuestSystem::SerializableProgressData")
};

/// Keeps all progress of the player: one set for quests, events, the seven-day challenge and daily missions
/// each. What changes is saved before the call returns.
class QuestProgressService : public Component {
public:
    /// The kinds that quests count for each level by itself.
    std::vector<ProgressType> LevelBasedProgressTypes;
    FIELDS(LevelBasedProgressTypes)

private:
    struct Set {
        const char* key;
        const Event<ProgressType>* updated;
        std::vector<SerializableProgressData> kinds;
    };

    void OnCreated() override;
    void OnEnabled() override;
    void Load(Set& set, const std::string& key);
    /// Quests of a car that is new begin with what the player has reached.
    void BeginLevel(int level);

    void Update(ProgressUseType use, ProgressType type, double value, bool exact, std::optional<int> level);
    void Reset(ProgressUseType use, ProgressType type, double value, bool exact, std::optional<int> level);
    double GetProgress(ProgressUseType use, ProgressType type, int level);
    void Write(Set& set, ProgressType type, double value, bool exact, std::optional<int> level);
    Task<> Tell(Set& set, ProgressType type);
    void HardReset(ProgressUseType use);
    void Keep(ProgressUseType use, const std::string& key);
    void TakeBack(ProgressUseType use, const std::string& key);

    bool IsForLevels(ProgressType type) const;
    /// Whoever has a better car needn't finish this one for its quests.
    bool IsLeftBehind(int level) const;
    /// Weekend events count in their own world, those of the week everywhere.
    bool DoesEventCount() const;
    /// None, with an error, when there is no such set.
    Set* Find(ProgressUseType use);
    static SerializableProgressData* Find(Set& set, ProgressType type);

    Inject<GenericParameter<int>> currentLevelID{this, "CurrentLevelID"};
    Inject<::Events::Interface::ICurrentEventProvider> currentEvent{this};
    Inject<Interfaces::ICurrentLevelProvider> currentLevel{this};
    Inject<Interfaces::ICustomerGarageDataProvider> customerGarageData{this};
    Inject<Interfaces::IFeatureDataProvider> featureData{this};
    std::vector<Set> sets;  // by `ProgressUseType`, from 1
};

}  // namespace QuestSystem
