#pragma once
#include "core/vocabulary/Chests.h"
#include "core/vocabulary/Items.h"
#include "platform/injection/Inject.h"
#include "platform/motion/Tween.h"
#include "platform/ui/CanvasGroup.h"
#include "platform/ui/Label.h"

namespace InventorySystem {

class ChestContainer;

/// A tier in the list of what a chest can hold.
class ChestContentInfoCard final : public Component {
public:
    ItemTierType TierType{};
    Ref<Label> _dropRatioText;
    FIELDS(TierType, _dropRatioText)
};

/// Lists what is how likely in a chest for the driver, until the player taps anywhere.
class ChestContentInfoPanel final : public Component {
public:
    Ref<CanvasGroup> _canvasGroup;
    std::vector<Ref<ChestContentInfoCard>> _cards;
    Ref<Label> _chestNameText, _itemCountText;
    FIELDS(_canvasGroup, _cards, _chestNameText, _itemCountText)

    void Activate(ChestType chestType);

private:
    void OnCreated() override { SetVisibility(false); }
    void SetVisibility(bool visible);

    Inject<ChestContainer> chestContainer{this};
    Tween _fade, _scale;
};

}  // namespace InventorySystem
