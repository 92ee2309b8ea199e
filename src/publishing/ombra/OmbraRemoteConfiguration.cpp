/*
 * Fetches remote values, sender settings and user tags from web services, and keeps the values in
 * a cache on the device. A fresh cache spares FetchRemoteConfigs the request. Otherwise it asks
 * the service, and the first attempt settles the outcome for this session, with an old cache if
 * need be, while later attempts only renew the cache. ApplyInitParams asks every minute and passes
 * changed settings to the sender. A console password that isn't empty stays out of the cache text:
 * what TakePassword makes of it is kept among the credentials.
 */
#include "publishing/ombra/OmbraRemoteConfiguration.h"

#include <algorithm>

#include "core/hub/PipwhistleAPI.h"
#include "platform/data/Records.h"
#include "platform/device/Device.h"
#include "platform/log/Log.h"
#include "platform/net/Http.h"
#include "platform/net/Url.h"
#include "platform/partners/IEventSender.h"
#include "platform/storage/Credentials.h"
#include "platform/tasks/Waits.h"
#include "platform/text/Format.h"
#include "platform/time/Clock.h"
#include "publishing/RemoteValues.h"
#include "publishing/ServiceSettings.h"
#include "publishing/debug/DebugConsole.h"
#include "publishing/ombra/Ombra.h"
#include "publishing/ombra/OmbraLocal.h"

namespace Local = OmbraLocal;

