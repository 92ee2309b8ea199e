/*
 * Brings the light of the present environment into the SkyView on the same object. Events go
 * through Apply, which sets the wanted light at once. From the start on, PassTime also runs
 * without end: it waits, asks for other weather, and blends from the light of that moment to the
 * new one with Between.
 */
#include <glm/common.hpp>
#include <glm/geometric.hpp>

#include "core/data/looks/EnvironmentSettingsSO.h"
#include "core/hub/RaceEventManager.h"
#include "core/hub/events/Dungeon.h"
#include "core/hub/events/GameFlow.h"
#include "core/hub/events/Garages.h"
#include "core/hub/events/OpenScreens.h"
#include "core/hub/events/Worlds.h"
#include "core/interfaces/IGameSettingsProvider.h"
#include "core/vocabulary/Screens.h"
#include "platform/data/Registry.h"
#include "platform/drawing/SkyView.h"
#include "platform/motion/Tween.h"
#include "platform/tasks/Waits.h"

namespace Hub = Managers::EventManager;

namespace {
Environment Between(const Environment& from, const Environment& to, float share) {
    using Sky = Environment;
    // Whatever isn't mixed below, such as the shadows, takes its new value from the first step on.
    Environment mixed = to;
    // Both directions are brought to length one, so that a longer vector doesn't weigh more in the
    // mix.
    mixed.sunDirection = glm::mix(glm::normalize(from.sunDirection), glm::normalize(to.sunDirection), share);
    for (const auto colour :
         {&Sky::sunColour, &Sky::skyTop, &Sky::horizon, &Sky::ground, &Sky::clouds, &Sky::fogColour})
        mixed.*colour = Colour::Lerp(from.*colour, to.*colour, share);
    for (const auto number :
         {&Sky::sunStrength, &Sky::ambientStrength, &Sky::fogStart, &Sky::fogDensity, &Sky::exposure})
        mixed.*number = glm::mix(from.*number, to.*number, share);
    return mixed;
}
}  // namespace

/// Gives the scene the light of the present environment. On the usual road it changes every few minutes. It
/// stands beside the sky.
class EnvironmentLightningApplier : public Component {
public:
    float secondsToStay = 200, secondsToChange = 20;
    FIELDS(secondsToStay, secondsToChange)

private:
    void OnEnabled() override {
        Listen(Hub::EnvironmentInitialized, &EnvironmentLightningApplier::Apply);
        Listen(Hub::StartGame, &EnvironmentLightningApplier::Apply);
        Listen(RaceMechanics::Scripts::Managers::EventManager::RacePreStarted,
               &EnvironmentLightningApplier::Apply);
    }
    void OnStarted() override { PassTime().Forget(); }

    void Apply() {
        // A blend still under way would otherwise write over the new light in its next step.
        change.Kill();
        Present() = Wanted();
    }
    Environment& Present() { return Need<SkyView>().environment; }
    Environment Wanted() {
        const auto* light = environmentSettings->GetLightningSettings();
        // Without settings the light stays as it is.
        if (!light) return Present();
        Environment wanted = light->environment;
        // Here the sun keeps its place while the rest of the light changes.
        if (gameSettings->RaceMechanicsWithoutStamina()) wanted.sunDirection = Present().sunDirection;
        if (gameSettings->GetQualityLevel() <= Utilities::QualityLevel::LowMid) wanted.shadows = false;
        return wanted;
    }

    Task<> PassTime() {
        for (;;) {
            // The blend isn't awaited below, so its time counts toward the next stay: with 200 and
            // 20 seconds, the light rests for at least 180 between two changes.
            co_await Seconds(secondsToStay);
            co_await Until([] {
                return Hub::RecentMainScreen == ScreenType::Idle && !Hub::IsGarageOpened &&
                       !Hub::DungeonModeActive;
            });
            // If the weather didn't change, a whole stay passes before the next try.
            if (!environmentSettings->ChangeWeather()) continue;
            // Listeners such as the car's lights switch now, while the sky takes secondsToChange
            // to follow.
            Hub::WeatherChanged();
            // Both ends are copied when the blend starts. Reading Present() anew at each step
            // would mix from a light that is already mixed.
            change = Tween::Value(
                this,
                [this, from = Present(), to = Wanted()](float share) {
                    Present() = Between(from, to, share);
                },
                0, 1, secondsToChange);
        }
    }

    Inject<Scriptables::EnvironmentSettingsSO> environmentSettings{this};
    Inject<Interfaces::IGameSettingsProvider> gameSettings{this};
    Tween change;
};

REGISTER(EnvironmentLightningApplier)
