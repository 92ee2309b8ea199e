/*
 * Declares the boost station screen, which owns the pooled card items and announces panel changes
 * through a static event. Initialize builds the list, and Begin then picks the panel to show.
 */
#pragma once
#include <vector>

#include "assets/PooledItems.h"
#include "cards/CardPanelBase.h"
#include "core/screens/IInitializable.h"
#include "platform/memory/PerGame.h"

namespace CardUpgradeSystem {

class CardUpgradeDatabaseSO;
class CardUpgradeItem;

/// The boost station: all cards, and the panels that open above them.
class CardUpgradeScreenController final : public Component, public Interfaces::IInitializable {
public:
    // Static, so a panel can listen without holding a reference to this screen.
    PER_GAME inline static Event<CardPanelType> ChangePanel;

    Ref<SceneObject> content;
    Ref<QXButton> closeButton, infoButton;
    FIELDS(content, closeButton, infoButton)

    void Initialize() override { CreateCards(); }
    void Begin() override;

private:
    void OnEnabled() override;
    void CreateCards();
    void InfoButtonClicked();
    void CloseScreen();

    Inject<CardUpgradeDatabaseSO> cardUpgradeDatabase{this};
    PooledItems<CardUpgradeItem> upgradeItems{"CardUpgradeItem"};
};

}  // namespace CardUpgradeSystem
