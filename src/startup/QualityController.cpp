/*
 * Settles how demanding the graphics may be, from the device's hardware and the player's choice.
 * InitializeTier takes a stored rating that still fits the device, or adds up weighted signals
 * into a score from 0 to 100 and turns it into the base tier. SetBaseTier then lays a window of
 * three tiers and picks the player's stored choice if it lies within. All this is static and needs
 * no component; the component applies the render preset of the current tier when it is created and
 * again on each TierChanged.
 */
#include "startup/QualityController.h"

#include <fmt/format.h>

#include <algorithm>
#include <array>
#include <cmath>

#include "core/hub/PipwhistleAPI.h"
#include "core/interfaces/IGameSettingsProvider.h"
#include "core/interfaces/IQualityTiers.h"
#include "platform/data/DataReader.h"
#include "platform/data/JsonWriter.h"
#include "platform/data/Registry.h"
#include "platform/device/Device.h"
#include "platform/injection/Installer.h"
#include "platform/input/Input.h"
#include "platform/log/Log.h"
#include "platform/objects/World.h"
#include "platform/storage/Preferences.h"
#include "platform/text/Letters.h"
#include "platform/time/Clock.h"

using Utilities::QualityLevel;

REGISTER(QualityController)

namespace {
// Offers the tiers by position. Choose counts from 0, the lowest of the three allowed, to 2; at()
// throws std::out_of_range for other numbers. The choice is stored for later starts.
struct QualityTiers : Interfaces::IQualityTiers {
    std::string GetCurrentAllowedBand() const override { return QualityController::GetCurrentAllowedBand(); }
    void Choose(int tier) override {
        QualityController::SetUserTierOverride(QualityController::AllowedTiers().at(tier), true);
    }
};
}  // namespace

INSTALLER(QualityInstaller) {
    QualityController::InitializeTier();
    container.Bind<Interfaces::IQualityTiers>().New<QualityTiers>();
}

namespace {
template <class... Args>
void QLog(fmt::format_string<Args...> pattern, const Args&... args) {
    if (QualityController::LogEnabled) Log::Info(pattern, args...);
}
template <class... Args>
void QWarn(fmt::format_string<Args...> pattern, const Args&... args) {
    if (QualityController::LogEnabled) Log::Warning(pattern, args...);
}

constexpr const char* CACHE_KEY = "QC_TIER_CACHE_V1";
constexpr const char* USER_OVERRIDE_KEY = "QC_USER_TIER_OVERRIDE_V1";

/// A rating that is kept, and for which device.
struct TierCache {
    int tier = 0;
    float composite = 0;
    std::string appVersion, deviceModel, gpuName;
    int shaderLevel = 0;
    int ramMB = 0;
    int64_t timestampUnix = 0;
    FIELDS(tier, composite, appVersion, deviceModel, gpuName, shaderLevel, ramMB, timestampUnix)

