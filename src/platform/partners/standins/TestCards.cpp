/*
 * Gives every card an answer, as the index of a button, from the screen if there is one and else
 * from the test's choices.
 */
#include "platform/partners/standins/TestCards.h"

#include <algorithm>

#include "platform/tasks/Waits.h"

Task<int> TestCards::Ask(TestCard card) {
    lastText = card.text;
    if (screen) co_return co_await screen->Ask(std::move(card));
    co_await RealSeconds(card.seconds);
    for (auto choice = chosen.begin(); choice != chosen.end(); ++choice) {
        const auto button = std::find(card.buttons.begin(), card.buttons.end(), *choice);
        // A choice that doesn't fit stays for a later card: with "Cancel" and "Close early"
        // chosen, an ad takes the second and answers 2.
        if (button == card.buttons.end()) continue;
        chosen.erase(choice);
        co_return static_cast<int>(button - card.buttons.begin());
    }
    // The first button is the usual answer, so cards must list it first.
    co_return 0;
}

Task<TestCards::AdAnswer> TestCards::ShowAd(std::string text, bool canCloseEarly) {
    TestCard card{.text = std::move(text), .buttons = {close, follow}, .seconds = 2};
    // Added last to keep the indexes of the others: 0 closes, 1 follows, 2 closes early.
    if (canCloseEarly) card.buttons.emplace_back(closeEarly);
    const int button = co_await Ask(std::move(card));
    co_return AdAnswer{.wasWatched = button != 2, .wasFollowed = button == 1};
}
