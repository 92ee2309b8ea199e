/*
 * Shows or hides a panel whenever the current panel type changes. Each enabled panel hears the
 * same event and compares the type with its own, so the one that opens needn't know the others.
 */
#include "core/screens/MiniPanel.h"

#include "core/hub/events/OpenScreens.h"
#include "core/screens/IInitializable.h"
#include "core/vocabulary/Screens.h"
#include "platform/data/Registry.h"
#include "platform/ui/CanvasGroup.h"

namespace UI::Screens {

REGISTER(MiniPanel)

void MiniPanel::OnEnabled() { Listen(Managers::EventManager::OnPanelChanged, &MiniPanel::OnPanelChanged); }

void MiniPanel::OnPanelChanged(PanelType type) {
    if (type == panelType) {
        Show();
    } else {
        Hide();
    }
}

void MiniPanel::Show() {
    ChangeCanvasState(true);
    if (auto* controller = GetComponent<Interfaces::IInitializable>()) controller->Initialize();
}

void MiniPanel::ChangeCanvasState(bool status) {
    // An object without a canvas group gets one on first use.
    auto& group = Object().GetOrAddComponent<CanvasGroup>();
    group.Show(status);
}

}  // namespace UI::Screens
