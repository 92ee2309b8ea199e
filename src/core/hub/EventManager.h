#pragma once
#include "platform/events/Event.h"

namespace Enums {
enum class CarType;
enum class CustomizationType;
enum class LevelMode;
}  // namespace Enums

namespace Managers {

/// Where the parts of the game meet: events that anyone may raise, questions that one part answers, and
/// values that all may read.
class EventManager {
public:
    inline static Event<> GarageButtonNotificationChanged;

    /// Remembers for good that a garage tab has shown the player that it holds something new.
    static void NotifyTab(Enums::CustomizationType tab, int levelId, Enums::CarType car,
                          Enums::LevelMode mode, int customerGarageId);
    static bool IsTabNotifiedOnce(Enums::CustomizationType tab, int levelId, Enums::CarType car,
                                  Enums::LevelMode mode, int customerGarageId);
    /// Remembers for good that the garage button has shown the player that there is something new.
    static void NotifyGarageButton(int levelId, Enums::LevelMode mode);
};

}  // namespace Managers
