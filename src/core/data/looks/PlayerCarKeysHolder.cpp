/*
 * Works out where the model of a car lies from its type. Player cars get their container and asset
 * from the name of the enum value, rivals from a table in the order of their enum. File then turns
 * such a pair into a path.
 */
#include "core/data/looks/PlayerCarKeysHolder.h"

#include <stdexcept>

#include "core/vocabulary/Cars.h"
#include "core/vocabulary/Races.h"

namespace Generated {

namespace {
template <NamedEnum E>
std::string NameOrThrow(E value, const char* argument) {
    const std::string name(NameOf(value));
    // NameOf gives an empty name for a value outside the enum, which is how it is recognised here.
    if (name.empty()) throw std::out_of_range(std::string(argument) + " is out of range");
    return name;
}
}  // namespace

std::string CarKeys::File() const {
    // The first '-' parts the two folders: "L001-L001" with "PC_L001" becomes
    // "assets/L001/L001/PC_L001".
    const size_t line = container.find('-');
    return "assets/" + container.substr(0, line) + '/' + container.substr(line + 1) + '/' + asset;
}

CarKeys PlayerCarKeysHolder::GetPlayerCarKeys(CarType carType) {
    const std::string name = NameOrThrow(carType, "carType");
    // Those of events and dungeons, "EC_A001", leave the start out in their group.
    const size_t line = name.find('_');
    if (line == name.npos) return {name + '-' + name, "PC_" + name};
    // "EC_A001" gives the container "EC_A001-A001" and itself as the asset.
    return {name + '-' + name.substr(line + 1), name};
}

CarKeys PlayerCarKeysHolder::GetRivaKeys(RivalType rivalType) {
    // Indexed by the enum's number, so the order must follow RivalType, and a new rival needs an
    // entry here, too.
    constexpr const char* models[] = {"Opp_Sparrow", "Opp_Comet", "Opp_Badger", "Opp_Lynx",
                                      "Opp_Falcon",  "Opp_Storm", "Opp_Fang",   "Opp_Onyx",
                                      "Opp_Blaze",   "Opp_Ghost", "Opp_Titan"};
    // Called just for its exception, which keeps values outside the enum from reaching the index
    // below.
    NameOrThrow(rivalType, "rivalType");
    return {"RivalCarCollection-RivalCars", models[static_cast<int>(rivalType)]};
}

}  // namespace Generated
