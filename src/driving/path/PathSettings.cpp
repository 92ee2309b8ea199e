#include "driving/path/PathSettings.h"

namespace Mechanic::Path {

void PathSettings::SetActiveSpline(SplinePath* spline) {
    _activeSpline = spline;
    _length = _activeSpline->spline.Length();
}

}  // namespace Mechanic::Path
