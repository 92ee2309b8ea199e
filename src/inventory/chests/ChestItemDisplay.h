#pragma once
#include "platform/motion/Tween.h"
#include "platform/objects/Component.h"
#include "platform/ui/CanvasGroup.h"
#include "platform/ui/Glow.h"
#include "platform/ui/Image.h"
#include "platform/ui/Label.h"
#include "platform/ui/Sparks.h"

namespace InventorySystem {

class BaseInventoryItem;

/// A card with a thing for the driver, as it comes out of a chest: `content/inventory/ChestItem.json`.
class ChestItemDisplay final : public Component {
public:
    Ref<CanvasGroup> _canvasGroup;
    Ref<Image> _iconImage, _bgImage;
    Ref<Label> _levelText, _tierText;
    Ref<SceneObject> _bluePrintBG, _extraItemEffect;
    Ref<Glow> glow;  // behind what is rare
    Ref<Sparks> sparks;
    FIELDS(_canvasGroup, _iconImage, _bgImage, _levelText, _tierText, _bluePrintBG, _extraItemEffect, glow,
           sparks)

    const BaseInventoryItem* BaseItem = nullptr;

    /// It appears.
    void Initialize(const BaseInventoryItem& item);
    /// After that, it comes from there.
    void LeapFrom(glm::vec3 worldPoint) const;
    void SetExtraItemEffect(bool isExtraItem) { _extraItemEffect->SetActive(isExtraItem); }

private:
    void OnCreated() override;
    Tween _fade, _scale;
};

}  // namespace InventorySystem
