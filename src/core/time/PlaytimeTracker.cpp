/*
 * Wakes every 15 real seconds and books the playtime since the last round. The session's figure is
 * replaced and the others grow by the difference, with the active scene deciding which of them do.
 * What is played after the last round isn't booked.
 */
#include "core/hub/PipwhistleAPI.h"
#include "core/parameters/GenericParameter.h"
#include "core/vocabulary/Screens.h"
#include "platform/data/Registry.h"
#include "platform/objects/World.h"
#include "platform/tasks/Waits.h"

/// Counts for analytics how many seconds the player plays, and where.
class PlaytimeTracker : public Component {
    void OnCreated() override {
        World::KeepForever(Object());
        Count().Forget();
    }
    Task<> Count();

    Inject<GenericParameter<float>> sessionPlaytime{this, "sessionPlaytime"};
    Inject<GenericParameter<float>> totalPlaytime{this, "totalPlaytime"};
    Inject<GenericParameter<float>> garagePlaytime{this, "garagePlaytime"};
    Inject<GenericParameter<float>> driftPlaytime{this, "driftPlaytime"};
};

Task<> PlaytimeTracker::Count() {
    for (float last = 0;;) {
        co_await RealSeconds(15);
        const auto played = static_cast<float>(PipwhistleAPI::SessionPlaytime());
        // `last` starts at 0, so the first round takes in everything since the session began.
        // Adding `played` itself would count old time again: 15 and then 30 would make 45 after 30
        // seconds.
        const float more = played - std::exchange(last, played);
        sessionPlaytime->SetValue(played);
        totalPlaytime->Add(more);
        // The scene at the end of the round gets the whole of it: after 8 seconds in the garage
        // and 7 in Main, all 15 count as drift. Other scenes add to the total only.
        const auto scene = static_cast<SceneType>(World::ActiveScene().index);
        if (scene == SceneType::Garage || scene == SceneType::EventGarage || scene == SceneType::Hall)
            garagePlaytime->Add(more);
        if (scene == SceneType::Main) driftPlaytime->Add(more);
    }
}

REGISTER(PlaytimeTracker)
