#pragma once
#include <string>

struct Colour;
struct LevelData;

namespace Interfaces {

/// Dresses a car as the player has it. It stands somewhere in the car's model.
class ICarModificationLoader {
public:
    virtual ~ICarModificationLoader() = default;
    /// Whose car it is.
    virtual const LevelData* GetLevelData() const = 0;
    virtual void SetLevelData(const LevelData* level) = 0;
    virtual void Initialize() = 0;
    /// As it is built.
    virtual void ApplyDefaultCustomizations() = 0;  // spare
    /// As a rival drives it, from now on.
    virtual void ApplyRandomCustomizations() = 0;
    /// Of a rival's car.
    virtual void ApplyRivalLook(const Colour& paint, const std::string& plate) = 0;
};

}  // namespace Interfaces
