/*
 * Keeps the console's window behind a button that stays hidden until OpenDebugConsole is raised,
 * and checks the lock again at each opening.
 */
#include "publishing/debug/DebugConsoleView.h"

#include "core/hub/DebugAction.h"
#include "core/hub/events/DeveloperTools.h"
#include "platform/data/Registry.h"
#include "publishing/debug/DebugConsole.h"

REGISTER(DebugConsoleView)

void DebugConsoleView::OnCreated() {
    Listen(Managers::EventManager::OpenDebugConsole, [this] { trigger->Object().SetActive(true); });
    Listen(trigger->onClick, &DebugConsoleView::Toggle);
    trigger->Object().SetActive(false);
    window->SetActive(false);
}

// An open window closes in any case; a closed one opens only when the console is unlocked.
void DebugConsoleView::Toggle() { window->SetActive(!window->IsActiveSelf() && console->IsUnlocked()); }

#if DEVELOPER_BUILD
void DebugConsoleView::OnFrame() {
    if (Input::KeyDown(Key::F1) && !Input::KeyHeld(Key::Shift)) Toggle();
    RunDebugHotkeys();
}
#endif
