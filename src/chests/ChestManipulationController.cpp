/*
 * Answers the hub's question whether a new driver chest follows its script, and remembers that it
 * did. The table leads from a source to the kinds of chest that may do so there, each with a flag.
 * The first question loads the saved flags; a hit on an unused pair sets its flag, carries it over
 * to the weekend events that share it, and saves the whole table. A pair that isn't listed gets
 * no.
 */
#include <algorithm>

#include "core/data/events/WeekendEvent.h"
#include "core/hub/events/Chests.h"
#include "core/save/SaveSystem.h"
#include "core/vocabulary/Chests.h"
#include "platform/data/OrderedMap.h"
#include "platform/data/Registry.h"
#include "platform/objects/Component.h"

namespace Hub = Managers::EventManager;
using Managers::SaveSystem;
using DriverChestType = InventorySystem::ChestType;
using DriverDropType = InventorySystem::ChestDropType;

/// A kind of chest that follows its script, once.
struct DriverChestManipulationData {
    DriverChestType chestType{};
    bool manipulated = false;  // that has been
    FIELDS(chestType, manipulated)
};

/// The same as it is kept.
struct SerializableDriverChestManipulationData {
    int dropTypeId = 0;
    int chestTypeId = 0;
    bool manipulationStatus = false;
    FIELDS(dropTypeId, chestTypeId, manipulationStatus)
    SAVED_AS("SerializableDriverChestManipulationData")
};

/// Says which new chests follow their script: of the driver's chests the first of certain kinds from certain
/// sources, of those for the car none.
class ChestManipulationController final : public Component {
public:
    using Chests = std::vector<DriverChestManipulationData>;
    OrderedMap<DriverDropType, Chests> driverChestManipulationStatus;
    Chests ofWeekendEvents;  // besides the chest that each has for itself
    FIELDS(driverChestManipulationStatus, ofWeekendEvents)

private:
    using Saved = std::vector<SerializableDriverChestManipulationData>;
    static constexpr auto saveKey = "ChestManipulationData";

    void OnCreated() override {
        for (const WeekendEvent* event : WeekendEvent::All()) {
            Chests& chests = driverChestManipulationStatus[event->chestSource];
            // This replaces the row rather than adding to it, so running it again doesn't list a
            // chest twice, and nothing else set for such a source is kept.
            chests = ofWeekendEvents;
            chests.push_back({event->chest});
        }
    }
    void OnEnabled() override {
        Listen(Hub::GetDriverChestManipulationStatus,
               &ChestManipulationController::GetDriverManipulationStatus);
        Listen(Hub::GetCustomizationChestManipulationStatus, [](ChestType) { return false; });
    }

    bool GetDriverManipulationStatus(DriverChestType chestType, DriverDropType dropType) {
        // Load fills only pairs that are in the table, so the rows of the events must be there
        // before the first question.
        if (!std::exchange(_loaded, true)) Load();
        DriverChestManipulationData* chest = Find(dropType, chestType);
        // The exchange sets the flag and hands back the old one: false the first time, which goes
        // on, and true later, which ends here without a save.
        if (!chest || std::exchange(chest->manipulated, true)) return false;
        // Comes before the save, so that the flags of the other regions are written along with
        // this one.
        MarkOfOtherRegions(chestType, dropType);
        SaveDriverChestManipulationStatus();
        return true;
    }

    /// The regional events count as one source, and their chests as one kind.
    void MarkOfOtherRegions(DriverChestType chestType, DriverDropType dropType) {
        const bool isRegional = WeekendEvent::Find(&WeekendEvent::chest, chestType);
        if (!WeekendEvent::Find(&WeekendEvent::chestSource, dropType)) return;
        if (!isRegional && chestType != DriverChestType::LEGEND) return;
        for (const WeekendEvent* event : WeekendEvent::All())
            if (auto* chest = Find(event->chestSource, isRegional ? event->chest : chestType))
                chest->manipulated = true;
    }

    // Points into the table, so that callers can set the flag in place. It holds only until the
    // row changes.
    DriverChestManipulationData* Find(DriverDropType dropType, DriverChestType chestType) {
        Chests* chests = driverChestManipulationStatus.Find(dropType);
        if (!chests) return nullptr;
        const auto chest = std::ranges::find(*chests, chestType, &DriverChestManipulationData::chestType);
        return chest == chests->end() ? nullptr : &*chest;
    }

    // A saved pair that is no longer listed is skipped, and drops out with the next save.
    void Load() {
        for (const auto& saved : SaveSystem::Load<Saved>(saveKey))
            if (auto* chest = Find(static_cast<DriverDropType>(saved.dropTypeId),
                                   static_cast<DriverChestType>(saved.chestTypeId)))
                chest->manipulated = saved.manipulationStatus;
    }
    // The enums are stored as numbers, so renumbering them would hand old flags to other chests.
    void SaveDriverChestManipulationStatus() const {
        Saved all;
        for (const auto& [dropType, chests] : driverChestManipulationStatus)
            for (const auto& chest : chests)
                all.push_back(
                    {static_cast<int>(dropType), static_cast<int>(chest.chestType), chest.manipulated});
        SaveSystem::Save(saveKey, all);
    }

    bool _loaded = false;
};
REGISTER(ChestManipulationController)
