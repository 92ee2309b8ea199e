#pragma once
#include "core/hub/events/Cards.h"
#include "core/interfaces/IPlayerUpgradeData.h"
#include "core/vocabulary/Progress.h"
#include "platform/injection/Container.h"

namespace QuestSystem {

/// Whether the player can still make so much progress: who has all boost cards gets no more, and who has all
/// skills, too, has nothing left to spend bolts on.
inline bool CanBeDone(ProgressType type, int count) {
    using Managers::EventManager::CanOpenCards;
    if (type == ProgressType::CardUnlocked) return CanOpenCards(count);
    return type != ProgressType::SpendBolt || CanOpenCards(1) ||
           Container::Root().Find<Interfaces::IPlayerUpgradeData>()->IsAnyUpgradeAvailable();
}

}  // namespace QuestSystem
