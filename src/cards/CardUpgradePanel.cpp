/*
 * Shows one boost card and buys its next level. A hub event brings a card to ShowCard, which keeps
 * it in _data and fills texts, colour and button from it; the button handlers then work on that
 * kept card. A press on the upgrade button either opens the gold popup or takes the gold, reports
 * the cost and asks the hub for the level-up. The hub's completion event leads back to ShowCard,
 * which draws the panel anew.
 */
#include "cards/CardPanelBase.h"
#include "cards/CardUpgradeDatabaseSO.h"
#include "cards/CardUpgradeItem.h"
#include "cards/CardUpgradeMappingSO.h"
#include "cards/EffectText.h"
#include "core/hub/PipwhistleAPI.h"
#include "core/hub/events/Cards.h"
#include "core/hub/events/Currencies.h"
#include "core/hub/events/Purchases.h"
#include "platform/data/Registry.h"
#include "platform/log/Log.h"
#include "platform/text/Format.h"
#include "platform/ui/Image.h"
#include "platform/ui/Label.h"

namespace Hub = Managers::EventManager;

namespace CardUpgradeSystem {

/// Shows one card: what it does, and what its next level does and costs.
class CardUpgradePanel final : public CardPanelBase {
public:
    Ref<CardUpgradeItem> cardUpgradeItem;
    Ref<Label> headerText, descriptionText, tierText, beforeText, afterText, costText, upgradeText;
    Ref<SceneObject> costObject;
    Ref<SceneObject> arrowObject;  // from the present effect to the next
    Ref<QXButton> upgradeButton;
    Ref<Image> buttonVisual;
    Sprite activeVisual, deActiveVisual;
    Ref<CanvasGroup> goldPopupCanvasGroup;  // for who lacks the gold
    Ref<QXButton> closeGoldPopupButton;
    FIELDS_AFTER(CardPanelBase, cardUpgradeItem, headerText, descriptionText, tierText, beforeText, afterText,
                 costText, upgradeText, costObject, arrowObject, upgradeButton, buttonVisual, activeVisual,
                 deActiveVisual, goldPopupCanvasGroup, closeGoldPopupButton)

private:
    void OnEnabled() override;
    // The popup has a visibility of its own, so it is closed along with the panel; otherwise it
    // would still be open when the panel is next shown.
    void Hidden() override { CloseGoldPopupButton(); }
    void ShowCard(CardUpgradeData* card);
    void SetUpgradeState();
    void Upgrade();
    void TrackCost();
    void CloseGoldPopupButton() { SetVisible(*goldPopupCanvasGroup, false); }
    // A balance equal to the cost is enough: with a cost of 100, 100 gold passes and 99 does not.
    bool EnoughCurrency() const { return hardCurrency->Value() >= _data->cost; }

