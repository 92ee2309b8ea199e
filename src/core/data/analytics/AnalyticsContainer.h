#pragma once
#include "core/vocabulary/Analytics.h"
#include "platform/assets/Asset.h"
#include "platform/data/OrderedMap.h"

namespace QuillmereSDK::ParameterSystem {
class ParameterAsset;
}

/// What each analytics event tells besides its name. The values are those that the game's parameters have
/// when it is asked: `content/AnalyticsContainer.json`.
class AnalyticsContainer : public Asset {
public:
    using Texts = OrderedMap<std::string, std::string>;

    OrderedMap<AnalyticsEventTypeEnum, std::vector<AnalyticsParameterEnum>> eventParametersMap;
    /// The game's parameter behind each; one that isn't listed has the same name.
    OrderedMap<AnalyticsParameterEnum, std::string> container;
    FIELDS(eventParametersMap, container)

    /// By name, in the order of the event's list.
    Texts GetParametersForEvent(AnalyticsEventTypeEnum event) const;
    /// Empty when there is none.
    std::string Get(AnalyticsParameterEnum id) const;
    /// Throws when the text is no such value. Does nothing when there is no parameter.
    void Set(AnalyticsParameterEnum id, std::string_view value) const;  // spare
    /// All that events can tell, by name.
    Texts GetSnapshot() const;  // spare

    /// Logs which of the listed parameters the game lacks.
    void Check() const;

private:
    QuillmereSDK::ParameterSystem::ParameterAsset* Find(AnalyticsParameterEnum id) const;
};
