#pragma once
#include <vector>

#include "core/interfaces/IDungeonDataProvider.h"
#include "core/vocabulary/Items.h"
#include "platform/motion/Tween.h"
#include "platform/objects/Component.h"

class CanvasGroup;
class Label;

/// What the level gives: how many things, and the chance of each tier. A press anywhere closes it.
class DungeonRewardInfoPanel final : public Component {
public:
    struct Card {
        InventorySystem::ItemTierType TierType{};
        Ref<Label> dropRatioText;
        Ref<SceneObject> object;
        FIELDS(TierType, dropRatioText, object)
    };
    std::vector<Card> cards;
    Ref<Label> itemCountText;
    Ref<CanvasGroup> canvasGroup;
    FIELDS(cards, itemCountText, canvasGroup)

    void Activate();

private:
    void OnEnabled() override;
    void SetVisibility(bool isVisible);
    Tween _fade, _scale;

    Inject<Interfaces::IDungeonDataProvider> dungeonData{this};
};
