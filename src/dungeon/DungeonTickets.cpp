/*
 * Decides how a dungeon level can be paid for and gets the key. Keys come before tickets, and a
 * ticket becomes a key through a watched ad.
 */
#include "dungeon/DungeonTickets.h"

#include <algorithm>

#include "core/hub/events/Currencies.h"
#include "core/interfaces/IAdManager.h"
#include "core/save/SaveSystem.h"
#include "platform/injection/Installer.h"
#include "platform/objects/Component.h"

namespace Hub = Managers::EventManager;

INSTALLER(DungeonTicketsInstaller) { container.Bind<DungeonTickets>().New<DungeonTickets>(); }

DungeonJoinType DungeonTickets::JoinType() const {
    if (Hub::GetTotalDungeonKeyAmount() > 0) return DungeonJoinType::Key;
    return Left() < 1 ? DungeonJoinType::Locked : DungeonJoinType::RW;
}

void DungeonTickets::GetKey(const Component& menu, std::function<void()> onKey) const {
    const DungeonJoinType join = JoinType();
    if (join == DungeonJoinType::Key) return onKey();
    if (join == DungeonJoinType::Locked) return;
    adName->SetValue("rwFreeTicket");
    // An ad that was not watched to its end costs no ticket.
    adManager->ShowReward([this, menu = Ref(&menu), onKey = std::move(onKey)](bool isWatched) {
        if (!isWatched) return;
        dailyDungeonRWCount->SetValue(std::max(0, Left() - 1));
        Hub::AddDungeonKey(1);
        // The menu may have closed during the ad. The key stays then, and JoinType finds it the
        // next time.
        if (menu && menu->IsRunning()) onKey();
        // Comes after the callback, so parameters changed in it are saved as well.
        Managers::SaveSystem::SaveCommonParameterAssets();
    });
}
