#pragma once
#include <vector>

#include "platform/events/Event.h"
#include "platform/memory/PerGame.h"

namespace PerkSystem {
enum class EffectType;
class MiniPerk;
struct PerkItem;
}  // namespace PerkSystem

/// Perks, which help for one run.
namespace Managers::EventManager {

PER_GAME_BEGIN

inline Event<PerkSystem::PerkItem*> PerkSelected;
inline Event<PerkSystem::PerkItem*> ApplyPerk;
inline Event<PerkSystem::PerkItem*> ApplyPerkTest;
inline Event<> PerksReady;
inline Event<> PerksInitialized;
inline Event<PerkSystem::EffectType, bool> ApplyEffect;  // which, whether it ends
inline Event<PerkSystem::MiniPerk*> MiniPerkSelected;

inline Provider<std::vector<PerkSystem::PerkItem*>*()> GetEquippedPerks;

PER_GAME_END

}  // namespace Managers::EventManager
