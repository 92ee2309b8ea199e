/*
 * Fills a scrolling list with a row for each collection level, showing the drop rate of the card
 * tiers there and marking the player's level. Each time the panel begins to show, Initialize adds
 * the rows still lacking, fills all of them anew and scrolls to the player's level. Rows are kept
 * between showings, so a level gained meanwhile is seen at the next one.
 */
#include <algorithm>

#include "cards/CardPanelBase.h"
#include "cards/CardUpgradeDatabaseSO.h"
#include "cards/CardUpgradeMappingSO.h"
#include "core/hub/events/Cards.h"
#include "core/screens/CanvasUtilities.h"
#include "platform/assets/Template.h"
#include "platform/data/Registry.h"
#include "platform/objects/Copy.h"
#include "platform/text/Format.h"
#include "platform/ui/Image.h"
#include "platform/ui/Label.h"
#include "platform/ui/RectTransform.h"
#include "platform/ui/ScrollView.h"

namespace Hub = Managers::EventManager;

namespace CardUpgradeSystem {

/// How likely cards of a tier are on a level of the collection.
struct TierRateItem {
    CardTierType tierType{};
    Ref<Image> cardImage;
    Ref<Label> tierText, rateText;
    FIELDS(tierType, cardImage, tierText, rateText)
};

/// A level of the collection in the list.
class CollectionInfoItem final : public Component {
public:
    Ref<Label> levelText;
    Ref<SceneObject> selectionObject;  // on the player's level
    std::vector<TierRateItem> tierRateItems;
    FIELDS(levelText, selectionObject, tierRateItems)

    void Initialize(int level);

private:
    Inject<CardUpgradeDatabaseSO> cardUpgradeDatabase{this};
    Inject<CardUpgradeMappingSO> cardUpgradeMapping{this};
};
REGISTER(CollectionInfoItem)

void CollectionInfoItem::Initialize(int level) {
    levelText->SetText(Text::FormatLocal("LVL {0}", level));
    selectionObject->SetActive(level == Hub::GetCollectionLevel());
    for (const TierRateItem& item : tierRateItems) {
        const float rate = cardUpgradeDatabase->GetDropRateByTier(level, item.tierType);
        // A tier that cannot drop on this level loses its picture, though its texts are still set,
        // the rate as 0.0%.
        item.cardImage->Object().SetActive(rate > 0);
        item.cardImage->SetSprite(cardUpgradeMapping->GetCardUnlockedTierSprite(item.tierType));
        item.tierText->SetText(CardUpgradeDatabaseSO::FormatTierType(item.tierType));
        item.rateText->SetText(Text::FormatLocal("{0:F1}%", rate));
    }
}

/// Shows what each level of the collection brings.
class CardCollectionPanel final : public CardPanelBase {
public:
    int totalLevels = 20;
    AssetRef<Template> row;
    Ref<ScrollView> scrollRect;
    FIELDS_AFTER(CardPanelBase, totalLevels, row, scrollRect)

private:
    void Initialize() override;
    /// Into the middle of the window, where the list reaches so far.
    void ScrollToLevel(int level);
    // In order of level: index 0 is level 1.
    std::vector<Ref<CollectionInfoItem>> _items;
};
REGISTER(CardCollectionPanel)

void CardCollectionPanel::Initialize() {
    // Copies are made only up to the number wanted, so a second showing adds none.
    while (static_cast<int>(_items.size()) < totalLevels)
        _items.emplace_back(
            Copy(row->Root(), &scrollRect->content->Object()).GetComponent<CollectionInfoItem>());
    for (int level = 1; const Ref<CollectionInfoItem> item : _items) item->Initialize(level++);
    ScrollToLevel(Hub::GetCollectionLevel());
}

void CardCollectionPanel::ScrollToLevel(int level) {
    RectTransform& content = *scrollRect->content;
    // Comes before the heights are read, since rows may have been copied in just now.
    Utilities::CanvasUtilities::LayoutArranger(&content);
    const float window = scrollRect->View().Height();
    // The centre of the level's row, taking all rows as equally high. With 20 levels in a content
    // of 2000, level 10 has its middle at 950.
    const float middle = content.Height() * (level - 0.5f) / totalLevels;
    // Is 0 when the list is shorter than the window, which also keeps the upper bound of the clamp
    // from falling below the lower.
    const float most = std::max(0.0f, content.Height() - window);
    // Movement left from an earlier drag could otherwise carry the list away from the new
    // position.
    scrollRect->StopMovement();
    // With a window of 600 and a content of 2000, level 10 gives 650, level 1 gives -250 and stays
    // at 0, and level 20 gives 1650 and stops at 1400.
    content.SetAnchoredPosition({0, std::clamp(middle - window / 2, 0.0f, most)});
}

}  // namespace CardUpgradeSystem
