/*
 * Gathers the length of every frame and, after 7200 of them, sends one performance event and
 * starts afresh.
 */
#include "publishing/FrameRateTracking.h"

#include <malloc.h>
#include <algorithm>

#include "core/hub/PipwhistleAPI.h"
#include "platform/device/Device.h"
#include "platform/text/Format.h"
#include "platform/time/Clock.h"

void FrameRateTracking::OnFrame() {
    // Unscaled time keeps slow motion or a paused game clock from distorting the rates.
    rates.Add(Clock::UnscaledDelta());
    // At 60 frames a second this takes 120 seconds, at 30 it takes 240.
    if (rates.frames == 7200) Report();
}

void FrameRateTracking::Report() {
    const Device& device = Device::This();
    PipwhistleAPI::WriteLine(Text::Format("AverageFPS: {0}", rates.Average()));
    // Average and maximum are capped at 60, so 118.4 is sent as "60.00"; the log line above shows
    // the uncapped average.
    PipwhistleAPI::TrackCustomEvent("devicePerformance",
                                    {{"averageFPS", ToText(std::min(rates.Average(), 60.), "F2")},
                                     {"minFPS", ToText(rates.slowest, "F2")},
                                     {"maxFPS", ToText(std::min(rates.fastest, 60.f), "F2")},
                                     {"usedSystemMemory", ToText(mallinfo2().uordblks, "F2")},  // bytes
                                     {"deviceModel", device.model},
                                     {"deviceName", device.name},
                                     {"deviceType", std::string(NameOf(device.kind))},
                                     {"deviceId", device.uniqueId}});
    // Without this reset the count would pass 7200 and never match again.
    rates = {};
}
