#pragma once
#include "core/vocabulary/Cards.h"
#include "platform/motion/Tween.h"
#include "platform/objects/Component.h"

class Image;
class Label;

namespace CardUpgradeSystem {

class CardUpgradeDatabaseSO;
class CardUpgradeMappingSO;

/// A card that was drawn.
struct CardUnlockedData {
    CardUpgradeType upgradeType{};
    bool isNew = false;
};

/// Shows a card that was drawn: large, as it is revealed, or small among the others.
class CardUnlockedItem final : public Component {
public:
    Ref<Image> tierImage, icon;
    Ref<Label> tierText;
    Ref<SceneObject> newObject;

    // Of the large one only.

    Ref<Image> glow;
    Ref<SceneObject> back;
    Ref<Label> cardNameText, descriptionText;
    FIELDS(tierImage, icon, tierText, newObject, glow, back, cardNameText, descriptionText)

    void Initialize(const CardUnlockedData& data);
    /// It grows and turns to its face. Both motions are over with the returned one.
    Tween Show();
    Tween Hide(bool instant);
    /// Ends the motion that `Show` began.
    void Hurry();

private:
    void OnCreated() override;
    void Turn(float degrees);
    /// Of all that stands around the card.
    void Fade(float share);

    Inject<CardUpgradeDatabaseSO> cardUpgradeDatabase{this};
    Inject<CardUpgradeMappingSO> cardUpgradeMapping{this};
    CardTierType _tier{};
};

}  // namespace CardUpgradeSystem
