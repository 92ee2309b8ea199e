#pragma once
#include "core/hub/events/Cards.h"
#include "core/vocabulary/Progress.h"

namespace QuestSystem {

/// Whether the player can still make so much progress: who has all boost cards gets no more.
inline bool CanBeDone(ProgressType type, int count) {
    return type != ProgressType::CardUnlocked || Managers::EventManager::CanOpenCards(count);
}

}  // namespace QuestSystem
