/*
 * Puts into text what the player's cards do and how many of them are unlocked. The panel walks the
 * hub's map of cards, skips the locked ones and fills one pooled row for each of the rest; a row
 * joins the effect value from the hub with the heading from the mapping asset. Content can also
 * place such a row by itself with a fixed card, and a separate counter sets the unlocked cards of
 * a tier against its size. Nothing here keeps card state: the numbers are asked for again whenever
 * something is shown.
 */
#include "cards/CardPanelBase.h"
#include "cards/CardUpgradeDatabaseSO.h"
#include "cards/CardUpgradeMappingSO.h"
#include "cards/CardUpgradeScreenController.h"
#include "cards/EffectText.h"
#include "core/hub/events/Cards.h"
#include "platform/data/Registry.h"
#include "platform/text/Format.h"
#include "platform/ui/Label.h"

namespace Hub = Managers::EventManager;

namespace CardUpgradeSystem {

/// What one card does now.
class CardStatItem final : public Component {
public:
    Ref<Label> valueText, typeText;
    FIELDS(valueText, typeText)

    void Initialize(CardUpgradeType type) {
        valueText->SetText(EffectText(type, Hub::GetCardExactEffectValue(type)));
        typeText->SetText(cardUpgradeMapping->GetCardUpgradeHeader(type));
    }

private:
    Inject<CardUpgradeMappingSO> cardUpgradeMapping{this};
};
REGISTER(CardStatItem)

/// The same where content says which card.
class NamedCardStat final : public Component {
public:
    CardUpgradeType card{};
    FIELDS(card)

private:
    // The value is read once for each time the object is enabled, so a change in between shows
    // after the next enabling.
    void OnEnabled() override { Need<CardStatItem>().Initialize(card); }
};
REGISTER(NamedCardStat)

/// Lists what the player's cards do.
class CardStatsPanel final : public CardPanelBase {
public:
    Ref<SceneObject> content, nothingYet;
    FIELDS_AFTER(CardPanelBase, content, nothingYet)

private:
    void Initialize() override {
        // Assumes an empty list first; the first unlocked card turns the hint off, so it stays
        // when the loop finds none.
        nothingYet->SetActive(true);
        for (const auto& [type, card] : *Ref(Hub::GetCardUpgrades())) {
            if (!Hub::IsCardUnlocked(type)) continue;
            nothingYet->SetActive(false);
            _statItems.Add(*content).Initialize(type);
        }
    }
    // Initialize only adds rows, so they have to go back to the pool here, or the next opening
    // would list the cards twice.
    void Hidden() override { _statItems.Release(); }

    PooledItems<CardStatItem> _statItems{"CardStatItem"};
};
REGISTER(CardStatsPanel)

/// How many cards of a tier the player has.
class CardUnlockInfoItem final : public Component {
public:
    CardTierType cardTierType{};
    Ref<Label> rateText;
    FIELDS(cardTierType, rateText)

private:
    void OnEnabled() override {
        // Drawing cards ends in a panel change, so this also picks up newly unlocked ones while
        // the object stays enabled.
        Listen(CardUpgradeScreenController::ChangePanel, &CardUnlockInfoItem::Initialize);
        Initialize();
    }
    void Initialize() {
        // With 3 of a tier's 12 cards unlocked this reads "3/12".
        rateText->SetText(Text::FormatLocal("{0}/{1}", Hub::GetUnlockedCardCoutByTier(cardTierType),
                                            cardUpgradeDatabase->GetTiersCardCount(cardTierType)));
    }
    Inject<CardUpgradeDatabaseSO> cardUpgradeDatabase{this};
};
REGISTER(CardUnlockInfoItem)

}  // namespace CardUpgradeSystem
