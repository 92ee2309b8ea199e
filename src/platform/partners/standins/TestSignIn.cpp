/*
 * Turns the pressed button into a sign-in status: 0 signs in and is remembered, so later calls
 * don't ask again, 1 cancels, and others are errors. Until then the server code is empty.
 */
#include "platform/partners/standins/TestSignIn.h"

#include "platform/tasks/Waits.h"

Task<SignInStatus> TestSignIn::SignIn() {
    if (isClosed) co_return SignInStatus::Cancelled;
    if (isSignedIn) co_return SignInStatus::Success;
    const int button = co_await cards.Ask({"Sign in as the test player?", {accept, decline, fail}});
    isSignedIn = button == 0;
    if (isSignedIn) co_return SignInStatus::Success;
    co_return button == 1 ? SignInStatus::Cancelled : SignInStatus::Error;
}

Task<std::string> TestSignIn::GetServerCode() {
    co_await RealSeconds(0.2);
    co_return isSignedIn ? serverCode : "";
}
