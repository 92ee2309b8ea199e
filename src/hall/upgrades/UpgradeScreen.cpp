#include "core/hub/events/Screens.h"
#include "core/parameters/GenericParameter.h"
#include "core/screens/IInitializable.h"
#include "core/vocabulary/Screens.h"
#include "hall/upgrades/PlayerUpgradeSection.h"
#include "hall/upgrades/PlayerUpgradeUnlocks.h"
#include "platform/data/Registry.h"
#include "platform/objects/Copy.h"

namespace UI::Arcade {

/// The driver's upgrades, and what makes his chests better, on a tab each.
class UpgradeScreenController final : public Component, public Interfaces::IInitializable {
public:
    struct Tab {
        Ref<QXButton> button;
        Ref<SceneObject> selected, content;
        FIELDS(button, selected, content)
    };
    Tab player, chest;
    Ref<SceneObject> chestAreaHeader, chestAreaLockIcon;
    Ref<QXButton> closeButton;
    AssetRef<Template> section;
    FIELDS(player, chest, chestAreaHeader, chestAreaLockIcon, closeButton, section)

    void Initialize() override;
    void Begin() override { Select(true); }

private:
    void OnEnabled() override;
    void Select(bool isPlayer);

    Inject<Interfaces::IPlayerUpgradeData> playerUpgradeData{this};
    Inject<GenericParameter<int>> reachedMaxLevelID{this, "ReachedMaxLevelID"};
    std::vector<Ref<PlayerUpgradeSection>> _sections;
};
REGISTER(UpgradeScreenController)

void UpgradeScreenController::OnEnabled() {
    Listen(player.button->onClick, [this] { Select(true); });
    Listen(chest.button->onClick, [this] { Select(false); });
    Listen(closeButton->onClick, [] { Managers::EventManager::HidePopupScreen(ScreenType::PlayerUpgrade); });
}

void UpgradeScreenController::Initialize() {
    UnlockReached(*playerUpgradeData, reachedMaxLevelID->Value());
    std::vector<PlayerUpgrade>& upgrades = playerUpgradeData->GetUpgrades();
    while (_sections.size() < upgrades.size())
        _sections.emplace_back(Copy(section->Root(), player.content).GetComponent<PlayerUpgradeSection>());
    for (size_t i = 0; i < upgrades.size(); i++) _sections[i]->Initialize(upgrades[i]);

    constexpr int lastCarWithoutChests = 2;
    const bool hasChests = reachedMaxLevelID->Value() > lastCarWithoutChests;
    chest.button->SetInteractable(hasChests);
    chestAreaHeader->SetActive(hasChests);
    chestAreaLockIcon->SetActive(!hasChests);
}

void UpgradeScreenController::Select(bool isPlayer) {
    for (const Tab* tab : {&player, &chest}) {
        const bool isSelected = (tab == &player) == isPlayer;
        tab->selected->SetActive(isSelected);
        tab->content->SetActive(isSelected);
    }
}

}  // namespace UI::Arcade
