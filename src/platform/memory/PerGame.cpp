#include "platform/memory/PerGame.h"

#include <algorithm>
#include <cstddef>
#include <vector>

// By the linker: all that is PER_GAME, if there is any.
[[gnu::weak]] extern std::byte __start_per_game[], __stop_per_game[];

void ResetPerGame() {
    // What they held is kept to the very end, so that nothing counts as leaked.
    static auto& games = *new std::vector<std::vector<std::byte>>;
    games.emplace_back(__start_per_game, __stop_per_game);
    std::ranges::copy(games.front(), __start_per_game);
}
