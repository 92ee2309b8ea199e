#include "core/parameters/GenericParameter.h"
#include "driving/ICarContext.h"
#include "platform/data/Registry.h"
#include "platform/drawing/CameraView.h"
#include "platform/drawing/ParticleSystem.h"
#include "platform/math/Normalize.h"

/// Lets the edges of the picture streak, and the wind, when the player's car is fast. It stands beside the
/// camera.
class SpeedRush : public Component {
public:
    float from = 90, to = 220;  // km/h
    std::vector<Ref<ParticleSystem>> wind;
    float windRate = 120;  // of each, at the highest speed
    FIELDS(from, to, wind, windRate)

private:
    void OnEnabled() override { Listen(speed->OnValueChanged, &SpeedRush::OnSpeed); }
    void OnSpeed(float kmh) {
        auto& view = Need<CameraView>();
        view.rush = Normalize(kmh, from, to, 0, 1);
        view.car = carContext->Car;
        for (const Ref<ParticleSystem> side : wind) side->rate = windRate * view.rush;
    }

    Inject<Mechanic::Car::ICarContext> carContext{this, "Player"};
    Inject<GenericParameter<float>> speed{this, "Speed"};
};

REGISTER(SpeedRush)
