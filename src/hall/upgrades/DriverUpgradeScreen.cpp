/*
 * Shows the driver's lessons as a scrolling ladder and sells the next one for wrenches. The
 * controller builds the ladder by asking the hub for each level in turn, and its entries refer to
 * the manager's own lessons instead of copying them. A purchase goes out as a hub event, and its
 * completion comes back to update the rung concerned, the button and the scroll position. Separate
 * labels show the total factor of each kind.
 */
#include <algorithm>
#include <cmath>

#include "core/hub/QXButton.h"
#include "core/hub/events/Currencies.h"
#include "core/hub/events/Drivers.h"
#include "core/hub/events/Screens.h"
#include "core/screens/DynamicScrollRect.h"
#include "core/screens/IInitializable.h"
#include "core/screens/ScrollContent.h"
#include "core/util/EnumFormatter.h"
#include "core/vocabulary/Screens.h"
#include "hall/upgrades/DriverUpgradeDatabaseSO.h"
#include "platform/data/Registry.h"
#include "platform/text/Format.h"
#include "platform/ui/Image.h"
#include "platform/ui/Label.h"

namespace Hub = Managers::EventManager;
using InventorySystem::ScrollItemData;
using Utilities::EnumFormatter;

// The index is levelId - 1, the same that ShowCurrentLevel scrolls to. The reference leads to the
// manager's lesson, so progress read through it is current; that lesson has to outlive the entry.
struct DriverUpgradeEntry final : ScrollItemData {
    explicit DriverUpgradeEntry(const DriverUpgrade& upgrade)
        : ScrollItemData(upgrade.levelId - 1), upgrade(upgrade) {}
    const DriverUpgrade& upgrade;
};

/// A level of the ladder. What it gives shows once it is learned.
class DriverUpgradeItem final : public InventorySystem::ScrollItemOf<DriverUpgradeEntry> {
public:
    Ref<Label> levelText, effectText;
    Ref<Image> effectIcon, progressImage;
    Ref<SceneObject> progressObject;  // from the level before to this one
    Ref<SceneObject> defaultState, completedState;
    Colour defaultColor, completeColor;
    FIELDS(levelText, effectText, effectIcon, progressImage, progressObject, defaultState, completedState,
           defaultColor, completeColor)

    void InitItemData(DriverUpgradeEntry& entry) override {
        upgrade = &entry.upgrade;
        levelText->SetText(ToText(upgrade->levelId));
        // A shift is the better the less time it takes.
        const float percent = std::abs(upgrade->multiplier - 1) * 100;
        effectText->SetText(
            Text::Format("+{0}% {1}", ToLocalText(percent, "0.#"), EnumFormatter::FormatEnum(upgrade->type)));
        effectIcon->SetSprite(driverUpgradeDatabase->GetUpgradeIcon(upgrade->type));
        // The first level has none before it for a bar to lead from.
        progressObject->SetActive(upgrade->levelId > 1);
        ShowProgress();
    }

private:
    void OnEnabled() override {
        Listen(Hub::DriverUpgradeProcessCompleted, [this](const DriverUpgrade* bought) {
            // Compares addresses, which works because the event and the entry both point at the
            // manager's own lesson. A copy in the entry would never match.
            if (bought == upgrade) ShowProgress();
        });
    }
    void ShowProgress() {
        defaultState->SetActive(!upgrade->completed);
        completedState->SetActive(upgrade->completed);
        levelText->SetColour(upgrade->completed ? completeColor : defaultColor);
        // Two purchases of five fill 0.4 of the bar; without the casts the integer division would
        // give 0 until the last one. The table check keeps the divisor above 0.
        progressImage->SetFillAmount(static_cast<float>(upgrade->progressLevel) /
                                     static_cast<float>(upgrade->upgradesNeeded));
    }

    Inject<DriverUpgradeDatabaseSO> driverUpgradeDatabase{this};
    const DriverUpgrade* upgrade = nullptr;
};
REGISTER(DriverUpgradeItem)

/// What all that he has learned of a kind comes to.
class DriverUpgradeInfoItem final : public Component {
public:
    DriverUpgradeType upgradeType{};
    FIELDS(upgradeType)

private:
    // Worked out anew each time the label is enabled. For shifts the factor is turned round, so a
    // time of 0.8 reads as x1.25, a gain like the others.
    void OnEnabled() override {
        const float factor = Hub::GetDriverUpgradeMultiplier(upgradeType);
        // That of shifts is of their time.
        Need<Label>().SetText(
            Text::FormatLocal("{0}: x{1:F2}", EnumFormatter::FormatEnum(upgradeType),
                              upgradeType == DriverUpgradeType::ShiftSpeed ? 1 / factor : factor));
    }
};
REGISTER(DriverUpgradeInfoItem)

