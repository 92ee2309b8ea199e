#pragma once
#include <functional>
#include <string>

#include "core/parameters/GenericParameter.h"
#include "platform/injection/Inject.h"

class Component;
namespace Managers {
class IAdManager;
}

/// What opens a level of the dungeon: a key; without one a ticket, for an ad; or nothing before the next day.
enum class DungeonJoinType { Key, RW, Locked };

/// What the player still has of the keys and tickets that `DailyAwardDeliverer` brings.
class DungeonTickets final : public Injectable {
public:
    DungeonJoinType JoinType() const;
    int Left() const { return dailyDungeonRWCount->Value(); }

    /// Calls back as soon as the player has a key to use. He may have to watch an ad for it, which makes one
    /// of a ticket. When the menu is gone by then, he keeps the key for the next time.
    void GetKey(const Component& menu, std::function<void()> onKey) const;

private:
    Inject<Managers::IAdManager> adManager{this};
    Inject<GenericParameter<int>> dailyDungeonRWCount{this, "DailyDungeonRWCount"};
    Inject<GenericParameter<std::string>> adName{this, "adName"};
};
