/*
 * Plays a social service and a store review after short real-time waits, with outcomes read from
 * fields that a test can set.
 */
#include "platform/partners/standins/TestSocial.h"

#include "platform/partners/PartnerLog.h"
#include "platform/tasks/Waits.h"

Task<> TestSocial::Start() {
    co_await RealSeconds(0.3);
    isStarted = !failsToStart;
}

void TestSocial::TrackActivation() { PartnerLog::Write("social", "activation"); }

Task<IReview::Answer> TestReview::Request() {
    co_await RealSeconds(0.3);
    co_return requestAnswer;
}

Task<ReviewError> TestReview::Launch() {
    // Whichever button is pressed, the answer stays `NoError`; other outcomes show no card.
    if (launchAnswer == ReviewError::NoError) {
        co_await cards.Ask(
            {"How do you like the game?\nThis is a test: nobody learns it.", {"5 stars", "Not now"}});
    }
    co_return launchAnswer;
}
