#include <algorithm>
#include <cmath>

#include "engine/motion/Tween.h"

namespace Engine {
namespace {
constexpr double easePi = 3.14159265358979323846, overshoot = 1.70158;

double Bounced(double t) { // from its end: a ball that comes to rest
    constexpr double steep = 7.5625, part = 2.75;
    if (t < 1 / part) return steep * t * t;
    if (t < 2 / part) return steep * (t - 1.5 / part) * (t - 1.5 / part) + 0.75;
    if (t < 2.5 / part) return steep * (t - 2.25 / part) * (t - 2.25 / part) + 0.9375;
    return steep * (t - 2.625 / part) * (t - 2.625 / part) + 0.984375;
}
using Curve = double (*)(double);
constexpr Curve easeIns[] = {
    // each begins slowly; the "out" form is the same from the end
    [](double t) { return 1 - std::cos(t * easePi / 2); },
    [](double t) { return t * t; },
    [](double t) { return t * t * t; },
    [](double t) { return t * t * t * t; },
    [](double t) { return t * t * t * t * t; },
    [](double t) { return std::pow(2, 10 * (t - 1)); },
    [](double t) { return 1 - std::sqrt(1 - t * t); },
    [](double t) { return -std::pow(2, 10 * (t - 1)) * std::sin((t - 1.075) * 2 * easePi / 0.3); },
    [](double t) { return t * t * ((overshoot + 1) * t - overshoot); },
    [](double t) { return 1 - Bounced(1 - t); },
};
} // namespace

double Eased(Ease ease, double share) {
    if (ease == Ease::Default) ease = Ease::OutQuad;
    if (share <= 0 || share >= 1) return share <= 0 ? 0 : 1;
    if (ease <= Ease::Linear || ease >= Ease::Flash) return share;
    int code = int(ease) - int(Ease::InSine);
    Curve in = easeIns[code / 3];
    if (code % 3 == 0) return in(share);
    if (code % 3 == 1) return 1 - in(1 - share);
    return share < 0.5 ? in(share * 2) / 2 : 1 - in(2 - share * 2) / 2;
}
} // namespace Engine
