#pragma once

namespace Chest {

/// Whether the player drives, on the road or just about to, and nothing else has his attention.
bool IsIdleScreenClear();
/// The same, whatever the game shows him on the idle screen itself.
bool IsOnIdleScreen();

}  // namespace Chest
