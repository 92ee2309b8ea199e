/*
 * Binds fixed answers for the three tuning and customization interfaces of a garage in which no
 * step of tuning is ever on offer.
 */
#include "core/standins/GarageStandIns.h"

#include "core/interfaces/ITuningCostHolderProvider.h"
#include "platform/injection/Installer.h"

namespace {

// The cost of 0 comes with nothing being available, so it is no sign of a free step.
struct TuningCosts : Interfaces::ITuningCostHolderProvider {
    double GetCost(int, int) const override { return 0; }
    bool IsAnyTuningAvailable(int) const override { return false; }
    bool IsFirstTuningAvailable(int) const override { return false; }
};

}  // namespace

INSTALLER(GarageStandIns) {
    container.Bind<Interfaces::ICarTuningHolderProvider>().New<StandIns::Tunings>().StandIn();
    container.Bind<Interfaces::ICarCustomizationHolder>().New<StandIns::Customizations>().StandIn();
    container.Bind<Interfaces::ITuningCostHolderProvider>().New<TuningCosts>().StandIn();
}
