/*
 * Chooses one of two quality levels from the device's memory at creation; later the static event
 * can change the level and the static provider tells it.
 */
#include "publishing/gamekit/AndroidOptimizer.h"

#include "platform/data/Registry.h"
#include "platform/device/Device.h"
#include "platform/drawing/RenderQuality.h"

namespace QuillmereGDK::Optimizers {

REGISTER(AndroidOptimizer)  // spare

void AndroidOptimizer::OnEnabled() {
    Listen(OnQualityChanged, &AndroidOptimizer::QualityUpdated);
    Listen(IsHighQuality, &AndroidOptimizer::GetHighQuality);
}

void AndroidOptimizer::ApplyAutoQuality() {
    const bool hasMemory = Device::This().memory >= 4500;  // MB
    QualityUpdated(hasMemory);
    // Fog is set here alone: a later OnQualityChanged alters scale and shadows but leaves it.
    RenderQuality::Current().hasFog = hasMemory;
}

void AndroidOptimizer::QualityUpdated(bool isHigh) {
    _highQuality = isHigh;
    RenderQuality& quality = RenderQuality::Current();
    quality.renderScale = isHigh ? 1 : 0.75f;
    quality.shadowDistance = isHigh ? 80 : 20;
}

}  // namespace QuillmereGDK::Optimizers
