#pragma once
#include "platform/events/Event.h"
#include "platform/memory/PerGame.h"

namespace PerkSystem {
enum class EffectType;
struct PerkItem;
}  // namespace PerkSystem

/// Perks, which the player learns anew with each car.
namespace Managers::EventManager {

PER_GAME_BEGIN

/// The learned ones are known, and nothing of them works yet.
inline Event<> PerksInitialized;
/// It has one level more, or one less.
inline Event<PerkSystem::PerkItem*> ApplyPerk;
inline Event<> PerksReady;                               // and works
inline Event<PerkSystem::EffectType, bool> ApplyEffect;  // spare; what a perk changes, whether that ends

PER_GAME_END

}  // namespace Managers::EventManager
