#include "platform/partners/standins/TestEventSender.h"

#include "platform/partners/PartnerLog.h"
#include "platform/storage/Preferences.h"
#include "platform/tasks/Waits.h"
#include "platform/time/Clock.h"

namespace {
constexpr const char* service = "events";
constexpr const char* countKey = "EventSender.Sessions";
}  // namespace

void TestEventSender::Start(const std::string&) {
    if (!failsToStart) RunStart().Forget();
}

Task<> TestEventSender::RunStart() {
    co_await RealSeconds(0.5);
    Preferences::Set(countKey, SessionCount() + 1);
    playsSince = Clock::RealTime();
    OnStarted();
}

void TestEventSender::Enqueue(const std::string& event) { PartnerLog::Write(service, event); }
void TestEventSender::SendNow(const std::string& event) { PartnerLog::Write(service, event); }
void TestEventSender::SendAttribution(const std::string& attribution) {
    PartnerLog::Write(service, "attribution " + attribution);
}
void TestEventSender::SetMetadata(const std::string& metadata) {
    PartnerLog::Write(service, "metadata " + metadata);
}

int TestEventSender::SessionCount() const { return Preferences::GetInt(countKey); }

int TestEventSender::SessionPlaytime() const {
    return static_cast<int>(played + (playsSince < 0 ? 0 : Clock::RealTime() - playsSince));
}

void TestEventSender::OnAppPause(bool paused) {
    played = SessionPlaytime();
    playsSince = paused ? -1 : Clock::RealTime();
}
