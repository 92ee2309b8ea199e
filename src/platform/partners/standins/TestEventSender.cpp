/*
 * Writes events to the partners' log in readable form and keeps the sender's two figures. The
 * session count lives in the preferences and so outlasts the game, while play time is kept in
 * memory and starts with the session.
 */
#include "platform/partners/standins/TestEventSender.h"

#include "platform/partners/PartnerLog.h"
#include "platform/storage/Preferences.h"
#include "platform/tasks/Waits.h"
#include "platform/text/Base64.h"
#include "platform/time/Clock.h"

namespace {
constexpr const char* service = "events";
constexpr const char* countKey = "EventSender.Sessions";

/// What comes encoded, for people to read.
void Write(const std::string& kind, const std::string& text) {
    // Text that can't be decoded is written as it came.
    PartnerLog::Write(service, kind + Base64::Decode(text).value_or(text));
}
}  // namespace

void TestEventSender::Start(const std::string&) {
    if (!failsToStart) RunStart().Forget();
}

Task<> TestEventSender::RunStart() {
    co_await RealSeconds(0.5);
    // Counted before OnStarted, so its handlers already see the new session.
    Preferences::Set(countKey, SessionCount() + 1);
    playsSince = Clock::RealTime();
    OnStarted();
}

void TestEventSender::Enqueue(const std::string& event) { Write("", event); }
void TestEventSender::SendNow(const std::string& event) { Write("", event); }
void TestEventSender::SendAttribution(const std::string& attribution) { Write("attribution ", attribution); }
void TestEventSender::SetMetadata(const std::string& metadata) { Write("metadata ", metadata); }

int TestEventSender::SessionCount() const { return Preferences::GetInt(countKey); }

int TestEventSender::SessionPlaytime() const {
    // With 60 seconds played up to the last pause, and playing since 100, the answer at 130 is 90.
    return static_cast<int>(played + (playsSince < 0 ? 0 : Clock::RealTime() - playsSince));
}

void TestEventSender::OnAppPause(bool paused) {
    // Has to come before playsSince changes, as the sum depends on it. A second pause in a row
    // adds nothing.
    played = SessionPlaytime();
    playsSince = paused ? -1 : Clock::RealTime();
}
