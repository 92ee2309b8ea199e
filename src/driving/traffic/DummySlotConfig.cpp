/*
 * Works out where extra cars fit around one slot: the constructor fixes the offsets from the slot,
 * and AddNpc hands out one place per call.
 */
#include "driving/traffic/DummySlotConfig.h"

#include "core/data/settings/TrafficPattern.h"

namespace Mechanic::Traffic {

// safeLaneInterval reads two members that are set before it, so their order in the class matters.
DummySlotConfig::DummySlotConfig(TrafficSlot& slot, float spacing, const SafeSlotData& step)
    : slot(&slot),
      spacing(spacing),
      safeLane(step.safeLaneType),
      safeLaneMaxNpc(spacing < 40   ? 1
                     : spacing < 80 ? 2
                                    : 3),
      safeLaneOffset(slot.GetNpcLength() / 2 + (step.longTransition ? spacing / 3 : 0)),
      safeLaneInterval((spacing - safeLaneOffset) / static_cast<float>(safeLaneMaxNpc + 1)),
      sideOffset(spacing / 7.5f + slot.GetNpcLength() / 2) {}

// With spacing 62.5, a 5 m car and no long transition, the calls give 22.5 m past the slot in the
// safe lane, about 10.8 m past and short of it in its own lane, 42.5 m in the safe lane, then
// nothing.
std::optional<DummySlotConfig::Place> DummySlotConfig::AddNpc() {
    constexpr float spacingForSides = 36;
    const double from = slot->GetTotalDistanceTravelled();
    if (safeLaneCars == 1 && sideCars < 2 && spacing > spacingForSides) {
        const float offset = sideCars == 0 ? sideOffset : -sideOffset;
        sideCars++;
        return Place{from + offset, slot->GetLaneType()};
    }
    if (safeLaneCars == safeLaneMaxNpc) return {};
    safeLaneCars++;
    return Place{from + safeLaneOffset + safeLaneInterval * static_cast<float>(safeLaneCars), safeLane};
}

}  // namespace Mechanic::Traffic
