#include "driving/path/PathSettings.h"

#include "platform/log/Log.h"

namespace Mechanic::Path {

void PathSettings::SetActiveSpline(SplinePath* spline) {
    _activeSpline = spline;
    _length = _activeSpline->spline.Length();
    if (_length > 0) return;
    Log::Error("The road {} has no length: it needs points that are apart", spline->Object().name);
    _length = 1;  // the car stands, and the game goes on
}

}  // namespace Mechanic::Path
