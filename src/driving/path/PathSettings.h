#pragma once
#include "driving/path/IPathSettingsProvider.h"
#include "platform/motion/SplinePath.h"

namespace Mechanic::Path {

class PathSettings : public Interfaces::IPathSettingsProvider {
public:
    void SetActiveSpline(SplinePath* spline) override;
    SplinePath* GetActiveSpline() const override { return _activeSpline; }
    double GetLength() const override { return _length; }

private:
    Ref<SplinePath> _activeSpline;
    double _length = 1;  // also without a road: all divide by it
};

}  // namespace Mechanic::Path
