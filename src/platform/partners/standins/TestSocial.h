#pragma once
#include "platform/partners/IReview.h"
#include "platform/partners/ISocial.h"
#include "platform/partners/standins/TestCards.h"

class TestSocial : public ISocial, public StandIn {
public:
    // Read when the wait in `Start` is over, so a change made during it still counts.
    bool failsToStart = false;

    Task<> Start() override;
    bool IsStarted() const override { return isStarted; }
    void TrackActivation() override;

private:
    bool isStarted = false;
};

/// Shows a test card in place of the store's stars.
class TestReview : public IReview, public StandIn {
public:
    explicit TestReview(TestCards& cards) : cards(cards) {}

    Answer requestAnswer{.isPossible = true};
    ReviewError launchAnswer = ReviewError::NoError;

    Task<Answer> Request() override;
    Task<ReviewError> Launch() override;

private:
    TestCards& cards;
};
