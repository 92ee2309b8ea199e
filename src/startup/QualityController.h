#pragma once
#include <string>
#include <vector>

#include "core/vocabulary/Presentation.h"
#include "platform/drawing/RenderQuality.h"
#include "platform/events/Event.h"
#include "platform/memory/PerGame.h"
#include "platform/objects/Component.h"

namespace Interfaces {
class IGameSettingsProvider;
}

/// Decides how demanding the game may be on this device. It rates the hardware, once for each version of the
/// game, and the player may choose among the three tiers around the result. The component, in the first
/// scene, passes the tier on to the renderer and the game's settings.
class QualityController : public Component {
public:
    using QualityLevel = Utilities::QualityLevel;

    struct RenderTierPreset {
        QualityLevel tier{};
        RenderQuality quality;
        FIELDS(tier, quality)
    };
    bool enableLogs = true;
    bool applyRenderPresetAtStartup = true;
    // Scale, widest picture, metres with shadows, whether these are soft, metres with details, smoke, fog,
    // and the shadows' resolution: where they reach far, the nearest would fray without more of it.
    std::vector<RenderTierPreset> renderPresets = {
        {QualityLevel::Low, {0.75f, 540, 20, false, 25, 0.5f}},
        {QualityLevel::LowMid, {0.85f, 675, 35, false, 35, 0.7f}},
        {QualityLevel::Medium, {0.95f, 810, 55, false, 50, 1}},
        {QualityLevel::MidHigh, {1, 945, 75, true, 70, 1, true, 2048}},
        {QualityLevel::High, {1, 1080, 100, true, 100, 1, true, 2048}},
    };
    FIELDS(enableLogs, applyRenderPresetAtStartup, renderPresets)

    // The tiers stand before there is any scene.

    inline static QualityLevel BaseTier = QualityLevel::Medium;     // what the device can do
    inline static QualityLevel CurrentTier = QualityLevel::Medium;  // the player's choice, or else the base
    /// There is another base, and with it other tiers to choose from.
    PER_GAME inline static Event<QualityLevel, const std::vector<QualityLevel>&> TierWindowReady;  // spare
    PER_GAME inline static Event<QualityLevel> TierChanged;
    PER_GAME inline static bool LogEnabled = true;  // whether the log tells of all this

    /// At the start of the program.
    static void InitializeTier();
    /// For tools: as if the device could do that. iPhones may all choose from the upper three.
    static void SetBaseTierManually(QualityLevel baseTier, bool keepUserOverrideIfValid, bool forIOS);
    /// From 0 to 100.
    static float RateDevice();
    /// What the rating consists of.
    static std::string ExplainRating();
    static QualityLevel TierOf(float rating);

    /// The three that the player may choose from, the lowest first.
    static std::vector<QualityLevel> AllowedTiers();
    /// Without the base.
    static std::vector<QualityLevel> AllowedAlternatives();
    static bool IsAllowed(QualityLevel tier);
    static QualityLevel ClampToAllowed(QualityLevel desired);
    /// "low", "mid" or "high", as the settings screen calls the three.
    static std::string GetAllowedBandFor(QualityLevel tier);
    static std::string GetCurrentAllowedBand() { return GetAllowedBandFor(CurrentTier); }
    static void SetUserTierOverride(QualityLevel desired, bool persist);
    static void ClearUserTierOverride();  // spare

    /// None when content has none for it.
    const RenderTierPreset* TryGetPreset(QualityLevel tier) const;

private:
    void OnCreated() override;
    void ApplyRenderPreset(QualityLevel tier);
    static void SetBaseTier(QualityLevel baseTier, bool keepUserOverrideIfValid, bool forIOS);

    Inject<Interfaces::IGameSettingsProvider> gameSettings{this};
    inline static QualityLevel _lowestAllowed = QualityLevel::LowMid;
};
