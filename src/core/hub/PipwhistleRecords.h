#pragma once
#include <optional>
#include <vector>

#include "core/hub/PipwhistleAPI.h"
#include "platform/data/Enum.h"

struct AdInfo;

/// Whose ads stand in the game's world.
ENUM(InGameAdNetwork, Adverty = 100, Admob = 200)

/// What the publishing kit asks of the game.
struct PipwhistleAPI::Delegates {
    std::function<std::string(const std::string&)> GetParameter;
    std::function<Parameters(const std::string&)> GetParametersForEvent;
    std::function<std::vector<Purchasable*>()> GetPurchasables;
    std::function<bool()> UserExistBeforeSDK;
};

/// The variants of the game that this player got.
struct PipwhistleAPI::Experiments {
    struct Experiment {
        std::string Name;
        std::string Value;
    };
    std::optional<Experiment> Primary, Secondary;
};

/// What becomes of an ad that fills the screen. Each may be empty, and is called once at most.
struct PipwhistleAPI::AdCallbacks {
    std::function<void()> OnPreconditionFailed;  // it was not allowed; nothing else follows
    std::function<void()> OnAdDisplayFailed;     // there was none, or it was broken; nothing else follows
    std::function<void()> OnAdDisplayStart;
    std::function<void(const AdInfo&)> OnAdRevenuePaid;
    std::function<void()> OnAdClicked;
    std::function<void()> OnRewardReceived;
    std::function<void()> OnAdDisplayEnd;
};

/// What becomes of the ad at the bottom of the screen, again and again.
struct PipwhistleAPI::BannerCallbacks {
    std::function<void()> OnPreconditionFailed;  // it was not allowed
    std::function<void(const AdInfo&)> OnAdRevenuePaid;
    std::function<void()> OnAdClicked, OnAdExpanded, OnAdCollapsed;
};

/// How many ads of a format have been shown.
struct PipwhistleAPI::AdCounts {
    int session = 0;
    int total = 0;               // on this device
    float secondsAfterLast = 0;  // spare; or since the kit is ready
};
