/*
 * Gives the co-pilot panels their shared opening and closing, animated by two tweens, and formats
 * their times. The open state changes at once, while the content stays active until the closing
 * animation has ended.
 */
#include "inventory/copilot/CoPilotPanel.h"

#include <fmt/format.h>

#include "core/screens/CanvasUtilities.h"
#include "platform/math/Rounding.h"

namespace InventorySystem {

void CoPilotPanel::OnEnabled() {
    Listen(closeButton->onClick, [this] { CloseButtonAction(); });
    content->SetActive(false);
}

void CoPilotPanel::OnDisabled() {
    _fadeTween.Kill();
    _scaleTween.Kill();
    // Reset so that the next SetOpen(true) isn't taken for a repetition and ignored.
    _isPanelOpen = false;
}

void CoPilotPanel::SetOpen(bool isOpen) {
    if (std::exchange(_isPanelOpen, isOpen) == isOpen) return;
    // Needed for closing too: the content may be hidden behind the detailed view.
    content->SetActive(true);
    Utilities::CanvasUtilities::SetPanelVisibility(*panel, isOpen, _fadeTween, _scaleTween, 0.1f, 0.8f)
        .OnComplete(this, [this] {
            if (!_isPanelOpen) content->SetActive(false);  // an open one may be hidden again by now
        });
}

std::string ToMinutes(TimeSpan time) {
    // Rounded before the minutes are split off, so 59.6 seconds become "1m 00s" and not "60s".
    const int seconds = RoundToInt(time.TotalSeconds());
    return seconds < 60 ? fmt::format("{}s", seconds) : fmt::format("{}m {:02}s", seconds / 60, seconds % 60);
}

}  // namespace InventorySystem
