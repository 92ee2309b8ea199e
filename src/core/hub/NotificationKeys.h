#pragma once
#include <string>

inline namespace Enums {
enum class CarType;
enum class CustomizationType;
enum class GameWorld;
enum class LevelMode;
}  // namespace Enums

namespace Managers {

/// Where it is kept that a garage tab has something new: 1, or 0 once the player has seen it.
std::string TabKey(CustomizationType tab, int levelId, CarType car, LevelMode mode, int customerGarageId);
/// The same for the button that opens the garage. Each world numbers its cars from 1.
std::string GarageButtonKey(int levelId, GameWorld world);

}  // namespace Managers
