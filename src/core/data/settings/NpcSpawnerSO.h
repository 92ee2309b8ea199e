/*
 * Offers random traffic vehicles, either from the whole list or without the long ones. Which
 * vehicles are long depends on their place at the end of the list alone, so its order matters.
 */
#pragma once
#include "core/interfaces/INpcSpawnerProvider.h"
#include "platform/assets/Asset.h"
#include "platform/data/OrderedMap.h"

class Random;

namespace Scriptables {

class NpcSpawnerSO : public Asset, public Interfaces::INpcSpawnerProvider {
public:
    OrderedMap<int, std::string> npcKeys;  // from 0; the last two are long vehicles
    FIELDS(npcKeys)

    const std::string& GetRandomNpc() override { return Draw(0); }
    const std::string& GetRandomSedanNpc() override { return Draw(longVehicles); }
    std::vector<std::string> GetNpcKeys() const override;

private:
    // Must match the number of long vehicles at the end of npcKeys.
    static constexpr int longVehicles = 2;
    void Read(const Json& content, DataReader& reader) override;
    const std::string& Draw(int leftOut);

    Inject<Random> random{this};
};

}  // namespace Scriptables
