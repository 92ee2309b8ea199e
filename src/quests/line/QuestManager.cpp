/*
 * Keeps the progress of the quest line and answers the hub's questions about it. OnCreated joins
 * the groups of the database with the saved flags; from then on the first group with an open quest
 * is the current one, and its first open quest the current quest. The current group is stored
 * nowhere: it follows from the flags each time. Whoever completes a quest sets its flags and then
 * raises CompleteQuest, upon which QuestCompleted saves and, once the group has no open quest,
 * gives its reward.
 */
#include <algorithm>

#include "core/hub/QuestEventManager.h"
#include "core/hub/events/GameFlow.h"
#include "core/hub/events/OpenScreens.h"
#include "core/hub/events/Tuning.h"
#include "core/interfaces/ICarModificationProvider.h"
#include "core/interfaces/ICurrentLevelProvider.h"
#include "core/parameters/GenericParameter.h"
#include "core/save/SaveSystem.h"
#include "core/vocabulary/Levels.h"
#include "core/vocabulary/Screens.h"
#include "platform/data/Registry.h"
#include "platform/objects/Component.h"
#include "quests/line/QuestDatabaseSO.h"

using Managers::SaveSystem;

namespace QuestSystem {

/// Leads the player along the line of quests: one group after the other, and one quest at a time.
class QuestManager final : public Component {
    static constexpr const char* saveKey = "QuestCompletedData";

    void OnCreated() override {
        _questGroups = questDatabase->GetQuestGroups();
        const auto saved = SaveSystem::Load<std::vector<SerializableQuestData>>(saveKey);
        bool isAnyNew = false;
        for (auto& [group, quests] : _questGroups) {
            for (QuestData& quest : quests) {
                const auto known = std::ranges::find(saved, quest.questID, &SerializableQuestData::ID);
                const bool isNew = known == saved.end();
                // A quest without a saved entry is judged by IsPast, and both flags take that
                // result; a known one keeps what the save says.
                quest.isCompleted = isNew ? IsPast(quest) : known->IsCompleted;
                quest.goCompleted = isNew ? quest.isCompleted : known->GoCompleted;
                isAnyNew |= isNew;
            }
        }
        // Written at once, so that the judgement is made one time only. Otherwise a new quest left
        // open could count as past after the next car is unlocked.
        if (isAnyNew) Save();
    }
    /// Whoever comes from another line of quests, or from none, begins with those of his newest car. A quest
    /// that is new in an earlier one doesn't call him back.
    bool IsPast(const QuestData& quest) const {
        const int unlocked = currentLevel->GetUnlockedCarCount();
        // With a count of 3, a quest for car 3 is past and one for car 4 is open. A quest for car
        // 3 that asks for 4 unlocked cars stays open as well.
        return quest.levelID <= unlocked &&
               (quest.progressType != ProgressType::UnlockCar || quest.targetValue <= unlocked);
    }
    void Save() const {
        std::vector<SerializableQuestData> saved;
        for (const auto& [group, quests] : _questGroups)
            for (const QuestData& each : quests)
                saved.push_back({each.questID, each.isCompleted, each.goCompleted});
        SaveSystem::Save(saveKey, saved);
    }

    void OnEnabled() override {
        Listen(Managers::EventManager::PreStartGame,
               [] { Managers::EventManager::QuestPanelActivity = true; });
        using QuestHub = QuestEventManager;
        Listen(QuestHub::HighlightCurrentQuest, &QuestManager::MakeRoom);
        Listen(QuestHub::CompleteQuest, &QuestManager::QuestCompleted);
        Listen(QuestHub::CompleteQuests, &QuestManager::CompleteAllQuests);
        Listen(QuestHub::IsQuestDataReady, [] { return true; });
        Listen(QuestHub::GetCurrentQuest, &QuestManager::GetCurrentQuest);
        Listen(QuestHub::CompletedQuestCount, &QuestManager::GetCompletedQuestCount);
        Listen(QuestHub::TotalQuestCount, [this] { return static_cast<int>(Current().size()); });
        Listen(QuestHub::IsAnyQuestAvailable, [this] { return GetCurrentQuest() != nullptr; });
        Listen(QuestHub::IsAnyQuestAvailableForCar, &QuestManager::IsAnyQuestAvailableForCar);
        Listen(QuestHub::IsLastQuest, &QuestManager::IsLastQuest);
        Listen(QuestHub::GetGroupReward, &QuestManager::GetGroupRewardType);
        Listen(QuestHub::GetCurrentGroupCarID,
               [this] { return questDatabase->GetCarIdByGroupId(CurrentGroup()); });
    }
    void OnStarted() override { QuestEventManager::QuestDataInitialized(); }

