/*
 * Answers the hub's events about the driver's chests: it queues them, opens one or many, and
 * reports what came out. An opening draws items through ChestContainer, updates ChestQueue, saves,
 * changes the screen and then announces the result. Chests that open twice are remembered between
 * the two openings, in _doubled for a single chest and in _extraChests for many at once. The
 * screen asks for the second opening through further events.
 */
#include <DeveloperBuild.h>

#include <optional>

#include "core/data/events/WeekendEvent.h"
#include "core/hub/DebugAction.h"
#include "core/hub/InventoryEventManager.h"
#include "core/hub/PipwhistleAPI.h"
#include "core/hub/events/Cards.h"
#include "core/hub/events/Chests.h"
#include "core/hub/events/Dungeon.h"
#include "core/hub/events/Screens.h"
#include "core/interfaces/ICurrentEventProvider.h"
#include "core/parameters/GenericParameter.h"
#include "core/save/SaveSystem.h"
#include "core/vocabulary/Cards.h"
#include "core/vocabulary/Screens.h"
#include "inventory/chests/ChestContainer.h"
#include "inventory/chests/ChestQueue.h"
#include "platform/data/Registry.h"
#include "platform/input/Input.h"
#include "platform/objects/Component.h"
#include "platform/random/Random.h"
#include "platform/text/Letters.h"

namespace Hub = Managers::EventManager;
using InventoryHub = InventorySystem::InventoryEventManager;

namespace InventorySystem {

namespace {

/// What is sold as premium is worth as much as an epic chest.
int RankOf(ChestType type) { return static_cast<int>(type == ChestType::PREMIUM ? ChestType::EPIC : type); }

// Takes the front of the queue as it is read and compares nothing itself. An empty queue gives
// COMMON, so a caller has a type to show in that case too.
ChestType BestInQueue() {
    const std::vector<QueuedChest> chests = ChestQueue::Read();
    return chests.empty() ? ChestType::COMMON : chests.front().type;
}

}  // namespace

/// Keeps the driver's chests and opens them. What a chest holds is his in the frame in which it leaves the
/// queue; screens only show it. A chest that opens twice stays there until it has.
class ChestManager final : public Component {
    void OnEnabled() override;
    void ActivateChestQueue();
    void OpenChest(QueuedChest chest, bool isQueued);
    void OpenAllChests(bool extraChests);
    bool CheckDoubleChestChance();
    void SendAnalyticsEvent(const QueuedChest& chest);
    void ListenToDevelopers();

    Inject<ChestContainer> chestContainer{this};
    Inject<Events::Interface::ICurrentEventProvider> currentEvent{this};
    Inject<Random> random{this};
    // For analytics.
    Inject<GenericParameter<std::string>> chestDropPlace{this, "chestDropPlace"};
    Inject<GenericParameter<std::string>> chestTier{this, "chestTier"};
    Inject<GenericParameter<std::string>> chestType{this, "chestType"};
    Inject<GenericParameter<int>> drChCount{this, "drChCount"};

