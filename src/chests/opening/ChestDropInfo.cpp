#include "chests/ChestTables.h"
#include "core/hub/InventoryEventManager.h"
#include "core/hub/QXButton.h"
#include "core/hub/UntilPress.h"
#include "core/hub/events/Chests.h"
#include "core/vocabulary/Items.h"
#include "platform/data/Registry.h"
#include "platform/text/NumberFormat.h"
#include "platform/ui/Image.h"
#include "platform/ui/Label.h"

using InventorySystem::ItemTierType;
namespace Hub = Managers::EventManager;

namespace {

/// Chests and items for the car begin at 1, and have their own word for the fourth tier.
template <class Tier>
Tier ForCar(int driverTier) {
    return static_cast<Tier>(driverTier <= static_cast<int>(ItemTierType::LEGEND) ? driverTier + 1 : 1);
}

}  // namespace

/// A tier that a chest can hold, and how likely it does.
class ChestDropInfo final : public Component {
public:
    ItemTierType tierType{};
    Ref<Label> dropTierText, dropRatioText;
    Ref<Image> background;
    FIELDS(tierType, dropTierText, dropRatioText, background)

    /// Answers whether it shows: only for what can come.
    bool Initialize(ChestContentType contentType, InventorySystem::ChestType chestType) {
        const bool isForCar = contentType == ChestContentType::Customization;
        const float percent =
            isForCar ? ForCarPercent(chestType)
                     : InventorySystem::InventoryEventManager::GetDropRateByTier(chestType, tierType);
        dropTierText->SetText(isForCar && tierType == ItemTierType::LEGEND ? "LEGENDARY" : NameOf(tierType));
        dropRatioText->SetText(ToLocalText(percent, "F2") + "%");
        Object().SetActive(percent > 0);
        return percent > 0;
    }

private:
    float ForCarPercent(InventorySystem::ChestType chestType) const {
        const auto type = ForCar<ChestType>(static_cast<int>(chestType));
        const ChestSystem::ChestBase* chest =
            chestCollection->GetChest(ChestContentType::Customization, type);
        if (!chest || tierType == ItemTierType::MYTHIC) return 0;
        return chest->GetTierPercentageFloat(ForCar<CustomizationTierType>(static_cast<int>(tierType)));
    }

    Inject<ChestSystem::ChestCollectionSO> chestCollection{this};
};
REGISTER(ChestDropInfo)

/// The panel beside a chest that tells what it can hold. One is open at a time, until the next tap anywhere.
class ChestDropInfoParent final : public Component {
public:
    ChestContentType contentType{};
    InventorySystem::ChestType chestType{};
    std::vector<Ref<ChestDropInfo>> infos;
    Ref<SceneObject> parentCanvas;
    Ref<QXButton> infoButton;
    FIELDS(contentType, chestType, infos, parentCanvas, infoButton)

private:
    void OnEnabled() override {
        parentCanvas->SetActive(false);
        Listen(infoButton->onClick, [this] { Hub::ChestInfoClicked(this); });
        Listen(Hub::ChestInfoClicked, &ChestDropInfoParent::ChestInfoClicked);
    }
    void ChestInfoClicked(ChestDropInfoParent* pressed) {
        if (pressed != this) return;
        int shown = 0;
        for (ChestDropInfo* info : infos)
            if (info->Initialize(contentType, chestType)) info->background->SetEnabled(shown++ % 2 == 0);
        UntilPress::Show(*parentCanvas, &SceneObject::SetActive);
    }
};
REGISTER(ChestDropInfoParent)
