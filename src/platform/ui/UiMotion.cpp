/*
 * Holds the motions that are under way and steps them by unscaled time until they rest or their
 * object is gone. Starting one that already runs changes nothing.
 */
#include "platform/ui/UiMotion.h"

#include <algorithm>
#include <vector>

#include "platform/time/Clock.h"

namespace {
std::vector<Ref<UiMotion>> motions;
}

void UiMotion::Start(Ref<UiMotion> motion) {
    const auto isSame = [&](const Ref<UiMotion>& other) { return other.Get() == motion.Get(); };
    if (std::none_of(motions.begin(), motions.end(), isSame)) motions.push_back(motion);
}

void UiMotion::StepAll() {
    // By index: a step may start other motions.
    for (size_t i = 0; i < motions.size(); i++) {
        // A copy, since a step that starts another motion may move the vector's memory. Finished
        // ones are only emptied here and erased after the loop, which keeps the indices valid.
        const Ref<UiMotion> motion = motions[i];
        if (motion && !motion->Step(Clock::UnscaledDelta())) motions[i] = nullptr;
    }
    std::erase_if(motions, [](const Ref<UiMotion>& motion) { return !motion; });
}
