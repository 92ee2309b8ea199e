#pragma once

struct DungeonRewardData;
struct Sprite;

namespace Interfaces {

/// The current level of the dungeon.
class IDungeonDataProvider {
public:
    virtual ~IDungeonDataProvider() = default;

    /// Seconds; 0 for a level that isn't there.
    virtual float GetDungeonDuration() const = 0;
    virtual Sprite GetDungeonSprite() const = 0;
    virtual DungeonRewardData GetDungeonRewardData() const = 0;
};

}  // namespace Interfaces
