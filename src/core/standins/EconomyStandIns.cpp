/*
 * Binds an autopilot upgrade manager whose income bonus is 0, so income stays without extra.
 */
#include "core/interfaces/IAutopilotUpgradeManager.h"
#include "platform/injection/Installer.h"

namespace {

struct Beginner : IAutopilotUpgradeManager {
    float GetCurrentIncomeBonus() const override { return 0; }
};

}  // namespace

INSTALLER(EconomyStandIns) { container.Bind<IAutopilotUpgradeManager>().New<Beginner>().StandIn(); }
