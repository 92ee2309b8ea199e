#pragma once
#include "platform/events/Event.h"
#include "platform/input/Input.h"

enum class HotkeyModifier { None = 0, Shift = 1, Ctrl = 2, Alt = 4 };

/// Something that developers do in the running game, from the debug console or with a key. Who does it
/// listens, and so it works while he is enabled:
///
///     Listen(DebugAction("Race Win", "RACE", Key('g'), HotkeyModifier::Shift), &RaceMode::Win);
///
/// Players' builds have the console, behind a password, but no keys: there, only what the console offers them
/// may listen.
Event<>& DebugAction(const char* name, const char* category, Key key = {}, HotkeyModifier modifiers = {});

/// Does what the keys that go down in this frame ask for. Who needs no modifier works only without any; who
/// needs some doesn't mind others.
void RunDebugHotkeys();
