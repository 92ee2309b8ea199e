#pragma once
#include <optional>
#include <string>
#include <vector>

#include "platform/data/Enum.h"
#include "platform/data/Fields.h"
#include "platform/partners/EventParameters.h"

ENUM(RemoteConfigState, NotFetched = -1, Fetched = 1, Failed = 2)

/// A comparison of variants that the player takes part in.
struct OmbraRemoteExperiment {
    std::string experiment_id, experiment_name, experiment_variant, experiment_type;
    std::string experiment_key;  // of the remote value that is the player's variant
    FIELDS(experiment_id, experiment_name, experiment_variant, experiment_type, experiment_key)
};

/// What the configuration service says.
struct OmbraRemoteConfigResponse {
    std::string message;  // why there is nothing
    RemoteConfigState state = RemoteConfigState::Failed;
    std::optional<EventParameters> config;
    std::optional<std::vector<OmbraRemoteExperiment>> experiments;
};
