#pragma once
#include "platform/events/Event.h"

namespace Preferences {
/// What the player achieved isn't kept; again with each flush that fails. The usual reason is a full phone.
inline Event<> OnRefused;
}  // namespace Preferences
