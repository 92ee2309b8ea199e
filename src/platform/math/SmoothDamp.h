#pragma once
#include <glm/common.hpp>

/// One frame of a way that begins and ends gently and never overshoots. It takes about `smoothTime` seconds;
/// `velocity` is the caller's to keep.
template <class T>
T SmoothDamp(T current, T target, T& velocity, float smoothTime, float delta) {
    if (delta <= 0) return current;
    const float speed = 2 / glm::max(0.0001f, smoothTime);
    const float x = speed * delta;
    const float decay = 1 / (1 + x + 0.48f * x * x + 0.235f * x * x * x);
    const T way = current - target;
    const T push = (velocity + speed * way) * delta;
    velocity = (velocity - speed * push) * decay;
    return target + (way + push) * decay;
}
