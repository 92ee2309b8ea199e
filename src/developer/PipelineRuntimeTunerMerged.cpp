/*
 * Draws a panel of sliders over the running game and measures the frame rate beside them. OnGui
 * writes most settings straight into the current RenderQuality, but leaves closing and the tier to
 * the next OnFrame, so that neither happens in the middle of drawing.
 */
#include <imgui.h>

#include <algorithm>
#include <bit>
#include <optional>

#include "core/hub/DebugAction.h"
#include "platform/data/Registry.h"
#include "platform/drawing/RenderQuality.h"
#include "platform/time/Clock.h"
#include "platform/ui/Button.h"
#include "platform/ui/GuiPanel.h"
#include "startup/QualityController.h"

/// Lets developers change what the renderer takes on while they watch the frame rate. The debug console opens
/// it.
class PipelineRuntimeTunerMerged final : public GuiPanel {
public:
    Ref<Button> floatingButton;  // opens it again
    FIELDS(floatingButton)

private:
    void OnCreated() override {
        Listen(DebugAction("Graphic Tuner", ""), [this] {
            for (SceneObject* part : {&floatingButton->Object(), &Object()})
                part->SetActive(!part->IsActiveSelf());
        });
        Listen(floatingButton->onClick, [this] { Object().SetActive(true); });
        floatingButton->Object().SetActive(false);
        Object().SetActive(false);
    }

    void OnFrame() override {
        // Clearing the flag while reading it keeps the panel open when it is shown again.
        if (std::exchange(_isClosing, false)) return Object().SetActive(false);
        if (const auto tier = std::exchange(_tier, std::nullopt))
            QualityController::SetBaseTierManually(*tier, false, false);
        constexpr float interval = 1;  // seconds
        _frames++;
        _elapsed += Clock::UnscaledDelta();
        if (_elapsed < interval) return;
        // An average over at least a second: 57 frames in 1.02 s give 55.9.
        _rate = static_cast<float>(_frames) / _elapsed;
        _frames = 0;
        _elapsed = 0;
    }

    void OnGui() override {
        const ImVec4 colour = _rate < 30   ? ImVec4(1, 0, 0, 1)
                              : _rate < 50 ? ImVec4(1, 0.65f, 0, 1)
                                           : ImVec4(0, 1, 0, 1);
        ImGui::TextColored(colour, "%.1f FPS", _rate);
        ImGui::SameLine();
        if (ImGui::Button("Close", {-1, 0})) _isClosing = true;

        int tier = static_cast<int>(QualityController::CurrentTier);
        const std::string name(NameOf(QualityController::CurrentTier));
        // The tier's name serves as the format, so the slider shows it in place of the number.
        if (ImGui::SliderInt("Tier", &tier, 0, 4, name.c_str()))
            _tier = static_cast<Utilities::QualityLevel>(tier);
        RenderQuality& quality = RenderQuality::Current();
        ImGui::SliderFloat("Render scale", &quality.renderScale, 0.1f, 2);
        ImGui::SliderFloat("Shadow distance", &quality.shadowDistance, 0, 300, "%.0f m");
        // The slider moves over powers of two: 1024 has bit width 11 and gives 10, and 8 to 11
        // stand for 256 to 2048. Another size, such as 1500, is rounded down to 1024 as soon as
        // the panel draws.
        int power = std::bit_width(static_cast<unsigned>(quality.shadowResolution)) - 1;
        ImGui::SliderInt("Shadow resolution", &power, 8, 11, std::to_string(1 << power).c_str());
        quality.shadowResolution = 1 << power;
        ImGui::SliderInt("Shadow cascades", &quality.shadowCascades, 1, 4);
        // Three cascades aren't kept: from 2 the slider jumps to 4.
        if (quality.shadowCascades == 3) quality.shadowCascades = 4;
        ImGui::Checkbox("Fog", &quality.hasFog);
    }

    int _frames = 0;
    float _elapsed = 0, _rate = 0;
    bool _isClosing = false;
    std::optional<Utilities::QualityLevel> _tier;  // chosen in this frame
};
REGISTER(PipelineRuntimeTunerMerged)
