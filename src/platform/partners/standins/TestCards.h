#pragma once
#include "platform/partners/ITestCard.h"
#include "platform/partners/standins/StandIn.h"

/// Passes test cards to the screen. Without one it answers by itself after the usual time: with the usual
/// answer, unless a test has chosen another.
class TestCards : public ITestCard, public StandIn {
public:
    ITestCard* screen = nullptr;

    /// For the next card that has this button.
    void Choose(std::string button) { chosen.push_back(std::move(button)); }
    Task<int> Ask(TestCard card) override;
    /// The text of the last card.
    const std::string& LastText() const { return lastText; }

    // The buttons of an ad.
    static constexpr const char *close = "Close", *closeEarly = "Close early", *follow = "Follow the ad";
    struct AdAnswer {
        bool wasWatched;  // to the end
        bool wasFollowed;
    };
    Task<AdAnswer> ShowAd(std::string text, bool canCloseEarly);

private:
    std::vector<std::string> chosen;
    std::string lastText;
};
