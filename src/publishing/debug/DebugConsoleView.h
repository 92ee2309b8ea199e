#pragma once
#include "platform/objects/Component.h"
#include "platform/ui/Button.h"
#include "platform/ui/Label.h"

class DebugConsole;

/// The debug console on the screen: a button for each method, a line for each value. The hub opens it; in
/// developer builds F1 does, too.
class DebugConsoleView : public Component {
public:
    Ref<SceneObject> root;
    Ref<Button> closeButton;
    Ref<SceneObject> list;
    Ref<Label> title;  // of a category; the entries are copies of these three
    Ref<Button> method;
    Ref<Label> info;
    FIELDS(root, closeButton, list, title, method, info)

private:
    void OnCreated() override;
    void OnFrame() override;
    void Open();
    void Close();

    Inject<DebugConsole> console{this};
};
