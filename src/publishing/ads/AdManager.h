#pragma once
#include <memory>

#include "core/interfaces/IAdManager.h"
#include "core/parameters/GenericParameter.h"
#include "platform/injection/Container.h"
#include "platform/tasks/Task.h"

namespace Events::Interface {
class ICurrentEventProvider;
}
namespace Interfaces {
class IGameSettingsProvider;
}
struct AdInfo;
inline namespace Enums {
enum class RaceMode;
}

namespace Managers {

/// Decides when an ad may interrupt the game, and keeps count of all of them.
class AdManager : public IAdManager, public Injectable, public IInitializable {
public:
    void Initialize() override;
    void ShowReward(std::function<void(bool isWatched)> onEnd, AdReward reward,
                    const std::string& offer) override;
    void ShowInterstitial(std::function<void()> goOn) override;
    bool IsInterstitialReady() const override;

private:
    struct Request;
    std::shared_ptr<Request> Begin(std::function<void(bool)> onEnd, const Event<>& onClosed,
                                   const char* whenMissing, AdReward reward, const std::string& offer = "");
    static Task<> GiveUpOnSilence(std::shared_ptr<Request> request);
    static Task<> CloseSoon(std::shared_ptr<Request> request);
    Task<> Reward(std::shared_ptr<Request> request);
    /// Notes for analytics where in the game the player is.
    void CheckAdPlace();
    void TellAbout(const Request& request);
    bool IsBusy() const;
    /// Into whose purse money goes now: in the dungeon, in races against rivals and in a weekend's country it
    /// isn't the player's own.
    enum class Purse { Own, Weekend, Dungeon, RivalRace };
    Purse PurseNow() const;
    bool CanPay(const Request& request) const;
    bool IsAdIntervalPassed() const;
    void CountInterstitial();
    void CountReward();
    void NoteRevenue(const AdInfo& ad);

    Inject<Interfaces::IGameSettingsProvider> gameSettings{this};
    Inject<::Events::Interface::ICurrentEventProvider> currentEvent{this};

    Inject<GenericParameter<RaceMode>> raceMode{this, "RaceMode"};
    Inject<GenericParameter<int>> sessionInterstitialCount{this, "sessionInterstitialCount"};
    Inject<GenericParameter<int>> totalInterstitialCount{this, "totalInterstitialCount"};
    Inject<GenericParameter<int>> sessionRewardedCount{this, "sessionRewardedCount"};
    Inject<GenericParameter<int>> totalRewardedCount{this, "totalRewardedCount"};
    Inject<GenericParameter<double>> cumulativeAdRevenue{this, "cumulativeAdRevenue"};
    Inject<GenericParameter<double>> adRevenue{this, "adRevenue"};
    Inject<GenericParameter<std::string>> adNetwork{this, "adNetwork"};
    Inject<GenericParameter<std::string>> adName{this, "adName"};
    Inject<GenericParameter<std::string>> adPlace{this, "adPlace"};
    Inject<GenericParameter<std::string>> offerName{this, "offerName"};
    Inject<GenericParameter<std::string>> offerAction{this, "offerAction"};
    Inject<GenericParameter<float>> rwAdDuration{this, "rwAdDuration"};

    std::shared_ptr<Request> last;
    bool autoClaimRewards = false;  // developers get rewards without ads
};

}  // namespace Managers