namespace {

constexpr int mostAttempts = 4;
// ReadCache drops a cache with another number, so this has to change whenever the stored layout
// does.
constexpr int cacheSchema = 1;
constexpr size_t mostBytes = 1 << 20;  // of an answer, which is read within one frame
constexpr const char* secretValue = RemoteValues::debugPassword;
constexpr const char* digestKey = "srPassDigest";  // among the credentials

void Write(std::string_view pattern, const auto&... args) {
    PipwhistleAPI::WriteLine("Ombra " + Text::Format(pattern, args...));
}

/// What the services want to know of the device.
EventParameters DeviceFacts() {
    const Device& device = Device::This();
    return {{"platform", "android"},
            {"appId", device.application.identifier},
            {"deviceId", device.uniqueId},
            {"countryCode", Local::files.Get(Local::mediationCountry, "")},
            {"ombraFirstBootBuildNumber", Local::FirstBootVersion()},
            {"ombraCurrentBootBuildNumber", device.application.version}};
}

HttpWait Post(const std::string& address, const char* path, std::string body, double timeout,
              CancelToken token) {
    return Http::Send({.method = "POST",
                       .url = address + path,
                       .headers = {{"Content-Type", "application/json"}},
                       .body = std::move(body),
                       .timeout = timeout,
                       .mostBytes = mostBytes},
                      std::move(token));
}

/// Values that are no texts are kept as they stand. Null is none, and only a text is a password.
EventParameters ReadTexts(const Json& object) {
    EventParameters texts;
    for (const auto& [name, value] : object.Members()) {
        // For example, {"a": "x", "b": 5, "c": null} gives "x" for a, the text 5 for b, and no c.
        if (value.IsNull()) continue;
        if (const auto text = value.AsText())
            texts[name] = *text;
        else if (name == secretValue)
            Log::Warning("[Pipwhistle] ERROR: The remote value {} must be a text", name);
        else
            texts[name] = JsonWriter().Value(value).text;
    }
    return texts;
}

OmbraRemoteConfigResponse ReadConfiguration(const Json& json) {
    if (json.kind != Json::Kind::Object)
        throw JsonError("configuration", json.line, "expected an object, found " + json.Describe());
    OmbraRemoteConfigResponse answer{.state = RemoteConfigState::Fetched};
    const Json* config = json.Find("config");
    // A config that is missing or no object is not an error: the answer still counts as fetched,
    // but has no values, and FetchRemoteConfigs then writes no cache.
    if (config && config->kind == Json::Kind::Object) answer.config = ReadTexts(*config);
    if (const Json* experiments = json.Find("experiments"); experiments && !experiments->IsNull())
        answer.experiments = ReadMessage<std::vector<OmbraRemoteExperiment>>(*experiments);
    return answer;
}

/// The beginning of an answer that can't be used, for reports: never more than what stands before the
/// console's password.
std::string Excerpt(std::string_view body) {
    constexpr size_t mostLetters = 256;
    // Where the name doesn't occur, find gives the largest size_t and the limit of 256 applies. If
    // it begins at position 40, the first 40 characters are returned.
    return std::string(body.substr(0, std::min(body.find(secretValue), mostLetters)));
}

struct Cache {
    OmbraRemoteConfigResponse answer;
    int64_t age = 0;  // ms
};

std::optional<Cache> ReadCache() {
    const std::string text = Local::files.Get(Local::remoteConfigCache, "");
    if (text.empty()) return std::nullopt;
    try {
        const Json json = Json::Parse(text, Local::remoteConfigCache);
        const Json *schema = json.Find("schemaVersion"), *written = json.Find("unixMilliseconds");
        if (!schema || schema->AsInteger() != cacheSchema)
            throw JsonError(Local::remoteConfigCache, json.line, "the schema is another");
        Cache cache{ReadConfiguration(json)};
        cache.answer.message = "cache";
        // Without a time the cache counts as written in 1970, so it is decades old: far beyond the
        // default time to live, though ReportFailure can still fall back on it.
        cache.age = Clock::UtcNow().ToUnixMilliseconds() - (written ? written->AsInteger().value_or(0) : 0);
        const std::string digest = Credentials::Get(digestKey);
        // Puts back what WriteCache kept out of the text, so that the receiver of the values finds
        // the password's entry here as in an answer from the network.
        if (!digest.empty() && cache.answer.config) (*cache.answer.config)[secretValue] = digest;
        return cache;
    } catch (const JsonError& error) {
        Write("remote config cache is of no use: {0}", error.what());
        // Deleted so that the next read finds no cache instead of failing on the same text.
        Local::files.Delete(Local::remoteConfigCache);
        return std::nullopt;
    }
}

void WriteCache(const OmbraRemoteConfigResponse& answer) {
    // The caller must have checked that there is a config, as it is taken here without a test.
    EventParameters config = *answer.config;
    const std::string digest = config.Get(secretValue);
    // Stored even when empty, so that a digest from an earlier answer doesn't outlive it.
    Credentials::Set(digestKey, digest);
    if (!digest.empty()) config.Erase(secretValue);  // an empty one keeps the console locked
    JsonWriter json;
    json.BeginObject().Member("schemaVersion", cacheSchema).Member("config", config);
    if (answer.experiments) json.Member("experiments", *answer.experiments);
    json.Member("unixMilliseconds", Clock::UtcNow().ToUnixMilliseconds()).EndObject();
    Local::files.Set(Local::remoteConfigCache, json.text);
}

/// In seconds, as the service last wished.
std::optional<int> SavedTimeToLive() {
    const std::optional<std::string> text = Local::files.Get(Local::remoteConfigTtl);
    if (!text) return std::nullopt;
    const std::optional<int> seconds = Parse<int>(*text);
    // Text that is no number is removed and counts as none, which brings TimeToLive back to its
    // default.
    if (!seconds) {
        Write("failed to parse persisted remote config ttl: {0}", *text);
        Local::files.Delete(Local::remoteConfigTtl);
    }
    return seconds;
}

/// Earlier versions kept the password itself.
void ForgetPassword() {
    const std::string password = Credentials::Get(secretValue);
    // Carries an old entry over to the key that ReadCache looks under; after the deletion below,
    // later calls find nothing to move.
    if (!password.empty()) Credentials::Set(digestKey, DebugConsole::TakePassword(password));
    Credentials::Delete(secretValue);
}

}  // namespace

Ombra& OmbraRemoteConfiguration::Client() const { return Need<Ombra>(); }

int64_t OmbraRemoteConfiguration::TimeToLive() const {
    constexpr int64_t fourHours = 4 * 3600;
    // The last source that applies wins: four hours, then the stored wish, then this session's
    // parameters unless they are negative. The result is in milliseconds, so four hours give
    // 14,400,000. A stored negative number becomes 0, and 64 bits are needed because from about 25
    // days on the product exceeds an int.
    int64_t seconds = SavedTimeToLive().value_or(fourHours);
    if (initParams && initParams->remoteConfigTtlSeconds >= 0) seconds = initParams->remoteConfigTtlSeconds;
    return std::max<int64_t>(seconds, 0) * 1000;
}

