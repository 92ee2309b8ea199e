/*
 * Raises the number garageAreaIDToUnlock by one whenever a quest group pays out one of the three
 * garage rewards, and lifts it to 1 at the start of a game when it is still lower.
 */
#include "core/hub/QuestEventManager.h"
#include "core/hub/events/GameFlow.h"
#include "core/parameters/GenericParameter.h"
#include "core/save/SaveSystem.h"
#include "core/vocabulary/Progress.h"
#include "platform/data/Registry.h"
#include "platform/objects/Component.h"

namespace QuestSystem {

/// Some groups of quests open the next area of the hall.
class GarageQuestAdapter final : public Component {
    void OnEnabled() override {
        Listen(Managers::EventManager::StartGame, [this] {  // earlier saves begin before the first area
            // Only a value below 1 is touched: 0 becomes 1, while 3 stays 3 however often a game
            // starts.
            if (garageAreaIDToUnlock->Value() < 1) garageAreaIDToUnlock->SetValue(1);
        });
        Listen(QuestEventManager::GiveQuestGroupReward, [this](QuestGroupRewardType reward) {
            using enum QuestGroupRewardType;
            if (reward != Garage_C && reward != Garage_B && reward != Garage_A) return;
            garageAreaIDToUnlock->Add(1);
            // Comes after the addition, so that the save holds the new number.
            Managers::SaveSystem::SaveCommonParameterAssets();
        });
    }
    Inject<GenericParameter<int>> garageAreaIDToUnlock{this, "GarageAreaIDToUnlock"};
};

REGISTER(GarageQuestAdapter)

}  // namespace QuestSystem
