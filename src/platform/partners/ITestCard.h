#pragma once
#include <string>
#include <vector>

#include "platform/tasks/Task.h"

/// What a stand-in for an outside service shows the player: an ad, a purchase to confirm.
struct TestCard {
    std::string text;
    std::vector<std::string> buttons;  // the usual answer first
    double seconds = 1;                // that a player takes to answer
};

/// Shows test cards. The real interface implements it for the window.
class ITestCard {
public:
    virtual ~ITestCard() = default;
    /// The place of the pressed button.
    virtual Task<int> Ask(TestCard card) = 0;
};