    static TierCache OfThisDevice() {
        const Device& device = Device::This();
        return {.appVersion = device.application.version,
                .deviceModel = device.model,
                .gpuName = device.graphics.name,
                .shaderLevel = device.graphics.shaderLevel,
                .ramMB = device.memory,
                .timestampUnix = Clock::UtcNow().ToUnixMilliseconds() / 1000};
    }
    // A stored rating counts only for the same game version and hardware, for less than 91 days
    // (7,862,400 seconds), and if its tier has a name. A negative age, after the clock was set
    // back, ends it too. The default TierCache that LoadCache gives on failure has time 0 and so
    // is far too old.
    bool StillHoldsFor(const TierCache& now) const {
        constexpr int64_t longest = 91 * 24 * 3600;
        const int64_t age = now.timestampUnix - timestampUnix;
        return appVersion == now.appVersion && deviceModel == now.deviceModel && gpuName == now.gpuName &&
               shaderLevel == now.shaderLevel && ramMB == now.ramMB && age >= 0 && age < longest &&
               !NameOf(static_cast<QualityLevel>(tier)).empty();
    }
};

TierCache LoadCache() {
    const std::string_view text = Preferences::GetText(CACHE_KEY);
    if (text.empty()) return {};
    TierCache cache;
    DataReader reader(CACHE_KEY);
    try {
        reader.Read(Json::Parse(text, CACHE_KEY), cache);
    } catch (const std::exception& error) {
        reader.errors.push_back(error.what());
    }
    if (reader.errors.empty()) return cache;
    QWarn("[QC] Cache load failed: {}", reader.errors.front());
    return {};
}

/// Points for what is known of graphics cards by their names.
int FamilyPoints(const std::string& gpuName) {
    const std::string name = Text::ToLower(gpuName);
    const auto has = [&](const char* part) { return name.find(part) != name.npos; };
    int points = has("adreno 7") ? 3 : has("adreno 6") ? 1 : 0;
    // Takes back the point that "adreno 6" gave: "adreno 619" ends with 0, "adreno 650" with 1.
    if (has("adreno 61") || has("adreno 62")) points = std::max(points - 1, 0);
    points += has("immortalis") || has("mali-g7") ? 3 : has("mali-g5") ? 1 : 0;
    if (has("mali-g57") || has("mali-g52")) points = std::max(points - 1, 0);
    return points;
}

/// From 0 to 1.
float Heuristic(const Device& device) {
    const int shader = device.graphics.shaderLevel;
    // For example, shader level 45, ASTC, a "mali-g57", 8000 MB and instancing give 2 + 1 + 0 + 1
    // + 1 = 5 points, so 0.5.
    const int points = (shader >= 50   ? 3
                        : shader >= 45 ? 2
                        : shader >= 35 ? 1
                                       : 0) +
                       device.graphics.readsAstc + FamilyPoints(device.graphics.name) +
                       (device.memory > 5999) + device.graphics.drawsInstances;
    return std::min(points / 10.0f, 1.0f);
}

float CalculationsPerSecond(int shaderLevel) {  // in GFLOPS, as far as the shader level tells
    return shaderLevel >= 60   ? 520
           : shaderLevel >= 50 ? 360
           : shaderLevel >= 45 ? 260
           : shaderLevel >= 35 ? 160
                               : 110;
}

float MemorySpeed(const Device& device) {  // in GB/s, as far as its size tells
    // 8000 MB with ASTC give 8 * 5.5 * 1.15 = 50.6.
    const float speed = std::clamp(device.memory / 1000.0f, 1.0f, 10.0f) * 5.5f;
    return std::clamp(speed * (device.graphics.readsAstc ? 1.15f : 1.0f), 8.0f, 55.0f);
}

/// What the rating is made of.
struct Signal {
    const char* name;
    // Worst is the greater number where less is better: Scene has (16.6 - 30) / (12 - 30), about
    // 0.74. The two must differ, or Share divides by zero.
    float value, worst, best, weight;
    /// From 0 to 1.
    float Share() const { return std::clamp((value - worst) / (best - worst), 0.0f, 1.0f); }
};
std::array<Signal, 5> Signals() {
    const Device& device = Device::This();
    const glm::vec2 screen = Input::ScreenSize();
    // The weights add up to 1, which keeps the rating within 100; a change to one needs a change
    // to another. Scene is a fixed value, so it gives each device the same 3.7 points.
    return {{
        {"Heuristic", Heuristic(device), 0, 1, 0.35f},
        {"ALU", CalculationsPerSecond(device.graphics.shaderLevel), 150, 520, 0.25f},
        {"BW", MemorySpeed(device), 10, 55, 0.25f},
        {"Fill", std::clamp(screen.x * screen.y / 1000, 200.0f, 2000.0f), 200, 2000, 0.1f},
        {"Scene", 16.6f, 30, 12, 0.05f},  // milliseconds of a frame
    }};
}
}  // namespace