Task<> OmbraRemoteConfiguration::FetchRemoteConfigs() {
    // Has to come before ReadCache, which knows only the new key.
    ForgetPassword();
    const int64_t timeToLive = TimeToLive();
    // Zero means that no earlier values may be used: with the cache deleted, ReportFailure can't
    // fall back on them either.
    if (timeToLive == 0) Local::files.Delete(Local::remoteConfigCache);
    // A negative age means that the clock was set back since the cache was written, so it isn't
    // taken as fresh. With four hours to live, a cache of three hours is used and one of five
    // leads to a request.
    if (const auto cache = ReadCache(); cache && cache->age >= 0 && cache->age < timeToLive)
        co_return Report(cache->answer, "cache", 1);

    const std::string address = ServiceSettings::Get().configurationAddress;
    if (!IsPrivate(address)) {  // nor has this installation such a service where there is no address
        if (!address.empty()) Write("remote config needs an https address");
        // Failed instead of NotFetched, so that Ombra::IsInitialized stops waiting.
        state = RemoteConfigState::Failed;
        co_return;
    }
    const std::string body =
        std::move(JsonWriter().BeginObject().Member("metadata", DeviceFacts()).EndObject().text);
    for (int attempt = 1; attempt <= mostAttempts; attempt++) {
        // Waits 2, 4 and 8 seconds before the second, third and fourth attempt.
        if (attempt > 1) co_await RealSeconds(1 << (attempt - 1));
        const HttpReply reply = co_await Post(address, "/config/parameters", body, 10, Lifetime());
        if (!reply.IsSuccess()) {
            Write("remote config request failed on attempt {0}/{1}. Error: {2}", attempt, mostAttempts,
                  reply.Problem());
            // Reported at the first failure already, so that the game isn't held up by the waits
            // and timeouts of the others.
            if (attempt == 1) ReportFailure(reply, "", attempt);
            continue;
        }
        try {
            OmbraRemoteConfigResponse answer = ReadConfiguration(Json::Parse(reply.body, "configuration"));
            if (answer.config) {
                // Done before WriteCache and Report, so that both get the result of TakePassword
                // and not the password as it was sent.
                if (std::string* secret = answer.config->Find(secretValue))
                    *secret = DebugConsole::TakePassword(*secret);
                WriteCache(answer);
            }
            // After a late success this session keeps what ReportFailure gave it at the first
            // attempt; the new values wait in the cache for the next fetch.
            if (attempt == 1) Report(answer, "network", attempt);
            Client().ImmediateOmbra("ombra_remote_config_fetched",
                                    {{"message", ToText(reply.status)}, {"attempt", ToText(attempt)}});
        } catch (const JsonError& error) {
            ReportFailure(reply, error.what(), attempt);
        }
        // Reached after every successful reply, readable or not: only a failed request is
        // repeated.
        co_return;
    }
}

void OmbraRemoteConfiguration::Report(const OmbraRemoteConfigResponse& answer, const char* source,
                                      int attempt) {
    Write("remote config comes from: {0}", source);
    state = answer.state;
    remoteValues->Take(answer);
    Client().ImmediateOmbra("ombra_remote_config_result", {{"source", source}, {"attempt", ToText(attempt)}});
}

void OmbraRemoteConfiguration::ReportFailure(const HttpReply& reply, const std::string& unreadable,
                                             int attempt) {
    // An empty `unreadable` means that the request itself failed and the reply knows why;
    // otherwise it is the parser's message about a body that did arrive.
    const bool isReadable = unreadable.empty();
    const std::string problem = isReadable ? reply.Problem() : unreadable;
    const std::optional<Cache> cache = ReadCache();
    if (attempt == 1) {
        // The cache serves here whatever its age. It carries the state Fetched from
        // ReadConfiguration, so the rest of the game treats it like a new answer; without one the
        // response keeps its default state, Failed, with the problem as its message.
        Report(cache ? cache->answer : OmbraRemoteConfigResponse{problem}, cache ? "stale" : "failed",
               attempt);
    }
    Client().ImmediateOmbra("ombra_remote_config_failed",
                            {{"body", Excerpt(reply.body)},
                             {"message", isReadable ? ToText(reply.status) : problem},
                             {"cache", cache ? "true" : "false"},
                             {"error", problem},
                             {"attempt", ToText(attempt)},
                             {"reason", isReadable ? "network" : "parse"}});
}