/// The ladder of what the driver can learn, and the button that brings him on.
class DriverUpgradeScreenController final : public Component, public Interfaces::IInitializable {
public:
    Ref<InventorySystem::DynamicScrollRect> _driverScrollView;
    Ref<InventorySystem::ScrollContent> _levels;
    Ref<SceneObject> infoPanel;
    Ref<QXButton> _upgradeButton, _infoButton, _infoCloseButton, _closeButton;
    Ref<Label> _upgradeCostText;
    FIELDS(_driverScrollView, _levels, infoPanel, _upgradeButton, _infoButton, _infoCloseButton, _closeButton,
           _upgradeCostText)

    void Initialize() override { UpdateButtonState(); }
    void Begin() override;

private:
    void OnEnabled() override;
    void UpdateButtonState();
    bool CanUpgrade() const;
    void UpgradeFunction();
    void ShowCurrentLevel(float seconds) const;

    Inject<GenericParameter<double>> arcadeWrenchCount{this, "ArcadeWrenchCount"};
};
REGISTER(DriverUpgradeScreenController)

void DriverUpgradeScreenController::OnEnabled() {
    Listen(_upgradeButton->onClick, &DriverUpgradeScreenController::UpgradeFunction);
    Listen(_infoButton->onClick, [this] { infoPanel->SetActive(true); });
    Listen(_infoCloseButton->onClick, [this] { infoPanel->SetActive(false); });
    Listen(_closeButton->onClick, [] { Hub::HidePopupScreen(ScreenType::DriverUpgrade); });
    Listen(arcadeWrenchCount->OnValueUpdated, &DriverUpgradeScreenController::UpdateButtonState);
    // Paying already refreshes the button through the wrench count, but at that moment the old
    // lesson is still the current one. This second refresh brings the next cost, or MAX.
    Listen(Hub::DriverUpgradeProcessCompleted, [this] {
        UpdateButtonState();
        ShowCurrentLevel(0.25f);
    });
}

void DriverUpgradeScreenController::Begin() {
    infoPanel->SetActive(false);
    InventorySystem::ScrollContent::Datum levels;
    // The next level asked for is one more than the entries so far, and the first level not found
    // ends the ladder.
    while (const DriverUpgrade* upgrade = Hub::GetDriverUpgradeByLevel(static_cast<int>(levels.size()) + 1))
        levels.push_back(std::make_shared<DriverUpgradeEntry>(*upgrade));
    _levels->RefreshContent(std::move(levels));
    // Needs the refreshed content, since it scrolls to a position in it.
    ShowCurrentLevel(0);
}

void DriverUpgradeScreenController::ShowCurrentLevel(float seconds) const {
    // With everything learned there is no current lesson, and the view stays where it is.
    if (const DriverUpgrade* current = Hub::GetCurrentDriverUpgrade())
        _driverScrollView->CentreOn(current->levelId - 1, seconds);
}

bool DriverUpgradeScreenController::CanUpgrade() const {
    // The order matters: an available upgrade means that there is a current lesson, so its cost
    // can be read without a null check.
    return Hub::IsDriverUpgradeAvailable() &&
           arcadeWrenchCount->Value() >= Hub::GetCurrentDriverUpgrade()->cost;
}

void DriverUpgradeScreenController::UpdateButtonState() {
    _upgradeCostText->SetText(Hub::IsDriverUpgradeAvailable() ? ToText(Hub::GetCurrentDriverUpgrade()->cost)
                                                              : "MAX");
    _upgradeButton->SetInteractable(CanUpgrade());
}

void DriverUpgradeScreenController::UpgradeFunction() {
    if (!CanUpgrade()) return;
    // The cost is read and paid before the purchase starts, because afterwards the current lesson
    // may be the next one, at another price. The manager doesn't check payment itself, so
    // CanUpgrade above is the only guard here.
    Hub::RemoveArcadeWrench(Hub::GetCurrentDriverUpgrade()->cost);
    Hub::DriverUpgradeProcessStarted();
}