// The device of shader level 45 and 8000 MB from the examples above, with a screen of 1080 by
// 2400, gets about 17.5 + 7.4 + 22.6 + 10 + 3.7 = 61.2, which TierOf makes Medium.
float QualityController::RateDevice() {
    float rating = 0;
    for (const Signal& signal : Signals()) rating += 100 * signal.weight * signal.Share();
    return std::clamp(rating, 0.0f, 100.0f);
}

// The shares are shown from 0 to 100 before weighting, so they don't add up to Raw.
std::string QualityController::ExplainRating() {
    std::string text;
    for (const Signal& signal : Signals())
        text += fmt::format("{}:{:.1f} ", signal.name, 100 * signal.Share());
    return text + fmt::format("Raw:{:.1f}", RateDevice());
}

QualityLevel QualityController::TierOf(float rating) {
    return rating < 35   ? QualityLevel::Low
           : rating < 50 ? QualityLevel::LowMid
           : rating < 70 ? QualityLevel::Medium
           : rating < 85 ? QualityLevel::MidHigh
                         : QualityLevel::High;
}

void QualityController::InitializeTier() {
    TierCache device = TierCache::OfThisDevice();
    const TierCache cache = LoadCache();
    const bool isCached = cache.StillHoldsFor(device);
    device.composite = isCached ? cache.composite : RateDevice();
    SetBaseTier(isCached ? static_cast<QualityLevel>(cache.tier) : TierOf(device.composite), true, false);
    if (!isCached) {
        // BaseTier is known only after SetBaseTier. The base is stored and not CurrentTier, as the
        // player's choice has its own key. A cache that still holds isn't rewritten, so its age
        // runs on and the device is rated afresh in the end.
        device.tier = static_cast<int>(BaseTier);
        JsonWriter json;
        json.Value(device);
        Preferences::Set(CACHE_KEY, json.text);
    }
    QLog("[QC] Tier {} → Base:{} | Current:{} | Composite:{:.1f}",
         isCached ? "from cache" : "computed & cached", NameOf(BaseTier), NameOf(CurrentTier),
         device.composite);
}

// The stored rating isn't touched, so the next InitializeTier goes by it again.
void QualityController::SetBaseTierManually(QualityLevel baseTier, bool keepUserOverrideIfValid,
                                            bool forIOS) {
    SetBaseTier(baseTier, keepUserOverrideIfValid, forIOS);
    QLog("[QC] Base tier set manually → Base:{} | Current:{}", NameOf(BaseTier), NameOf(CurrentTier));
}

void QualityController::SetBaseTier(QualityLevel baseTier, bool keepUserOverrideIfValid, bool forIOS) {
    BaseTier = baseTier;
    // One tier below the base, but kept from 0 to 2 so that two more fit above it: base 0 gives 0
    // to 2, base 2 gives 1 to 3, base 4 gives 2 to 4.
    const int below = static_cast<int>(baseTier) - 1;
    _lowestAllowed = forIOS ? QualityLevel::Medium : static_cast<QualityLevel>(std::clamp(below, 0, 2));
    // Without a stored choice this is -1, which no window allows. A choice outside the window is
    // passed over but stays stored, so it can count again under another base.
    const auto chosen = static_cast<QualityLevel>(Preferences::GetInt(USER_OVERRIDE_KEY, -1));
    CurrentTier = keepUserOverrideIfValid && IsAllowed(chosen) ? chosen : BaseTier;
    TierWindowReady(BaseTier, AllowedTiers());
    TierChanged(CurrentTier);
}

std::vector<QualityLevel> QualityController::AllowedTiers() {
    const int lowest = static_cast<int>(_lowestAllowed);
    return {_lowestAllowed, static_cast<QualityLevel>(lowest + 1), static_cast<QualityLevel>(lowest + 2)};
}

std::vector<QualityLevel> QualityController::AllowedAlternatives() {
    std::vector<QualityLevel> tiers = AllowedTiers();
    std::erase(tiers, BaseTier);
    return tiers;
}

