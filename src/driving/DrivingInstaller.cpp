/*
 * Binds the plain objects and settings assets that driving components get by injection, some of
 * them by type alone and the cars' own by type and name.
 */
#include "driving/ICarContext.h"
#include "driving/input/AutopilotTierConfig.h"
#include "driving/input/AutopilotUpgradeData.h"
#include "driving/path/PathSettings.h"
#include "driving/traffic/CarTrafficView.h"
#include "driving/traffic/TrafficSettings.h"
#include "platform/assets/BindAsset.h"
#include "platform/injection/Installer.h"
#include "platform/random/Random.h"

/// What the driving model has beside its components.
INSTALLER(DrivingInstaller) {
    using namespace Mechanic;
    // The names have to match those that ICarParameterProvider asks for, or a car's set finds no
    // context.
    for (const char* car : {"Player", "Rival"}) container.Bind<Car::ICarContext>(car).New<Car::ICarContext>();
    container.Bind<Car::ICameraContext>().New<Car::ICameraContext>();
    // Both are asked for as ICarTrafficView, so the name alone decides that the player's car gets
    // the special class.
    container.Bind<Traffic::ICarTrafficView>("Player").New<Traffic::PlayerCarTrafficView>();
    container.Bind<Traffic::ICarTrafficView>("Rival").New<Traffic::CarTrafficView>();
    container.Bind<Interfaces::ITrafficSettingsProvider>().New<Traffic::TrafficSettings>();
    container.Bind<Interfaces::IPathSettingsProvider>().New<Path::PathSettings>();

    BindAsset<Autopilot::AutopilotTierConfig>(container, "GameSettings/AutopilotTierConfig");
    BindAsset<Autopilot::AutopilotUpgradeData>(container, "GameSettings/AutopilotUpgradeData");
}
