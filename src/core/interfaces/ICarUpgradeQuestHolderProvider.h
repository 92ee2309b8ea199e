#pragma once
#include <string>
#include <vector>

struct Sprite;
enum class CarUpgradeQuestType;
struct LevelData;
struct UpgradeQuest_A;
struct UpgradedValues_A;

namespace Interfaces {

/// The generators of income that belong to the car being driven, in its mode of the game.
class ICarUpgradeQuestHolderProvider {
public:
    virtual ~ICarUpgradeQuestHolderProvider() = default;

    /// The set itself: who unlocks or upgrades one of them changes it here, and saves.
    virtual std::vector<UpgradeQuest_A>& GetCurrentLevelQuests() = 0;
    /// The first that is locked, or none.
    virtual UpgradeQuest_A* GetFirstAvailableQuest() = 0;
    virtual void SaveCurrentLevelQuestData() = 0;
    virtual void LoadCurrentLevelQuestData() = 0;
    virtual UpgradedValues_A GetUpgradeValues() = 0;
    virtual bool IsAllLevelQuestsCompleted() = 0;  // spare
    /// Whether the player can pay for one of them now.
    virtual bool IsAnyQuestAvailable() = 0;
    virtual const Sprite* GetQuestIcon(CarUpgradeQuestType type) const = 0;
    /// The same car under another number.
    virtual void MoveQuestData(int fromLevelID, int toLevelID, const std::string& saveKey) = 0;
    virtual void DeleteQuestData(const LevelData& level, const std::string& saveKey) = 0;
    /// Draws the generators of the next level in the customer garage.
    virtual void RollCustomerGarageLevelSettingsID() = 0;
};

}  // namespace Interfaces
