/*
 * Holds the driver's lessons with their progress and the combined multiplier of each kind, and
 * answers questions about them through the hub. The lessons are copied from the database before
 * the game starts and the saved progress is laid over them. A purchase then advances the current
 * lesson, saves and tells its listeners.
 */
#include <algorithm>

#include "core/hub/events/Drivers.h"
#include "core/hub/events/Driving.h"
#include "core/hub/events/GameFlow.h"
#include "core/save/SaveSystem.h"
#include "hall/upgrades/DriverUpgradeDatabaseSO.h"
#include "platform/data/Registry.h"
#include "platform/objects/Component.h"

namespace Hub = Managers::EventManager;
using Managers::SaveSystem;

namespace {
constexpr const char* saveKey = "DriverUpgradeData";

// ID is the lesson's levelId. Costs and multipliers aren't saved but come from the table at each
// load, so changes there reach old saves too.
struct SerializableDriverUpgradeData {
    int ID = 0;
    bool Completed = false;
    int ProgressLevel = 0;
    FIELDS(ID, Completed, ProgressLevel)
    SAVED_AS("(anonymous namespace)::SerializableDriverUpgradeData")
};
}  // namespace

/// Keeps what the driver has learned, and tells driving what it is worth. Who asks for a purchase has paid.
class DriverUpgradeManager final : public Component {
    void OnEnabled() override;

    void Load();
    void LevelUp();
    void Save() const;
    void Apply(const DriverUpgrade& upgrade) { upgradeMultipliers[upgrade.type] *= upgrade.multiplier; }
    /// None when he has learned it all.
    DriverUpgrade* Current();

    Inject<DriverUpgradeDatabaseSO> driverUpgradeDatabase{this};
    // The lookups hand out pointers into this vector, and the screen keeps them. It must not be
    // filled again or resized after Load, which is why PreStartGame loads only while it is empty.
    std::vector<DriverUpgrade> driverUpgrades;
    OrderedMap<DriverUpgradeType, float> upgradeMultipliers;
};
REGISTER(DriverUpgradeManager)

void DriverUpgradeManager::OnEnabled() {
    Listen(Hub::PreStartGame, [this] {
        if (driverUpgrades.empty()) Load();
    });
    Listen(Hub::DriverUpgradeProcessStarted, &DriverUpgradeManager::LevelUp);
    Listen(Hub::GetDriverUpgradeMultiplier, [this](DriverUpgradeType type) {
        const float* multiplier = upgradeMultipliers.Find(type);
        // A kind without a lesson has no entry and counts as neutral.
        return multiplier ? *multiplier : 1.0f;
    });
    Listen(Hub::GetCurrentDriverUpgrade, [this]() -> const DriverUpgrade* { return Current(); });
    Listen(Hub::GetDriverUpgradeByLevel, [this](int level) -> const DriverUpgrade* {
        const auto found = std::ranges::find(driverUpgrades, level, &DriverUpgrade::levelId);
        return found == driverUpgrades.end() ? nullptr : &*found;
    });
    Listen(Hub::IsDriverUpgradeAvailable, [this] {
        constexpr int master = 100;  // nothing is left to learn for him
        const DriverUpgrade* current = Current();
        // Stricter than asking whether Current() is null: at level 100 there is still a current
        // lesson, yet none is on offer.
        return current && current->levelId < master;
    });
}

void DriverUpgradeManager::Load() {
    driverUpgrades = driverUpgradeDatabase->GetUpgrades();
    // The starting values have to be in place for all kinds before the saves are applied: setting
    // one later would wipe out what had been multiplied in. From 1, finished lessons of 1.1 and
    // 1.2 give 1.32.
    for (const DriverUpgrade& upgrade : driverUpgrades)
        upgradeMultipliers[upgrade.type] = driverUpgradeDatabase->GetDefaultUpgradeMultiplier(upgrade.type);
    for (const auto& saved : SaveSystem::Load<std::vector<SerializableDriverUpgradeData>>(saveKey)) {
        const auto upgrade = std::ranges::find(driverUpgrades, saved.ID, &DriverUpgrade::levelId);
        // Skips saved levels that the table no longer has, and a repeated entry for a finished
        // one, which would multiply its bonus in twice.
        if (upgrade == driverUpgrades.end() || upgrade->completed) continue;
        upgrade->completed = saved.Completed;
        // If the table now needs 3 purchases instead of 5, a saved 4 becomes 3.
        upgrade->progressLevel = std::clamp(saved.ProgressLevel, 0, upgrade->upgradesNeeded);
        if (upgrade->completed) Apply(*upgrade);
    }
}

// Searches back from the end for the last finished lesson and returns the one after it. With 1 and
// 3 finished that is 4; the gap at 2 is passed over. Null when the last one is finished or nothing
// is loaded.
DriverUpgrade* DriverUpgradeManager::Current() {
    size_t next = driverUpgrades.size();
    while (next > 0 && !driverUpgrades[next - 1].completed) next--;
    return next < driverUpgrades.size() ? &driverUpgrades[next] : nullptr;
}

void DriverUpgradeManager::LevelUp() {
    DriverUpgrade* upgrade = Current();
    if (!upgrade) return;
    // A lesson cut to 3 of 3 by Load may still be unfinished; the next purchase makes it 4, which
    // still completes it.
    upgrade->completed = ++upgrade->progressLevel >= upgrade->upgradesNeeded;
    // The multiplier and the save are up to date before the listeners hear of the purchase, and
    // the reachable speed is worked out after that.
    if (upgrade->completed) Apply(*upgrade);
    Save();
    Hub::DriverUpgradeProcessCompleted(upgrade);
    if (upgrade->completed) Hub::CalculateReachableSpeed();
}

void DriverUpgradeManager::Save() const {
    std::vector<SerializableDriverUpgradeData> saved;
    for (const DriverUpgrade& upgrade : driverUpgrades)
        saved.push_back({upgrade.levelId, upgrade.completed, upgrade.progressLevel});
    SaveSystem::Save(saveKey, saved);
}