    Inject<CardUpgradeDatabaseSO> cardUpgradeDatabase{this};
    Inject<CardUpgradeMappingSO> cardUpgradeMapping{this};
    Inject<GenericParameter<double>> hardCurrency{this, "HardCurrency"};
    Inject<GenericParameter<std::string>> transactionProductName{this, "transactionProductName"};
    Inject<GenericParameter<float>> transactionSpent{this, "transactionSpent"};
    Inject<GenericParameter<std::string>> transactionCurrency{this, "transactionCurrency"};
    Inject<GenericParameter<std::string>> transactionScreen{this, "transactionScreen"};
    // Set by ShowCard alone and read without a null check by the other methods, so a card must
    // have been shown before the button state is worked out or an upgrade is pressed.
    Ref<CardUpgradeData> _data;
};
REGISTER(CardUpgradePanel)

void CardUpgradePanel::OnEnabled() {
    CardPanelBase::OnEnabled();
    Listen(Hub::CardUpgradeInfoPanelRequested, &CardUpgradePanel::ShowCard);
    // A finished level-up takes the same way as a first showing, so multipliers, cost and button
    // state are all read afresh.
    Listen(Hub::CardUpgradeLevelUpCompleted, &CardUpgradePanel::ShowCard);
    Listen(Hub::CloseShopLoadingScreen, &CardUpgradePanel::CloseGoldPopupButton);
    Listen(upgradeButton->onClick, &CardUpgradePanel::Upgrade);
    Listen(closeGoldPopupButton->onClick, &CardUpgradePanel::CloseGoldPopupButton);
}

void CardUpgradePanel::ShowCard(CardUpgradeData* card) {
    _data = card;
    const CardUpgradeType type = card->upgradeType;
    const CardTierType tier = cardUpgradeDatabase->GetTierByType(type);
    const bool isMaxed = Hub::CardUpgradeMaxed(type);

    cardUpgradeItem->Initialize(card);
    headerText->SetText(cardUpgradeMapping->GetCardUpgradeHeader(type));
    descriptionText->SetText(cardUpgradeMapping->GetCardUpgradeDescription(type));
    tierText->SetText(CardUpgradeDatabaseSO::FormatTierType(tier));
    tierText->SetColour(cardUpgradeMapping->GetCardTierColor(tier));

    beforeText->SetText(EffectText(type, Hub::GetCardUpgradeMultiplier(type)));
    afterText->SetText(EffectText(type, Hub::GetNextCardUpgradeMultiplier(type)));
    costText->SetText(ToLocalText(card->cost));
    upgradeText->SetText(isMaxed ? "MAXED" : "UPGRADE");
    // A maxed card has no next level, so the next effect, the cost and the arrow are hidden. They
    // are switched on again for other cards because the same panel serves one card after another.
    for (const Ref<SceneObject> next : {&afterText->Object(), costObject.Get(), arrowObject.Get()})
        next->SetActive(!isMaxed);
    SetUpgradeState();
}

// Picture and clickability follow different rules. Progress 5 of 5 with a cost of 100 and 80 gold
// gives the inactive picture, yet the button can be pressed and Upgrade opens the gold popup. With
// progress 4 of 5, or a maxed card, it cannot be pressed at all.
void CardUpgradePanel::SetUpgradeState() {
    const bool isReady =
        _data->currentProgress >= _data->targetProgress && !Hub::CardUpgradeMaxed(_data->upgradeType);
    buttonVisual->SetSprite(isReady && EnoughCurrency() ? activeVisual : deActiveVisual);
    upgradeButton->SetInteractable(isReady);  // who lacks the gold is told so
}

void CardUpgradePanel::Upgrade() {
    // Only the gold is tested here. Progress and the maximum level rest on SetUpgradeState, which
    // leaves the button dead unless both allow an upgrade.
    if (!EnoughCurrency()) return SetVisible(*goldPopupCanvasGroup, true);
    Hub::RemoveHardCurrency(_data->cost);
    // Charge and report both read _data->cost, so they come before the level-up, after which the
    // card may carry another cost.
    TrackCost();
    Hub::LevelUpCardUpgrade(_data->upgradeType);
    PipwhistleAPI::TrackEvent("bsCardUpg");
}

// TrackEvent is given nothing but the event name, so the shared transaction parameters are filled
// before it is called.
void CardUpgradePanel::TrackCost() {
    transactionProductName->SetValue(Text::Format("bs{0}", _data->upgradeType));
    // A float holds whole numbers exactly only up to 16,777,216, so a higher cost may be reported
    // slightly rounded. The charge itself uses the unconverted cost.
    transactionSpent->SetValue(static_cast<float>(_data->cost));
    transactionCurrency->SetValue("gold");
    transactionScreen->SetValue("boostStation");
    Log::Info("[TransComp] transName: {} | transPrice: {} | transScreen: {}", transactionProductName->Value(),
              transactionSpent->Value(), transactionScreen->Value());
    PipwhistleAPI::TrackEvent("transComp");
}

}  // namespace CardUpgradeSystem
