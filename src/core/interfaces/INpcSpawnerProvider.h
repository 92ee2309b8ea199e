#pragma once
#include <string>
#include <vector>

namespace Interfaces {

/// The cars that make the traffic, by the keys of their pools.
class INpcSpawnerProvider {
public:
    virtual ~INpcSpawnerProvider() = default;

    virtual const std::string& GetRandomNpc() = 0;
    /// No long vehicle.
    virtual const std::string& GetRandomSedanNpc() = 0;
    virtual std::vector<std::string> GetNpcKeys() const = 0;
};

}  // namespace Interfaces
