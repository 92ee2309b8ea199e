#pragma once
#include "platform/events/Event.h"
#include "platform/tasks/Task.h"

namespace Interfaces {
class ICurrentLevelProvider;
}
namespace Scriptables {
class GameLoopSettingsSO;
}

/// The way from the road into the garage and back.
namespace GarageDoor {

/// The player's first visit begins behind a cover; later ones need none.
Task<> CoverFirstVisit(Scriptables::GameLoopSettingsSO& settings, CancelToken token);
void Enter(Interfaces::ICurrentLevelProvider& currentLevel);
/// A customer waits there, and no garage screen covers him.
Task<> EnterForOrder(const Event<>* opened);
/// Ends behind a cover, with the car out of the garage: the way into another one.
Task<> LeaveCovered(CancelToken token);
void BackToTheRoad();

}  // namespace GarageDoor
