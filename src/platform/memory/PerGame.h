#pragma once

// Values that belong to no object, such as the flags of the hubs. They live as long as the program. Phones
// start a game again in a process that still lives, and so do tests: it then gets them as a new process
// would.

/// `PER_GAME bool isInitialized = false;` Its first value is kept as bytes, so it must own no memory: a list
/// begins empty.
#define PER_GAME [[clang::no_destroy, gnu::section("per_game")]]

/// Makes all static members between the two `PER_GAME`. No constant can stand there. Without this, the
/// compiler adds the end of them all to every file that includes them, at almost half a second each.
// clang-format off
#define PER_GAME_BEGIN _Pragma("clang attribute push(PER_GAME, apply_to = variable(is_global))")
// clang-format on
#define PER_GAME_END _Pragma("clang attribute pop")

/// Before each game; all of the last one has ended.
void ResetPerGame();
