#pragma once

class ModelAsset;

namespace Interfaces {

/// The figure in a car, which wears what the player's driver does.
class IDriverFigure {
public:
    virtual ~IDriverFigure() = default;
    /// From now on somebody else sits there.
    virtual void Become(const ModelAsset& person) = 0;
};

}  // namespace Interfaces
