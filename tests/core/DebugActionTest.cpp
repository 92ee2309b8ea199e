/*
 * Checks which keys start a debug action, by sending key changes, running a frame and the hotkeys,
 * and counting the calls.
 */
#include "core/hub/DebugAction.h"

#include <gtest/gtest.h>

#include "platform/app/Frame.h"

namespace {

int runs = 0;
void Count() { runs++; }

/// How often an action runs when these keys go down together.
int Press(std::initializer_list<Key> keys) {
    runs = 0;
    // The second round lets the keys go, so none is still down in the next call.
    for (const bool isDown : {true, false}) {
        for (const Key key : keys) Input::KeyChanged(key, isDown);
        Frame::Run(0.02);
        RunDebugHotkeys();
    }
    return runs;
}

}  // namespace

TEST(DebugAction, KeysNeedTheirModifiers) {
    DebugAction("Plain", "TEST", Key('k')).Add(Count);
    EXPECT_EQ(Press({Key('k')}), 1);
    EXPECT_EQ(Press({Key('k'), Key::Shift}), 0);
    EXPECT_EQ(Press({Key('j')}), 0);
    DebugAction("Shifted", "TEST", Key::F2, HotkeyModifier::Shift).Add(Count);
    EXPECT_EQ(Press({Key::F2}), 0);
    EXPECT_EQ(Press({Key::F2, Key::Shift}), 1);
    // An extra Alt does not matter here, while an extra Shift above kept the plain action from
    // running.
    EXPECT_EQ(Press({Key::F2, Key::Shift, Key::Alt}), 1);
    EXPECT_EQ(&DebugAction("Plain", "TEST"), &DebugAction("Plain", "TEST"));
    EXPECT_NE(&DebugAction("Plain", "TEST"), &DebugAction("Plain", "OTHER"));
}
