/*
 * Offers two input fields for the hall camera's speed and damping, filled at first with the
 * defaults. A tap on Apply only marks the wish; the next OnFrame clears the mark and sends both
 * values out as events, which TopDownCameraFollow hears.
 */
#include <DeveloperBuild.h>
#include <imgui.h>

#include <utility>

#include "core/hub/DebugAction.h"
#include "core/hub/events/Hall.h"
#include "platform/data/Registry.h"
#include "platform/ui/GuiPanel.h"

namespace Hub = Managers::EventManager;

/// Lets developers try how quickly the hall's camera follows the driver. The debug console opens it.
class ArcadeCameraSettingsPanel final : public GuiPanel {
public:
    float defaultMoveSpeed = 5, defaultDamping = 5;
    FIELDS(defaultMoveSpeed, defaultDamping)

private:
    void OnCreated() override {
        _moveSpeed = defaultMoveSpeed;
        _damping = defaultDamping;
        if (DEVELOPER_BUILD)
            Listen(DebugAction("Hall Camera", "GARAGE"),
                   [this] { Object().SetActive(!Object().IsActiveSelf()); });
        // The panel starts hidden, and in a developer build the debug action turns it on and off.
        Object().SetActive(false);
    }
    void OnFrame() override {
        if (std::exchange(_isApplying, false)) ApplySettings();
    }
    void OnGui() override {
        ImGui::InputFloat("Move speed", &_moveSpeed, 0, 0, "%g");
        ImGui::InputFloat("Damping", &_damping, 0, 0, "%g");
        if (ImGui::Button("Apply", {-1, 0})) _isApplying = true;
    }
    void ApplySettings() const {
        // TopDownCameraFollow ignores values of zero or less, so such input leaves its setting as
        // it was.
        Hub::SetCameraMoveSpeed(_moveSpeed);
        Hub::SetCameraDamping(_damping);
    }

    float _moveSpeed = 0, _damping = 0;
    bool _isApplying = false;
};
REGISTER(ArcadeCameraSettingsPanel)
