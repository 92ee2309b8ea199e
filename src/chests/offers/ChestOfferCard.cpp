/*
 * Fills a card with what one chest can hold and passes on a single tap. Initialize looks the chest
 * up, shows or hides the whole card by the result, and asks the derived class for the background
 * and the texts; Claim then shuts the button until the next Initialize.
 */
#include "chests/offers/ChestOfferCard.h"

#include "chests/ChestTables.h"
#include "core/hub/events/Cards.h"
#include "core/interfaces/IFeatureDataProvider.h"
#include "core/interfaces/ITierMappingProvider.h"
#include "core/vocabulary/Cards.h"
#include "core/vocabulary/Chests.h"
#include "core/vocabulary/Tutorials.h"
#include "platform/text/NumberFormat.h"

namespace Chest {

void ChestOfferCard::OnEnabled() { Listen(chestClaimButton->onClick, &ChestOfferCard::Claim); }

void ChestOfferCard::Claim() {
    // Shut before the event goes out: a listener may call Initialize, which opens the button
    // again, and that must be the last word.
    chestClaimButton->SetInteractable(false);
    OnClaim();
}

void ChestOfferCard::Initialize(ChestType chestType) {
    chestClaimButton->SetInteractable(true);
    const ChestSystem::ChestBase* chest =
        chestCollection->GetChest(ChestContentType::Customization, chestType);
    // A type that the collection doesn't have hides the card and leaves its old content untouched.
    // A chest that is found also wakes a card that was hidden before.
    Object().SetActive(chest);
    if (!chest) return;
    chestBgImage->SetSprite(Background(chestType));
    chestImage->SetSprite(chest->chestSprite);
    chestHeaderImage->SetSprite(tierMapping->GetNameSprite(chestType));
    chestButtonImage->SetSprite(tierMapping->GetButtonSprite(chestType));
    chestNameLabel->SetText(GetChestName(chestType));
    itemCountLabel->SetText(ItemCountText(chest->GetCurrentRewardCount()));
    // The card effect multiplies the bolts of the chest: a boost of 1.5 on an upgradeAmount of 10
    // shows 15.
    const float boltBoost = Managers::EventManager::GetCardEffectValue(CardUpgradeType::BoltBoost);
    boltCountLabel->SetText("x" + ToText(boltBoost * static_cast<float>(chest->upgradeAmount)));
    // Chests hold none before the third car.
    boltParent->SetActive(reachedMaxLevelID->Value() > 2 &&
                          featureData->IsFeatureUnlocked(FeatureType::CardUpgrade));
    // The callback holds the chest by reference, so it is good only while this call runs.
    ShowTierRows(TierLabels(), *chest, [&](CustomizationTierType tier) { return TierText(*chest, tier); });
}

}  // namespace Chest
