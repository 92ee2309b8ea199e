#pragma once
#include <DeveloperBuild.h>

#include "platform/objects/Component.h"
#include "platform/ui/Button.h"

class DebugConsole;

/// Opens and closes the debug console: a button that shows once the hub has told that it is unlocked, and in
/// developer builds F1, too.
class DebugConsoleView : public Component {
public:
    Ref<SceneObject> window;
    Ref<Button> trigger;
    FIELDS(window, trigger)

private:
    void OnCreated() override;
#if DEVELOPER_BUILD
    void OnFrame() override;
#endif
    void Toggle();

    Inject<DebugConsole> console{this};
};
