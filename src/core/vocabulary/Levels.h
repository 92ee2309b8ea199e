#pragma once
#include "platform/data/Enum.h"

inline namespace Enums {

/// Which garages the player works in: the main ones, or the customers'. `GameWorld` says where he is.
ENUM(LevelMode, MainFunnel, CustomerGarage)

/// Where the player drives, and with which of his cars. `ICurrentLevelProvider::GetWorld` tells.
ENUM(GameWorld, MainGarages, CustomersGarage, Weekend, Dungeon, CollectionBook)

/// Whether the parts that he wins there are for a main car. Others race in the collection book, but win none.
constexpr bool HasMainCars(GameWorld world) {
    return world == GameWorld::MainGarages || world == GameWorld::CollectionBook;
}

}  // namespace Enums
