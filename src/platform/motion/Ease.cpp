#include "platform/motion/Ease.h"

#include <cmath>
#include <numbers>

namespace {
using std::numbers::pi;

// The `In` curve of each family. `half` tells that it is one half of an `InOut`, where some swing otherwise.
using Curve = double (*)(double t, bool half);
constexpr Curve families[] = {
    [](double t, bool) { return 1 - std::cos(t * pi / 2); },  // Sine
    [](double t, bool) { return t * t; },                     // Quad
    [](double t, bool) { return t * t * t; },                 // Cubic
    [](double t, bool) { return t * t * t * t; },             // Quart
    [](double t, bool) { return t * t * t * t * t; },         // Quint
    [](double t, bool) { return std::exp2(10 * t - 10); },    // Expo
    [](double t, bool) { return 1 - std::sqrt(1 - t * t); },  // Circ
    [](double t, bool half) {                                 // Elastic
        const double period = half ? 0.45 : 0.3;
        return -std::exp2(10 * t - 10) * std::sin((t - 1 - period / 4) * 2 * pi / period);
    },
    [](double t, bool half) {  // Back: a tenth beyond the start
        const double pull = half ? 1.70158 * 1.525 : 1.70158;
        return t * t * ((pull + 1) * t - pull);
    },
    [](double t, bool) {  // Bounce: four parabolas, each a quarter as high as the one after it
        const double left = 1 - t, unit = 1 / 2.75;
        const double middle = left < unit         ? 0
                              : left < 2 * unit   ? 1.5 * unit
                              : left < 2.5 * unit ? 2.25 * unit
                                                  : 2.625 * unit;
        const double height = left < unit         ? 0
                              : left < 2 * unit   ? 0.75
                              : left < 2.5 * unit ? 0.9375
                                                  : 0.984375;
        return 1 - (7.5625 * (left - middle) * (left - middle) + height);
    },
};
}  // namespace

double Eased(Ease ease, double time) {
    if (time <= 0) return 0;
    if (time >= 1) return 1;
    if (ease == Ease::Linear) return time;
    if (ease == Ease::Flash) {
        constexpr double there = 0.6, blink = 0.05;
        return time < there ? time / there : 1 - blink * std::sin(pi * (time - there) / (1 - there));
    }
    const int index = static_cast<int>(ease) - 1;
    const Curve in = families[index / 3];
    switch (index % 3) {
        case 0:
            return in(time, false);
        case 1:
            return 1 - in(1 - time, false);
        default:
            return time < 0.5 ? in(2 * time, true) / 2 : 1 - in(2 - 2 * time, true) / 2;
    }
}
