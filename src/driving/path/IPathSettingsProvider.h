#pragma once

class SplinePath;

namespace Interfaces {

/// Knows the road that everything drives on.
class IPathSettingsProvider {
public:
    virtual ~IPathSettingsProvider() = default;
    virtual void SetActiveSpline(SplinePath* spline) = 0;
    virtual SplinePath* GetActiveSpline() const = 0;
    /// In metres, as measured when the road was set.
    virtual double GetLength() const = 0;
};

}  // namespace Interfaces
