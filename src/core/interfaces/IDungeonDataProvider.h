#pragma once

struct LevelData;
struct Sprite;
namespace Scriptables {
struct DungeonRewardData;
}

namespace Interfaces {

/// The levels of the dungeon, and how far the player is there.
class IDungeonDataProvider {
public:
    virtual ~IDungeonDataProvider() = default;

    virtual const LevelData* GetCurrentDungeonLevelData() const = 0;
    virtual int GetCurrentDungeonLevelID() const = 0;
    virtual bool IsDungeonMaxLevel() const = 0;
    virtual bool CanCompleteDungeonLevel() const = 0;
    virtual void CompleteDungeonLevel() = 0;

    /// Minutes; 0 for a level that isn't there.
    virtual float GetDungeonDuration() const = 0;
    virtual const Sprite& GetDungeonSprite() const = 0;
    /// No items for a level without a reward.
    virtual const Scriptables::DungeonRewardData& GetDungeonRewardData() const = 0;
};

}  // namespace Interfaces
