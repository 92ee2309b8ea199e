#pragma once
#include <optional>
#include <vector>

#include "core/hub/PipwhistleAPI.h"

class Purchasable;

/// What the publishing kit asks of the game.
struct PipwhistleAPI::Delegates {
    std::function<std::string(const std::string&)> GetParameter;
    std::function<OrderedMap<std::string, std::string>(const std::string&)> GetParametersForEvent;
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
