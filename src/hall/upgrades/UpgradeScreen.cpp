/*
 * Shows the driver's upgrades as rows copied from a template, in a screen that has just them and
 * in one with a second tab for chests. Both get their rows from ShowRows, which first opens the
 * upgrades that the reached level allows and then hands an upgrade to each row. The rows are kept
 * between calls, while their contents are set anew.
 */
#include "core/hub/events/Screens.h"
#include "core/hub/events/Upgrades.h"
#include "core/parameters/GenericParameter.h"
#include "core/screens/IInitializable.h"
#include "core/vocabulary/Screens.h"
#include "hall/upgrades/PlayerUpgradeSection.h"
#include "hall/upgrades/PlayerUpgradeUnlocks.h"
#include "platform/data/Registry.h"
#include "platform/motion/MethodCall.h"
#include "platform/objects/Copy.h"

namespace Hub = Managers::EventManager;

namespace UI::Arcade {

/// Has the driver's upgrades, a row for each.
class PlayerUpgradeRows : public Component, public Interfaces::IInitializable {
public:
    AssetRef<Template> section;
    FIELDS(section)

protected:
    void ShowRows(SceneObject* content);
    // Protected, as UpgradeScreenController also derives from it whether there are chests yet.
    Inject<GenericParameter<int>> reachedMaxLevelID{this, "ReachedMaxLevelID"};

private:
    Inject<Interfaces::IPlayerUpgradeData> playerUpgradeData{this};
    std::vector<Ref<PlayerUpgradeSection>> _sections;
};

void PlayerUpgradeRows::ShowRows(SceneObject* content) {
    // Comes before the rows are initialized, since they read IsUpgradable. StaminaReload opens at
    // level 3, BrakeDeceleration at 5, the others at 1.
    UnlockReached(*playerUpgradeData, reachedMaxLevelID->Value());
    std::vector<PlayerUpgrade>& upgrades = playerUpgradeData->GetUpgrades();
    // Copies just the rows that are missing: with 2 there and 3 upgrades, one is added.
    while (_sections.size() < upgrades.size())
        _sections.emplace_back(Copy(section->Root(), content).GetComponent<PlayerUpgradeSection>());
    // A row keeps the address of its upgrade, so the vector may not move its elements while rows
    // are in use; this call renews the addresses.
    for (size_t i = 0; i < upgrades.size(); i++) _sections[i]->Initialize(upgrades[i]);
}

/// The driver's upgrades alone. What closes the screen may be hidden until he has bought one.
class PlayerUpgradeScreenController final : public PlayerUpgradeRows {
public:
    Ref<SceneObject> content, closeButton;
    Ref<Button> bgCloseButton;  // behind the rows
    FIELDS_AFTER(PlayerUpgradeRows, content, closeButton, bgCloseButton)

    void Initialize() override { ShowRows(content); }
    void CloseButtonAction() { Hub::ChangeScreen(ScreenType::Idle); }

private:
    void OnEnabled() override {
        // A purchase gives back both ways out, in case they were switched off before.
        Listen(Hub::OnPlayerUpgraded, [this] {
            bgCloseButton->SetInteractable(true);
            closeButton->SetActive(true);
        });
    }
};
REGISTER(PlayerUpgradeScreenController)  // spare
CALLABLE(PlayerUpgradeScreenController, CloseButtonAction)

/// The driver's upgrades, and what makes his chests better, on a tab each.
class UpgradeScreenController final : public PlayerUpgradeRows {
public:
    struct Tab {
        Ref<QXButton> button;
        Ref<SceneObject> selected, content;
        FIELDS(button, selected, content)
    };
    Tab player, chest;
    Ref<SceneObject> chestAreaHeader, chestAreaLockIcon;
    Ref<QXButton> closeButton;
    FIELDS_AFTER(PlayerUpgradeRows, player, chest, chestAreaHeader, chestAreaLockIcon, closeButton)

    void Initialize() override;
    void Begin() override { Select(true); }

private:
    void OnEnabled() override;
    void Select(bool isPlayer);
};
REGISTER(UpgradeScreenController)

void UpgradeScreenController::OnEnabled() {
    Listen(player.button->onClick, [this] { Select(true); });
    Listen(chest.button->onClick, [this] { Select(false); });
    Listen(closeButton->onClick, [] { Hub::HidePopupScreen(ScreenType::PlayerUpgrade); });
}

void UpgradeScreenController::Initialize() {
    ShowRows(player.content);
    constexpr int lastCarWithoutChests = 2;
    // A reached level of 2 leaves the chest tab locked, 3 opens it. It is read here, so a change
    // shows after the next Initialize.
    const bool hasChests = reachedMaxLevelID->Value() > lastCarWithoutChests;
    chest.button->SetInteractable(hasChests);
    chestAreaHeader->SetActive(hasChests);
    chestAreaLockIcon->SetActive(!hasChests);
}

void UpgradeScreenController::Select(bool isPlayer) {
    for (const Tab* tab : {&player, &chest}) {
        // True for player when isPlayer is true, and for chest when it is false, so exactly one
        // tab is shown.
        const bool isSelected = (tab == &player) == isPlayer;
        tab->selected->SetActive(isSelected);
        tab->content->SetActive(isSelected);
    }
}

}  // namespace UI::Arcade
