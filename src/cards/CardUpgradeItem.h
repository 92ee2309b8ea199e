#pragma once
#include <vector>

#include "cards/CardUpgradeData.h"
#include "platform/objects/Component.h"

class Animator;
class Image;
class Label;
class QXButton;

namespace CardUpgradeSystem {

class CardUpgradeDatabaseSO;
class CardUpgradeMappingSO;

/// A card of the collection. A tap opens it; in the panel that opens, it stands once more, without a button.
class CardUpgradeItem final : public Component {
public:
    Ref<Image> tierImage, icon, fillImage;
    Ref<Label> nameText, levelText, amountText;
    Ref<SceneObject> notifObject;
    Ref<SceneObject> arrowObject;  // it has the cards for its next level
    std::vector<Ref<SceneObject>> unlockedObjects, lockedObjects;
    Ref<QXButton> button;    // may be missing
    Ref<Animator> animator;  // may be missing
    FIELDS(tierImage, icon, fillImage, nameText, levelText, amountText, notifObject, arrowObject,
           unlockedObjects, lockedObjects, button, animator)

    void Initialize(CardUpgradeData* card);
    CardUpgradeType Type() const { return _data->upgradeType; }
    void AnimationEnd();

private:
    void OnEnabled() override;
    void ActivateInfoPanel();
    void UpgradeCompleted(CardUpgradeData* card);

    Inject<CardUpgradeDatabaseSO> cardUpgradeDatabase{this};
    Inject<CardUpgradeMappingSO> cardUpgradeMapping{this};
    Ref<CardUpgradeData> _data;
};

}  // namespace CardUpgradeSystem
