#include "races/rival/flow/RaceManager.h"

#include "platform/data/Registry.h"

namespace RaceMechanics::Scripts {

REGISTER(RaceManager)

void RaceManager::OnEnabled() {}
void RaceManager::OnFrame() {}

}  // namespace RaceMechanics::Scripts
