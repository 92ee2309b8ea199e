/*
 * Finds the time from which the clocks start, and always comes back with one. A valid reply gives
 * the service's time; any failure to fetch or read it gives the device's time along with the
 * reason. Without an address nothing is sent, and the device's time comes with no problem set,
 * which `OrrickMono::IsReliable` accepts.
 */
#include "core/time/ServerTime.h"

#include "platform/data/Json.h"
#include "platform/net/Http.h"
#include "platform/storage/Settings.h"
#include "platform/text/Format.h"
#include "platform/text/Parse.h"
#include "platform/time/Clock.h"

namespace {
constexpr std::string_view path = "general/time";
constexpr double timeout = 3;
constexpr size_t mostBytes = 4096;
const DateTime earliest(2024, 1, 1);  // what tells an earlier time has no clock, or counts in seconds

struct ServiceSettings {
    std::string address;
    FIELDS(address)
};

/// Reads { "timestamp": 1709622489000 }, Unix milliseconds as a number or a text, among other plain members.
DateTime ReadTime(std::string_view body) {
    const Json reply = Json::Parse(body, path);
    for (const auto& [name, value] : reply.Members()) {
        if (value.kind == Json::Kind::List || value.kind == Json::Kind::Object) {
            throw JsonError(path, value.line, "expected plain values only, found " + value.Describe());
        }
    }
    const Json* stamp = reply.Find("timestamp");
    if (!stamp) throw JsonError(path, reply.line, "expected a timestamp");
    const std::optional<int64_t> milliseconds =
        stamp->AsText() ? Parse<int64_t>(*stamp->AsText()) : stamp->AsInteger();
    const DateTime time = DateTime::FromUnixMilliseconds(milliseconds.value_or(0));
    // An unreadable number is an empty optional, which equals no time and so ends here too. A
    // stamp in seconds, such as 1709622489, would be a day in January 1970 and fails against
    // `earliest`.
    if (time.ToUnixMilliseconds() != milliseconds || time < earliest) {
        throw JsonError(path, stamp->line, "expected a time in milliseconds, found " + stamp->Describe());
    }
    return time;
}
}  // namespace

Task<ServerTime> FetchServerTime() {
    const std::string address = Settings::Get<ServiceSettings>("service").address;
    if (address.empty()) co_return ServerTime{Clock::UtcNow()};

    const HttpReply reply = co_await Http::Send(
        {.url = Text::Format("{0}/{1}", address, path), .timeout = timeout, .mostBytes = mostBytes});
    std::string problem;
    try {
        // `ReadTime` throws on a reply it can't use, so success alone isn't enough to be marked as
        // from the server.
        if (reply.IsSuccess()) co_return ServerTime{ReadTime(reply.body), true};
        problem = Text::Format("Failed to fetch server time: {0} using system time.", reply.Problem());
    } catch (const JsonError& error) {
        problem = std::string("Error parsing server time: ") + error.what();
    }
    // The device's clock is read after the attempt, so the time spent waiting is already in it.
    co_return ServerTime{Clock::UtcNow(), false, std::move(problem)};
}