    static bool IsOpen(const std::vector<QuestData>& quests) {
        return std::ranges::any_of(quests, &QuestData::IsOpen);
    }
    /// The first with an open quest; -1 when all are done.
    int CurrentGroup() const {
        for (const auto& [group, quests] : _questGroups)
            if (IsOpen(quests)) return group;
        return -1;
    }
    std::vector<QuestData>& Current() {
        // Stands in when no group is open and CurrentGroup gives -1. It is shared by all calls and
        // has to stay empty.
        static std::vector<QuestData> none;
        std::vector<QuestData>* quests = _questGroups.Find(CurrentGroup());
        return quests ? *quests : none;
    }
    QuestData* GetCurrentQuest() {
        std::vector<QuestData>& quests = Current();
        // The pointer leads into _questGroups and stays valid because no groups or quests are
        // added after OnCreated; QuestView holds on to it.
        const auto quest = std::ranges::find_if(quests, &QuestData::IsOpen);
        return quest == quests.end() ? nullptr : &*quest;
    }
    int GetCompletedQuestCount(bool onlyWithoutStepLeft) {
        return static_cast<int>(std::ranges::count_if(Current(), [&](const QuestData& quest) {
            // A last quest that is claimed but still waits for the garage makes the difference: in
            // a group of 5 the count is 5 without the flag and 4 with it.
            return quest.isCompleted && (quest.goCompleted || !onlyWithoutStepLeft);
        }));
    }
    bool IsLastQuest(const QuestData& quest) {
        const std::vector<QuestData>& quests = Current();
        return !quests.empty() && quests.back().questID == quest.questID;
    }
    /// Customers' cars come after all main ones, whichever of those waits meanwhile.
    bool IsAnyQuestAvailableForCar() {
        const bool isCustomers = currentLevel->GetWorld() == GameWorld::CustomersGarage;
        const int car = isCustomers ? currentLevel->GetReachedMaxLevelID() : currentLevelID->Value();
        for (const auto& [group, quests] : _questGroups)
            if (IsOpen(quests) && questDatabase->IsGroupAndCarConnected(group, car)) return true;
        return false;
    }

    /// The last group that is claimed as a whole, before one that isn't; -1 at the beginning.
    int GetLastCompletedGroupId() const {
        int last = -1;
        for (const auto& [group, quests] : _questGroups) {
            // This looks at isCompleted alone, so a group whose garage step is still open is both
            // the last completed and the current one.
            if (!std::ranges::all_of(quests, &QuestData::isCompleted)) break;
            last = group;
        }
        return last;
    }
    QuestGroupRewardType GetGroupRewardType(TargetQuestOrder order) {
        // Next adds 1 to an id, which relies on group ids that follow one another without gaps;
        // before anything is completed it asks for group 0.
        return questDatabase->GetQuestGroupRewardType(
            order == TargetQuestOrder::Previous ? GetLastCompletedGroupId()
            : order == TargetQuestOrder::Next   ? GetLastCompletedGroupId() + 1
                                                : CurrentGroup());
    }

    // A last quest with a garage step comes here twice: when it is claimed, where the group is
    // still open and only the save happens, and when the garage is opened, where the reward
    // follows. The sender must have set the flags before, since both Save and IsOpen read them.
    void QuestCompleted(QuestData* quest) {
        if (!quest) return;
        Save();
        const int group = questDatabase->GetGroupId(quest->questID);
        if (const std::vector<QuestData>* quests = _questGroups.Find(group); !quests || IsOpen(*quests))
            return;
        QuestEventManager::GiveQuestGroupReward(questDatabase->GetQuestGroupRewardType(group));
        QuestEventManager::QuestGroupCompleted(group);
    }

    /// The steps of tuning hide the controls of the road. Who asks for one of those has them back first.
    void MakeRoom(ProgressType type, bool isShown) const {
        namespace Hub = Managers::EventManager;
        if (!isShown || Hub::CurrentPanelType != PanelType::Tuning || Hub::ApplyingTuning) return;
        if (type == ProgressType::Tuning && carModification->IsAnyTuningAvailable()) return;
        Hub::OnPanelChanged(PanelType::Upgrade);
        // The repeated request reaches this method too and ends at the first test once the panel
        // is no longer Tuning.
        QuestEventManager::HighlightCurrentQuest(type, true);
    }

    // Sets the progress to the target but claims nothing, so the rewards still wait for the
    // player. Where two quests share type and car, the later one decides the value.
    void CompleteAllQuests() {
        for (const auto& [group, quests] : _questGroups)
            for (const QuestData& quest : quests)
                if (!quest.isCompleted)
                    QuestEventManager::UpdateProgress(ProgressUseType::Quest, quest.progressType,
                                                      quest.targetValue, true, quest.levelID);
    }

    Inject<QuestDatabaseSO> questDatabase{this};
    Inject<GenericParameter<int>> currentLevelID{this, "CurrentLevelID"};
    Inject<Interfaces::ICurrentLevelProvider> currentLevel{this};
    Inject<Interfaces::ICarModificationProvider> carModification{this};
    OrderedMap<int, std::vector<QuestData>> _questGroups;  // with what is done of them
};

REGISTER(QuestManager)

}  // namespace QuestSystem
