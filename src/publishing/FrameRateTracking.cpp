#include "publishing/FrameRateTracking.h"

#include <malloc.h>
#include <algorithm>

#include "core/hub/PipwhistleAPI.h"
#include "platform/device/Device.h"
#include "platform/text/Format.h"
#include "platform/time/Clock.h"

void FrameRateTracking::OnFrame() {
    const float seconds = Clock::UnscaledDelta();
    if (seconds <= 0) return;
    const float rate = 1 / seconds;
    sum += rate;
    slowest = frames ? std::min(slowest, rate) : rate;
    fastest = frames ? std::max(fastest, rate) : rate;
    if (++frames == 7200) Report();
}

void FrameRateTracking::Report() {
    const double average = sum / frames;
    const Device& device = Device::This();
    PipwhistleAPI::WriteLine(Text::Format("AverageFPS: {0}", average));
    PipwhistleAPI::TrackCustomEvent("devicePerformance",
                                    {{"averageFPS", ToText(std::min(average, 60.), "F2")},
                                     {"minFPS", ToText(slowest, "F2")},
                                     {"maxFPS", ToText(std::min(fastest, 60.f), "F2")},
                                     {"usedSystemMemory", ToText(mallinfo2().uordblks, "F2")},  // bytes
                                     {"deviceModel", device.model},
                                     {"deviceName", device.name},
                                     {"deviceType", std::string(NameOf(device.kind))},
                                     {"deviceId", device.uniqueId}});
    frames = 0;
    sum = 0;
}
