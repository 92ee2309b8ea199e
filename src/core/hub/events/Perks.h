#pragma once
#include "platform/events/Event.h"
#include "platform/memory/PerGame.h"

namespace PerkSystem {
struct PerkItem;
}

/// Perks, which the player learns anew with each car.
namespace Managers::EventManager {

PER_GAME_BEGIN

/// The learned ones are known, and nothing of them works yet.
inline Event<> PerksInitialized;
/// It has one level more, or one less.
inline Event<PerkSystem::PerkItem*> ApplyPerk;
inline Event<> PerksReady;  // and works

PER_GAME_END

}  // namespace Managers::EventManager
