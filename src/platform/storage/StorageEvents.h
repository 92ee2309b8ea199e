#pragma once
#include "platform/events/Event.h"

namespace Preferences {
/// The disk has refused what the player achieved; again with each flush that fails. The usual reason is a
/// full phone.
inline Event<> OnRefused;
}  // namespace Preferences
