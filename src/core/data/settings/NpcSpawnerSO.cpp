/*
 * Checks the numbered list of traffic vehicles when it is read, and draws from it at random.
 * Drawing picks a number and looks it up as a key, which is why the keys must run from 0 without a
 * gap.
 */
#include "core/data/settings/NpcSpawnerSO.h"

#include "core/data/tables/ContentCheck.h"
#include "platform/data/Registry.h"
#include "platform/random/Random.h"

namespace Scriptables {

REGISTER(NpcSpawnerSO)

void NpcSpawnerSO::Read(const Json& content, DataReader& reader) {
    Asset::Read(content, reader);
    const ContentCheck check(content, reader);
    const int count = static_cast<int>(npcKeys.Count());
    check.That(count > longVehicles, "npcKeys", "the last two are long vehicles, and there must be others");
    for (int i = 0; i < count; i++) {
        check.That(npcKeys.Contains(i), "npcKeys", "the keys must count from 0 without a gap");
    }
    for (const auto& [index, key] : npcKeys) {
        check.Exists("npcKeys/" + std::to_string(index), "traffic/" + key);
    }
}

// Leaves out the highest keys. With 10 vehicles and 2 left out it draws below 8, so keys 8 and 9
// can't come up. More vehicles than leftOut must exist.
const std::string& NpcSpawnerSO::Draw(int leftOut) {
    return npcKeys.Get(random->Range(0, static_cast<int>(npcKeys.Count()) - leftOut));
}

std::vector<std::string> NpcSpawnerSO::GetNpcKeys() const {
    std::vector<std::string> keys;
    for (const auto& [index, key] : npcKeys) keys.push_back(key);
    return keys;
}

}  // namespace Scriptables
