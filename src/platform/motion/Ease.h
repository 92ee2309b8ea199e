#pragma once
#include "platform/data/Enum.h"

/// How a movement gains and loses speed. `In` starts gently, `Out` ends gently, `InOut` does both. `Flash` is
/// there early, blinks back a little, and is there again.
ENUM(Ease, Linear,                         //
     InSine, OutSine, InOutSine,           //
     InQuad, OutQuad, InOutQuad,           //
     InCubic, OutCubic, InOutCubic,        //
     InQuart, OutQuart, InOutQuart,        //
     InQuint, OutQuint, InOutQuint,        //
     InExpo, OutExpo, InOutExpo,           //
     InCirc, OutCirc, InOutCirc,           //
     InElastic, OutElastic, InOutElastic,  //
     InBack, OutBack, InOutBack,           //
     InBounce, OutBounce, InOutBounce,     //
     Flash)

/// The share of the way that is done after a share of the time; exactly 0 at 0 and 1 at 1. Elastic and back
/// go beyond these on the way.
double Eased(Ease ease, double time);
