#pragma once

namespace Chest {

/// Whether the idle screen shows, with nothing above it.
bool IsOnIdleScreen();
/// Whether the player has nothing else to do there than to drive: no guide, no tuning, no dungeon.
bool IsIdleScreenClear();

}  // namespace Chest