    std::vector<ChestType> _extraChests;  // those that open twice, of all that were opened at once
    std::optional<QueuedChest> _doubled;  // opened once, and still in the queue
};
REGISTER(ChestManager)

void ChestManager::OnEnabled() {
    if (DEVELOPER_BUILD) ListenToDevelopers();
    Listen(InventoryHub::AddChestToQueue, [](ChestType type, ChestDropType from, bool isScripted) {
        ChestQueue::Add({type, from, isScripted}, false);
    });
    Listen(InventoryHub::AddChestToQueueFirst, [](ChestType type, ChestDropType from, bool isScripted) {
        ChestQueue::Add({type, from, isScripted}, true);
    });
    Listen(InventoryHub::HasChestQueue, [] { return !ChestQueue::Read().empty(); });
    Listen(InventoryHub::GetQueuedChestCount, [] { return static_cast<int>(ChestQueue::Read().size()); });
    Listen(InventoryHub::GetHighestTierInQueue, &BestInQueue);
    Listen(InventoryHub::GetCurrentTierInQueue, &BestInQueue);
    // Strictly higher: PREMIUM and EPIC share a rank, so between these two the answer is false
    // both ways.
    Listen(InventoryHub::IsTierHigher, [](ChestType a, ChestType b) { return RankOf(a) > RankOf(b); });

    Listen(InventoryHub::ActivateChestQueue, &ChestManager::ActivateChestQueue);
    // Does nothing unless a single chest waits for its second opening. It passes true because that
    // chest is in the queue by then, even if it did not come from there.
    Listen(InventoryHub::OpenDoubledChest, [this] {
        if (_doubled) OpenChest(*_doubled, true);
    });
    Listen(InventoryHub::ActivateAllChestOpen, &ChestManager::OpenAllChests);
    Listen(InventoryHub::OpenChest, [this](ChestType type, ChestDropType from, bool isScripted) {
        OpenChest({type, from, isScripted}, false);
    });
    Listen(InventoryHub::HasExtraChest, [this] { return !_extraChests.empty(); });
    // The lambda returns a copy, so clearing the list afterwards leaves the returned one as it
    // was.
    Listen(InventoryHub::GetExtraChests, [this] { return _extraChests; });
    Listen(InventoryHub::ClearExtraChests, [this] { _extraChests.clear(); });

    Listen(InventoryHub::GetDropRateByTier, [this](ChestType type, ItemTierType tier) {
        return chestContainer->GetDropRateByTier(type, tier);
    });
    Listen(Hub::OpenDungeonChest, [this](const Scriptables::DungeonRewardData& reward) {
        return chestContainer->OpenDungeonChest(reward);
    });
}

void ChestManager::ActivateChestQueue() {
    const std::vector<QueuedChest> chests = ChestQueue::Read();
    if (!chests.empty()) OpenChest(chests.front(), true);
}

// The chest is taken by value on purpose: for a second opening the argument is *_doubled, which is
// reset below while the chest is still needed for the analytics and the announcement.
void ChestManager::OpenChest(QueuedChest chest, bool isQueued) {
    // The opening panel takes a filled list as the sign that many chests were opened at once, so
    // it must be empty after a single one.
    _extraChests.clear();
    bool isExtraItem = false;
    const ChestContainer::Items items = chestContainer->OpenChest(chest.type, chest.isScripted, isExtraItem);
    // Settled before _doubled changes. A second opening skips the roll, so it cannot lead to a
    // third. This also holds when the chest is reached through ActivateChestQueue, as long as it
    // equals _doubled.
    const bool isSecondTime = isQueued && _doubled == chest;
    const bool opensTwice = !isSecondTime && CheckDoubleChestChance();
    if (isQueued && !opensTwice) ChestQueue::Remove({chest});
    if (isSecondTime) _doubled.reset();
    if (opensTwice) {
        _doubled = chest;
        // A chest that was opened directly has to enter the queue for its second opening, and goes
        // in first. That copy counts as Idle and asks for the script of that source, while `chest`
        // keeps its real source for the analytics.
        if (!isQueued) {
            _doubled->from = ChestDropType::Idle;
            _doubled->isScripted = Hub::GetDriverChestManipulationStatus(chest.type, ChestDropType::Idle);
            ChestQueue::Add(*_doubled, true);
        }
    }
    SendAnalyticsEvent(chest);
    Managers::SaveSystem::SaveCommonParameterAssets();
    // The opening panel starts to listen when it is enabled, so its screen has to come before the
    // announcement.
    Hub::ChangeScreen(ScreenType::DriverChestOpen);
    InventoryHub::OnChestOpened(items, chest.type, isExtraItem, opensTwice);
}

// Opens up to `most` chests from the front of the queue in one go. With `extraChests` set it is
// the second round, in which none is rolled for doubling again.
void ChestManager::OpenAllChests(bool extraChests) {
    constexpr size_t most = 100;  // at once
    std::vector<QueuedChest> chests = ChestQueue::Read();
    if (chests.empty()) return;
    // Of 250 chests the first 100 are opened and the other 150 stay queued.
    if (chests.size() > most) chests.resize(most);
    _extraChests.clear();
    // A single chest's pending second opening is forgotten here. The chest itself is still queued
    // and is treated like the others.
    _doubled.reset();
    ChestContainer::Items all;
    std::vector<int> counts;
    std::vector<bool> extras;
    std::vector<QueuedChest> opened;
    // Keeps counts and extras in step with the chests, while all holds the items end to end. Two
    // chests with 3 and 4 items give 7 items and the counts {3, 4}, from which the panel finds
    // where each chest begins.
    for (const QueuedChest& chest : chests) {
        bool isExtraItem = false;
        const ChestContainer::Items items =
            chestContainer->OpenChest(chest.type, chest.isScripted, isExtraItem);
        all.insert(all.end(), items.begin(), items.end());
        counts.push_back(static_cast<int>(items.size()));
        extras.push_back(isExtraItem);
        // Each chest lands in one of the two lists. Those in `opened` leave the queue after the
        // loop; those in _extraChests stay there for the second round.
        if (!extraChests && CheckDoubleChestChance()) {
            _extraChests.push_back(chest.type);
        } else {
            opened.push_back(chest);
        }
        SendAnalyticsEvent(chest);
    }
    ChestQueue::Remove(opened);
    Managers::SaveSystem::SaveCommonParameterAssets();
    Hub::ChangeScreen(ScreenType::DriverChestOpen);
    // The panel asks HasExtraChest while it handles this, so _extraChests must be complete by now.
    InventoryHub::OnAllChestsOpened(all, counts, extras);
}

bool ChestManager::CheckDoubleChestChance() {
    const auto roll = static_cast<float>(random->Range(0, 101));
    return Hub::GetCardEffectValue(CardUpgradeType::DoubleChest) >= roll;
}

// Runs once for each opening, so a chest that opens twice counts twice. The event is given just
// its name; the parameters are set beforehand.
void ChestManager::SendAnalyticsEvent(const QueuedChest& chest) {
    chestDropPlace->SetValue(Text::ToCamelCase(NameOf(chest.from)));
    chestType->SetValue("driverChest");
    chestTier->SetValue(Text::ToCamelCase(NameOf(chest.type)));
    drChCount->Add(1);
    PipwhistleAPI::TrackEvent("chestUnl");
}

void ChestManager::ListenToDevelopers() {
    const auto on = [this](const char* name, Key key, HotkeyModifier modifier, auto action) {
        Listen(DebugAction(name, "DRIVER", key, modifier), action);
    };
    // The source that is recorded and the source whose script is asked are separate: the chests on
    // the letter keys are recorded as None but follow the Idle script.
    const auto add = [](ChestType type, ChestDropType from, ChestDropType scriptOf) {
        InventoryHub::AddChestToQueue(type, from, Hub::GetDriverChestManipulationStatus(type, scriptOf));
    };
    constexpr struct {
        const char* name;
        char key;
        ChestType type;
    } chests[] = {{"Add Common Chest", 'z', ChestType::COMMON},
                  {"Add Rare Chest", 'x', ChestType::RARE},
                  {"Add Epic Chest", 'c', ChestType::EPIC},
                  {"Add Legendary Chest", 'v', ChestType::LEGEND},
                  {"Add Premium Chest", 'b', ChestType::PREMIUM}};
    // The action runs long after the loop, so it captures copies of `add` and `type` instead of
    // references to locals.
    for (const auto& [name, key, type] : chests)
        on(name, Key(key), HotkeyModifier::Alt,
           [add, type = type] { add(type, ChestDropType::None, ChestDropType::Idle); });
    on("Add Current Event Chest", Key('n'), HotkeyModifier::Alt, [this, add] {
        if (const WeekendEvent* event = WeekendEvent::Find(currentEvent->GetCurrentEventType()))
            add(event->chest, event->chestSource, event->chestSource);
    });
    on("Activate Chest Queue", Key::Space, HotkeyModifier::Shift, [] { InventoryHub::ActivateChestQueue(); });
    on("Open All Chests", Key('m'), HotkeyModifier::Shift, [] { InventoryHub::ActivateAllChestOpen(false); });
}

}  // namespace InventorySystem
