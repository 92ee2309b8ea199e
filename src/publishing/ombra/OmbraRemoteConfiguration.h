#pragma once
#include "platform/objects/Component.h"
#include "platform/tasks/Task.h"
#include "publishing/ombra/OmbraRemoteConfigResponse.h"

class IEventSender;
class Ombra;
class RemoteValues;
struct HttpReply;

/// How the maker's analytics work here, as their service wishes.
struct OmbraInitParams {
    int windowTime = 0, queueSize = 0, playtimeInterval = 0;
    std::string baseAPI;             // an OmbraEndpointType
    int remoteConfigTtlSeconds = 0;  // how long a fetched configuration serves; below 0: as before
    FIELDS(windowTime, queueSize, playtimeInterval, baseAPI, remoteConfigTtlSeconds)
};

/// Asks the maker's services for the game's remote configuration, for what they know of the player, and how
/// the analytics are to work.
class OmbraRemoteConfiguration : public Component {
public:
    RemoteConfigState State() const { return state; }

    /// Hands the configuration to the game: the last one while it is fresh, else a new one, or the last one
    /// all the same. The first outcome counts; an answer that comes later serves the next start.
    Task<> FetchRemoteConfigs();
    /// At the start and every minute.
    Task<> ApplyInitParams();

    struct UserTags {
        std::optional<EventParameters> tags;
        std::string problem;  // why there are none
    };
    /// For a player whose ads bring so much for a thousand.
    Task<UserTags> FetchUserTags(double cpm);

private:
    int64_t TimeToLive() const;  // ms
    void Report(const OmbraRemoteConfigResponse& answer, const char* source, int attempt);
    /// `unreadable` tells why an answer that came is none.
    void ReportFailure(const HttpReply& reply, const std::string& unreadable, int attempt);
    void Apply(const OmbraInitParams& next);

    Ombra& Client() const;
    Inject<IEventSender> sender{this};
    Inject<RemoteValues> remoteValues{this};

    RemoteConfigState state = RemoteConfigState::NotFetched;
    std::optional<OmbraInitParams> initParams;  // the last answer
};
