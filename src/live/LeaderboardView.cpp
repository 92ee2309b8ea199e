/*
 * Shows leaderboard entries as rows and, at the first showing after it is enabled, scrolls from
 * the top to the player's. The caller's order gives the ranks, so entries must come sorted.
 */
#include "live/LeaderboardView.h"

#include <algorithm>

#include "assets/PooledRows.h"
#include "live/LeaderboardItemView.h"
#include "platform/data/Registry.h"
#include "platform/tasks/Waits.h"
#include "platform/ui/RectTransform.h"

namespace Events::UI {

REGISTER(LeaderboardView)

void LeaderboardView::Show(const std::vector<Model::LeaderboardEntry>& entries,
                           std::function<Texts(const Model::LeaderboardEntry& entry, int rank)> describe) {
    // The entries are copied into the callback, so it doesn't depend on the caller's list.
    ShowRows<LeaderboardItemView>(
        scrollRect->content->Object(), rowKey.c_str(), entries.size(),
        [entries, describe = std::move(describe)](LeaderboardItemView& row, size_t i) {
            const int rank = static_cast<int>(i) + 1;
            const auto [score, reward] = describe(entries[i], rank);
            row.Initialize(entries[i], rank, score, reward);
        });
    if (!std::exchange(_isNew, false)) return;  // the player may have scrolled elsewhere
    const auto player = std::ranges::find(entries, false, &Model::LeaderboardEntry::isBot);
    if (player == entries.end()) return;
    // The middle of the player's row: as fifth of 20 he is at 4.5 / 20 = 0.225 of the height.
    const float place = static_cast<float>(player - entries.begin()) + 0.5f;
    _opening.Renew();
    ScrollToPlayer(place / static_cast<float>(entries.size()), _opening.Token()).Forget();
}

// Stops both the wait for the layout and a running scroll.
void LeaderboardView::OnDisabled() {
    _opening.Cancel();
    _scroll.Kill();
}

Task<> LeaderboardView::ScrollToPlayer(float place, CancelToken token) {
    scrollRect->SetNormalisedPosition({0, 1});
    co_await Frames(2, token);  // until the list is as high as its rows
    const float window = scrollRect->View().Size().y, all = scrollRect->content->Size().y;
    const float hidden = all - window;
    // All rows fit, and the division below would fail.
    if (hidden <= 0) co_return;
    // Puts the row in mid-window: at 0.5 of 2000 with a window of 500, (1000 - 250) / 1500 = 0.5.
    // Near the ends it is clamped.
    const float above = std::clamp((place * all - window / 2) / hidden, 0.0f, 1.0f);
    _scroll =
        Tween::Value(scrollRect, &ScrollView::SetNormalisedPosition, {0, 1}, {0, 1 - above}, scrollDuration)
            .Ease(Ease::OutCubic);
}

}  // namespace Events::UI
