#pragma once
#include "platform/tasks/Waits.h"

/// Whether the player sees the road, with nothing above it.
bool IsOnRoad();
/// Whether he has nothing else to do there than to drive: no guide, no tuning, no dungeon.
bool IsRoadClear();

/// Who may have the next free moment.
enum class Visitor {
    Uninvited,  // the player has driven for a while, and has seen nothing but the road
    Owned,      // what is his already: the same, but screens that he opens himself don't put it off
    Expected    // the guide, and what can't wait
};
/// Gives the free moment away, if there is one.
bool TakeFreeMoment(Visitor visitor);

/// "May I show something now?", for all that shows without being asked. The player is on the road, which is
/// clear, his thumbs are up, and no camera is on its way. Whoever gets the moment shows at once what he has;
/// the next one waits until that is gone. Nothing comes while the autopilot drives and nobody is there.
///
///     co_await FreeMoment(token);
///     EventManager::ChangeScreen(ScreenType::ChestOfferPopup);
inline auto FreeMoment(CancelToken token = {}, Visitor visitor = Visitor::Uninvited) {
    return Until([visitor] { return TakeFreeMoment(visitor); }, std::move(token));
}
/// One in which something else holds, too.
template <class Predicate>
auto FreeMomentIf(Predicate predicate, CancelToken token = {}, Visitor visitor = Visitor::Uninvited) {
    return Until([=] { return predicate() && TakeFreeMoment(visitor); }, std::move(token));
}