bool QualityController::IsAllowed(QualityLevel tier) { return ClampToAllowed(tier) == tier; }

QualityLevel QualityController::ClampToAllowed(QualityLevel desired) {
    const std::vector<QualityLevel> allowed = AllowedTiers();
    return std::clamp(desired, allowed.front(), allowed.back());
}

std::string QualityController::GetAllowedBandFor(QualityLevel tier) {
    constexpr const char* bands[] = {"low", "mid", "high"};
    // The tier's place in the window, 0 to 2. In a window of 1 to 3, tier 3 is "high", while 0 is
    // clamped to 1 and is "low".
    return bands[static_cast<int>(ClampToAllowed(tier)) - static_cast<int>(_lowestAllowed)];
}

void QualityController::SetUserTierOverride(QualityLevel desired, bool persist) {
    CurrentTier = ClampToAllowed(desired);
    if (CurrentTier != desired)
        QLog("[QC] User override {} is not allowed. Clamped to {}.", NameOf(desired), NameOf(CurrentTier));
    // The clamped tier is stored, not the one asked for. Without persist the choice lasts until
    // SetBaseTier next reads the stored one.
    if (persist) Preferences::Set(USER_OVERRIDE_KEY, static_cast<int>(CurrentTier));
    TierChanged(CurrentTier);
}

void QualityController::ClearUserTierOverride() {
    Preferences::Delete(USER_OVERRIDE_KEY);
    CurrentTier = BaseTier;
    QLog("[QC] Cleared user override → CurrentTier reset to BaseTier.");
    TierChanged(CurrentTier);
}

namespace {
void ShowInConsole() {
    const auto show = [](const char* name, std::string (*value)()) {
        PipwhistleAPI::AddDebugInfo(name, value, "Quality");
    };
    show("Tier", [] {
        std::string text =
            fmt::format("{}, this device's is {}. Allowed besides:", NameOf(QualityController::CurrentTier),
                        NameOf(QualityController::BaseTier));
        for (const QualityLevel tier : QualityController::AllowedAlternatives())
            text += fmt::format(" {}", NameOf(tier));
        return text;
    });
    show("Rating", &QualityController::ExplainRating);
}
}  // namespace

void QualityController::OnCreated() {
    World::KeepForever(Object());
    LogEnabled = enableLogs;
    ShowInConsole();
    Listen(TierChanged, &QualityController::ApplyRenderPreset);
    // InitializeTier sends TierChanged without this listener when it runs before the component is
    // there, so the tier is applied once by hand.
    ApplyRenderPreset(CurrentTier);
    gameSettings->SetQualityLevel(CurrentTier);
}

const QualityController::RenderTierPreset* QualityController::TryGetPreset(QualityLevel tier) const {
    // The pointer leads into renderPresets and holds only while that isn't changed; of two presets
    // for a tier, the first counts.
    const auto preset = std::ranges::find(renderPresets, tier, &RenderTierPreset::tier);
    return preset == renderPresets.end() ? nullptr : &*preset;
}

void QualityController::ApplyRenderPreset(QualityLevel tier) {
    if (!applyRenderPresetAtStartup) return;
    const RenderTierPreset* preset = TryGetPreset(tier);
    if (!preset) return QWarn("[QC] There is no render preset for {}", NameOf(tier));
    // The reference is to the live settings, so the limits below change those and leave the preset
    // as it was.
    RenderQuality& quality = RenderQuality::Current() = preset->quality;
    quality.renderScale = std::clamp(quality.renderScale, 0.5f, 1.0f);
    quality.shadowDistance = std::clamp(quality.shadowDistance, 0.0f, 150.0f);
    QLog("[QC] {} → Render scale:{:.2f} | Shadows:{:.0f} m | Details:{:.0f} m", NameOf(tier),
         quality.renderScale, quality.shadowDistance, quality.detailDistance);
}
