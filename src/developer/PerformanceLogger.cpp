/*
 * Collects frame times in windows of sixty seconds and turns a window that had frames into a
 * report for the log, for local storage and, as a form, for a web address from the settings.
 * OnCreated starts the first window, EndMinute closes it and opens the next, and Report hands a
 * copy of the figures to Upload. Frames are counted only while the component is enabled, which
 * Follow decides anew whenever remote values are fetched.
 */
#include "core/hub/PipwhistleAPI.h"
#include "core/hub/events/DeveloperTools.h"
#include "core/util/FrameRates.h"
#include "platform/data/JsonWriter.h"
#include "platform/data/Registry.h"
#include "platform/device/Device.h"
#include "platform/log/Log.h"
#include "platform/motion/MethodCall.h"
#include "platform/net/Http.h"
#include "platform/net/Url.h"
#include "platform/objects/Component.h"
#include "platform/storage/KeyFiles.h"
#include "platform/storage/Settings.h"
#include "platform/tasks/Waits.h"
#include "platform/text/NumberFormat.h"
#include "platform/time/Clock.h"

/// Measures how fast the game runs on players' devices, where the remote value "performanceLogger" is 1, and
/// sends it to a table of ours: ten minutes of each start, minute by minute.
class PerformanceLogger final : public Component {
public:
    bool autoLogging = true;
    // Off, no window can start and Follow keeps the component disabled, whatever the remote value
    // says.
    bool enabledLogging = true;
    bool enableAppStartTimeLogging = true;
    FIELDS(autoLogging, enabledLogging, enableAppStartTimeLogging)

    struct PerformanceData {
        std::string deviceModel, buildVersion, operatingSystem;
        float avgFPS = 0, minFPS = 0, maxFPS = 0;
        float memoryMB = 0;  // isn't measured
        float loadTimeSec = 0;
        std::string timestamp;
        FIELDS(deviceModel, buildVersion, operatingSystem, avgFPS, minFPS, maxFPS, memoryMB, loadTimeSec,
               timestamp)
    };

    /// Begins a minute, unless one runs.
    void StartLogging() {
        // The exchange tests and sets the flag in one go, so a second call during a window changes
        // nothing. It comes after the check of enabledLogging, which would otherwise leave the
        // flag set with no window behind it.
        if (!enabledLogging || std::exchange(_isLogging, true)) return;
        Log::Info("[PERF] Performance logging started.");
        // Each window starts from nothing, or its average, slowest and fastest would carry over
        // from the one before.
        _rates = {};
        EndMinute().Forget();
    }
    /// Reports the minute, also before its end.
    void StopLogging() {
        if (!_isLogging || !IsWanted() || _rates.frames == 0) return;
        _isLogging = false;
        Report();
    }

private:
    /// Where the table is: the setting "performance".
    struct ReportSettings {
        std::string host, deployment;
        FIELDS(host, deployment)
    };

    void OnCreated() override {
        // Taken first, since OnGameStarted subtracts it: created at 2.0 s and playing at 9.5 s
        // gives 7.5 s.
        _appStartTime = Clock::RealTime();
        Listen(PipwhistleAPI::OnRemoteConfigFetched, &PerformanceLogger::Follow);
        Listen(Managers::EventManager::SessionStarted, &PerformanceLogger::OnGameStarted);
        if (autoLogging) StartLogging();
        // The event tells only of later fetches, so the present value is applied here.
        Follow();
    }
    static bool IsWanted() { return PipwhistleAPI::GetRemoteValue("performanceLogger") == "1"; }
    /// Nobody else pays for it: off, it gets no frames.
    void Follow() { SetEnabled(enabledLogging && IsWanted()); }
    // Unscaled, so that slow motion or a stopped game clock doesn't distort the rates.
    void OnFrame() override { _rates.Add(Clock::UnscaledDelta()); }

    void OnGameStarted() {
        if (!enableAppStartTimeLogging) return;
        _loadTime = static_cast<float>(Clock::RealTime() - _appStartTime);
        Log::Info("[PERF] App Start Load Time ➤ {:.2f} sec", _loadTime);
    }

    Task<> EndMinute() {
        constexpr int minutes = 10;
        co_await Seconds(60);
        StopLogging();
        // Counts the waits that have ended: after the ninth, 9 is below 10 and asks for another
        // window, after the tenth nothing follows.
        if (++_minutes < minutes) StartLogging();
    }
    void Report() const {
        const Device& device = Device::This();
        // memoryMB is left out and keeps its 0. The load time is also 0 until a session has begun.
        const PerformanceData data{.deviceModel = device.model,
                                   .buildVersion = device.application.version,
                                   .operatingSystem = device.system,
                                   .avgFPS = static_cast<float>(_rates.Average()),
                                   .minFPS = _rates.slowest,
                                   .maxFPS = _rates.fastest,
                                   .loadTimeSec = enableAppStartTimeLogging ? _loadTime : -1,
                                   .timestamp = Clock::UtcNow().Format("yyyy-MM-dd HH:mm:ss")};
        const std::string json = JsonWriter(JsonWriter::Form::Readable).Value(data).text;
        // The stored copy and the log come before the upload, which may be skipped or fail.
        KeyFiles("perf_log").Set("", json);
        Log::Info("[PERF] Logging complete:\n{}", json);
        Upload(data).Forget();
    }

    // Takes the data by value, because the coroutine can run on after Report has returned and its
    // local is gone.
    static Task<> Upload(PerformanceData data) {
        const auto [host, deployment] = Settings::Get<ReportSettings>("performance");
        if (host.empty() || deployment.empty()) co_return;
        // The deployment is encoded to stay one path segment; the host is used as it stands and
        // should have no slash at its end.
        const std::string url = host + "/macros/s/" + UrlEncode(deployment) + "/exec";
        if (!IsPrivate(url)) co_return Log::Error("[PERF] Upload failed: others could read it on its way");
        const auto number = [](float value) { return ToText(value, "F2"); };
        const HttpReply reply =
            co_await Http::Send({.method = "POST",
                                 .url = url,
                                 .headers = {{"Content-Type", "application/x-www-form-urlencoded"}},
                                 .body = FormEncode({{"device", data.deviceModel},
                                                     {"version", data.buildVersion},
                                                     {"operating_system", data.operatingSystem},
                                                     {"avg_fps", number(data.avgFPS)},
                                                     {"min_fps", number(data.minFPS)},
                                                     {"max_fps", number(data.maxFPS)},
                                                     {"memory", number(data.memoryMB)},
                                                     {"load_time", number(data.loadTimeSec)},
                                                     {"timestamp", data.timestamp}})});
        if (reply.IsSuccess())
            Log::Info("[PERF] Uploaded to Google Sheet");
        else
            Log::Error("[PERF] Upload failed: {}", reply.Problem());
    }

    FrameRates _rates;
    bool _isLogging = false;
    int _minutes = 0;
    double _appStartTime = 0;
    float _loadTime = 0;  // seconds until the first session began
};
REGISTER(PerformanceLogger)
CALLABLE(PerformanceLogger, StartLogging)  // spare
CALLABLE(PerformanceLogger, StopLogging)   // spare
