#pragma once
#include <map>
#include <string>
#include <vector>

#include "core/parameters/GenericParameter.h"
#include "core/vocabulary/Offers.h"
#include "platform/objects/Component.h"
#include "platform/tasks/Task.h"
#include "platform/time/TimeSpan.h"

class Random;
class RewardedOfferDatabaseSO;
struct OfferData;
inline namespace Enums {
enum class ScreenType;
}  // namespace Enums
namespace Interfaces {
class IFeatureDataProvider;
}

/// Brings offers to the idle screen and takes them away again, and runs the effects of those that the player
/// took. It only tells the hub; panels show what it says.
class OfferManager final : public Component {
private:
    struct Slot {
        const OfferData* offer;
        int remaining;  // seconds
        CancelSource countdown;
    };

    void OnCreated() override { Run().Forget(); }
    void OnEnabled() override;

    Task<> Run();
    bool HasTurn() const;
    void Present(int count);
    Task<> PresentNext();
    Task<> CountDown(OfferType type, CancelToken token);
    void Expire(OfferType type);
    void RemoveSlot(OfferType type);
    void OnEffectActivated(OfferType type);
    void ClaimOffer(const OfferData* offer);
    void RestoreCounters();
    void StartCounter(const OfferData& offer);
    Task<> RunCounter(OfferType type, CancelToken token);
    void OnScreenChanged(ScreenType screen);

    Slot* FindSlot(OfferType type);
    bool IsOfferActive(OfferType type) { return FindSlot(type); }
    TimeSpan GetRemainingCounterTime(OfferType type);
    int GetRemainingOfferTime(OfferType type);
    int GetOfferDuration(OfferType type);
    bool OffersPaused() { return isPaused; }
    void Pause() { isPaused = true; }
    void Resume() { isPaused = false; }

    Inject<RewardedOfferDatabaseSO> database{this};
    Inject<Interfaces::IFeatureDataProvider> featureData{this};
    Inject<Random> random{this};
    Inject<GenericParameter<int>> reachedMaxLevelID{this, "ReachedMaxLevelID"};

    std::vector<Slot> slots;                     // in the order in which they came
    std::map<OfferType, CancelSource> counters;  // of the effects that run
    bool isPaused = false;                       // while the player reads an offer
    bool isInitialized = false;
};
