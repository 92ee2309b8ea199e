#pragma once

struct Sprite;
namespace Scriptables {
struct DungeonRewardData;
}

namespace Interfaces {

/// The current level of the dungeon.
class IDungeonDataProvider {
public:
    virtual ~IDungeonDataProvider() = default;

    /// Minutes; 0 for a level that isn't there.
    virtual float GetDungeonDuration() const = 0;
    virtual const Sprite& GetDungeonSprite() const = 0;
    /// No items for a level without a reward.
    virtual const Scriptables::DungeonRewardData& GetDungeonRewardData() const = 0;
};

}  // namespace Interfaces