Task<> OmbraRemoteConfiguration::ApplyInitParams() {
    const std::string address = ServiceSettings::Get().address;
    if (address.empty()) co_return;
    // The wait is the loop's step, so the first request goes out at once, and a round that failed
    // is followed by the same 60 seconds as a good one.
    for (;; co_await RealSeconds(60)) {
        const std::string query =
            FormEncode({{"appId", Device::This().application.identifier}, {"version", "3"}});
        const HttpReply reply = co_await Http::Send(
            {.url = address + "/general/batchConfig?" + query, .timeout = 10, .mostBytes = mostBytes},
            Lifetime());
        try {
            // A failed request, an unreadable text and missing parameters all end in the one
            // handler below, before Apply is reached, so the last settings stay in force.
            if (!reply.IsSuccess()) throw std::runtime_error(reply.Problem());
            const Json answer = Json::Parse(reply.body, "batchConfig");
            const Json* params = answer.Find("initializationParameters");
            if (!params) throw std::runtime_error("There are none");
            Apply(ReadMessage<OmbraInitParams>(*params));
        } catch (const std::exception& error) {
            Write("Get Init Parameters error: {0}", error.what());
        }
    }
}

void OmbraRemoteConfiguration::Apply(const OmbraInitParams& next) {
    // `last` takes the old parameters while the new ones move in. In the first round it is empty
    // and every setting counts as changed, which replaces the 10 and 90 from Ombra::Initialize;
    // later, a new queueSize alone leads to one call of SetQueueSize.
    const std::optional<OmbraInitParams> last = std::exchange(initParams, next);
    const auto changes = [&](auto OmbraInitParams::*member) {
        return !last || next.*member != (*last).*member;
    };
    if (changes(&OmbraInitParams::queueSize)) sender->SetQueueSize(next.queueSize);
    if (changes(&OmbraInitParams::windowTime)) sender->SetQueueTimer(next.windowTime);
    if (changes(&OmbraInitParams::playtimeInterval)) sender->SetPlaytimeInterval(next.playtimeInterval);
    if (changes(&OmbraInitParams::baseAPI)) {
        // The service may give a name, such as "LB", or a number as text. A text that is neither
        // leaves the endpoint as it is.
        const auto endpoint = EnumNamesOf(OmbraEndpointType{}).ValueOf(next.baseAPI);
        const std::optional<int> number = endpoint ? endpoint : Parse<int>(next.baseAPI);
        if (number) sender->SetEndpoint(*number);
    }
    const std::string timeToLive = ToText(next.remoteConfigTtlSeconds);
    // Compared first, so that the file isn't written anew every minute. A negative number leaves
    // the stored wish alone; a new one is there for the next session's first fetch.
    if (next.remoteConfigTtlSeconds >= 0 && Local::files.Get(Local::remoteConfigTtl) != timeToLive)
        Local::files.Set(Local::remoteConfigTtl, timeToLive);
}

Task<OmbraRemoteConfiguration::UserTags> OmbraRemoteConfiguration::FetchUserTags(double cpm) {
    const std::string address = ServiceSettings::Get().tagAddress;
    // Checked before the wait below, so that an unsuitable address is answered at once. Failures
    // come back to the caller as text in `problem`.
    if (!IsPrivate(address)) co_return UserTags{.problem = "User tags need an https address"};
    // Has no time limit: if the client never starts, for want of a project number for instance,
    // the caller gets no answer.
    co_await Until([this] { return Client().HasStarted(); });
    JsonWriter json;
    json.BeginObject().Member("metadata", DeviceFacts()).Name("tags").BeginList();
    // A cpm of 2.5 adds "tags": [{"type": "cpm", "value": 2.5}] beside the device's facts.
    json.BeginObject().Member("type", "cpm").Member("value", cpm).EndObject().EndList().EndObject();
    const HttpReply reply = co_await Post(address, "/config/tags", json.text, 5, Lifetime());
    if (!reply.IsSuccess()) co_return UserTags{.problem = "User tag fetch failed: " + reply.Problem()};
    try {
        const Json answer = Json::Parse(reply.body, "tags");
        const Json* tags = answer.Find("tags");
        if (tags && tags->kind == Json::Kind::Object) co_return UserTags{.tags = ReadTexts(*tags)};
        co_return UserTags{.problem = "request success but no tags received"};
    } catch (const JsonError& error) {
        co_return UserTags{.problem = error.what()};
    }
}
