#pragma once
#include <DeveloperBuild.h>

#include "platform/partners/ISignIn.h"
#include "platform/partners/standins/TestCards.h"

/// Asks whether to sign in as the test player.
class TestSignIn : public ISignIn, public StandIn {
public:
    explicit TestSignIn(TestCards& cards) : cards(cards) {}

    // The buttons of its card.
    static constexpr const char *accept = "Sign in", *decline = "Not now", *fail = "Signing in fails";

    SignInSettings settings{"test-app", "test-client"};
    std::string serverCode = "test-code";
    bool isClosed = !DEVELOPER_BUILD;  // to players, or all of them would share one account

    SignInSettings Settings() const override { return settings; }
    void Activate() override {}
    Task<SignInStatus> SignIn() override;
    Task<std::string> GetServerCode() override;

private:
    TestCards& cards;
    bool isSignedIn = false;
};
