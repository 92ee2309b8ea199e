#pragma once
#include <glm/gtc/quaternion.hpp>
#include <glm/vec3.hpp>
#include <string>
#include <vector>

#include "core/parameters/GenericParameter.h"
#include "core/util/Singleton.h"
#include "platform/tasks/Task.h"

inline namespace Enums {
enum class RaceMode;
}
class Random;
namespace Interfaces {
class IGameSettingsProvider;
}

namespace RaceMechanics::Scripts::Traffic {

class TrafficCar;

/// How race traffic stands: its templates look along -x.
inline const glm::quat alongTheRoad = glm::angleAxis(glm::radians(90.0f), glm::vec3(0, 1, 0));

/// Where a car of the traffic begins, and out of which pool it comes.
struct TrafficPlace {
    glm::vec3 position{0};
    std::string poolKey;
    FIELDS(position, poolKey)
};

/// A convoy of traffic that never ends: who falls behind the player is put ahead of him.
class TrafficManager : public Extensions::Singleton<TrafficManager> {
public:
    Ref<SceneObject> playerCar;
    Ref<SceneObject> moneyRaceTraffic, moneyRaceTrafficOnboarding, rivalRaceTraffic;  // their parents
    std::vector<TrafficPlace> moneyRaceTrafficCarKeys, moneyRaceTrafficOnboardingCarKeys,
        rivalRaceTrafficCarKeys;
    std::vector<float> laneXPositions{-3.5f, -1.2f, 1.2f, 3.5f};
    float recycleOffset = 50;  // metres behind the player
    float startRange = 0;      // metres ahead of their places where they begin at most, drawn once a race
    FIELDS(playerCar, moneyRaceTraffic, moneyRaceTrafficOnboarding, rivalRaceTraffic, moneyRaceTrafficCarKeys,
           moneyRaceTrafficOnboardingCarKeys, rivalRaceTrafficCarKeys, laneXPositions, recycleOffset,
           startRange)

    void Initialize();
    /// Back to its place in the convoy.
    void RecycleCar(TrafficCar& car);

private:
    struct Set {
        const std::vector<TrafficPlace>* cars = nullptr;
        SceneObject* parent = nullptr;
    };

    void OnEnabled() override;
    void OnDisabled() override { _tokenSource.Cancel(); }
    void OnFrame() override;
    /// The race begins whatever comes of it.
    Task<> CreateTraffic(CancelToken token);
    Task<> TakeCars(CancelToken token);
    Set SelectDictAndParent() const;
    void SetSpacings();
    int NearestLane(float x) const;

    Inject<GenericParameter<::RaceMode>> raceMode{this, "RaceMode"};
    Inject<GenericParameter<int>> currentLevelID{this, "CurrentLevelID"};
    Inject<GenericParameter<float>> targetSpeed{this, "TargetSpeed"};
    Inject<::Interfaces::IGameSettingsProvider> gameSettings{this};
    Inject<Random> random{this};

    std::vector<Ref<TrafficCar>> _cars;
    Ref<TrafficCar> _referenceCar;  // by which the others find their places
    CancelSource _tokenSource;
};

}  // namespace RaceMechanics::Scripts::Traffic
