/*
 * Plays the opening of one chest or of many, as an animation over a result that is already
 * settled. Activate and ActivateAll sort the items and choose which cards get the extra effect,
 * Begin resets the panel, and the coroutine Reveal deals the cards out. The claim button stops the
 * dealing and decides what follows: the second opening, the next chest in the queue, or the way
 * back to the main screen. _doubleChestTriggered and _doubleChestState carry the doubling from one
 * opening to the next.
 */
#include <algorithm>
#include <set>

#include "core/data/items/BaseInventoryItem.h"
#include "core/hub/InventoryEventManager.h"
#include "core/hub/QXButton.h"
#include "core/hub/SoundManager.h"
#include "core/hub/events/Chests.h"
#include "core/hub/events/OpenScreens.h"
#include "core/hub/events/Screens.h"
#include "core/hub/events/Sounds.h"
#include "core/hub/events/Tutorials.h"
#include "core/interfaces/IGameSettingsProvider.h"
#include "core/screens/CanvasUtilities.h"
#include "core/vocabulary/Chests.h"
#include "core/vocabulary/Driving.h"
#include "core/vocabulary/Presentation.h"
#include "core/vocabulary/Screens.h"
#include "core/vocabulary/Tutorials.h"
#include "inventory/chests/ChestItemDisplay.h"
#include "inventory/items/ItemLooks.h"
#include "platform/assets/Template.h"
#include "platform/data/Registry.h"
#include "platform/motion/Animator.h"
#include "platform/objects/Copy.h"
#include "platform/objects/World.h"
#include "platform/random/Random.h"
#include "platform/tasks/Waits.h"
#include "platform/ui/LayoutGroups.h"
#include "platform/ui/RectTransform.h"

namespace Hub = Managers::EventManager;
using InventoryHub = InventorySystem::InventoryEventManager;
using Utilities::CanvasUtilities;

namespace InventorySystem {

/// Shows what came out of the driver's chests, card by card. It is his already: who leaves early loses
/// nothing.
class ChestOpeningPanel final : public Component {
public:
    AssetRef<Template> itemTemplate;
    Ref<RectTransform> _contentPanel, _scrollView;
    Ref<GridLayoutGroup> _gridLayoutGroup;
    Ref<QXButton> _claimButton, _closeButton;
    Ref<Label> _claimText;
    Ref<SceneObject> doubleChestTriggeredObject, doubleChestStateObject;
    Ref<Animator> chest;
    std::vector<Ref<Graphic>> painted;  // in the chest's colour
    Ref<Sparks> sparks;                 // out of the chest
    FIELDS(itemTemplate, _contentPanel, _scrollView, _gridLayoutGroup, _claimButton, _closeButton, _claimText,
           doubleChestTriggeredObject, doubleChestStateObject, chest, painted, sparks)

private:
    using Items = std::vector<const BaseInventoryItem*>;

    void OnEnabled() override;
    void OnDisabled() override;

    void Activate(const Items& items, ChestType type, bool isExtraItem, bool isDoubleChest);
    void ActivateAll(const Items& items, const std::vector<int>& perChestCounts,
                     const std::vector<bool>& perChestExtras);
    void Begin(bool isDoubleChest, Colour colour);
    Task<> Reveal(Items items, std::set<int> extraItems, bool isAll, CancelToken token);
    void MakeRoomFor(int cards);
    void ShowItem(const BaseInventoryItem& item, bool isExtraItem);
    void ScrollToEnd();
    void ShowClaim(const char* text);

    void ClaimButtonAction();
    void CloseButtonAction();
    void DoubleChestFunction();
    bool IsNextChestOffered() const;
    bool IsTutorialDone() const;
    std::vector<RectTransform*> GetVisibleCards() const;

    Inject<Interfaces::IGameSettingsProvider> gameSettings{this};
    Inject<Random> random{this};
    // Belongs to the running Reveal: renewed by Begin, cancelled by a claim or when the panel is
    // disabled.
    CancelSource _reveal;
    Tween _scroll;
    bool _isChestOpening = false;
    bool _doubleChestTriggered = false;  // what is shown opens once more
    bool _doubleChestState = false;      // the next is opened for the second time
};
REGISTER(ChestOpeningPanel)

void ChestOpeningPanel::OnEnabled() {
    Listen(InventoryHub::OnChestOpened, &ChestOpeningPanel::Activate);
    Listen(InventoryHub::OnAllChestsOpened, &ChestOpeningPanel::ActivateAll);
    Listen(InventoryHub::IsChestOpening, [this] { return _isChestOpening; });
    Listen(Hub::DoubleChestTriggerAnimationCompleted, &ChestOpeningPanel::DoubleChestFunction);
    Listen(_claimButton->onClick, &ChestOpeningPanel::ClaimButtonAction);
    Listen(_closeButton->onClick, &ChestOpeningPanel::CloseButtonAction);
}

// Reveal uses this panel's parts after each wait, so it must not go on once the panel is off.
void ChestOpeningPanel::OnDisabled() {
    _reveal.Cancel();
    _isChestOpening = _doubleChestState = false;
}

void ChestOpeningPanel::Activate(const Items& items, ChestType type, bool isExtraItem, bool isDoubleChest) {
    Begin(isDoubleChest, UIUtils::GetChestVisual(type).ChestColor);
    _closeButton->Object().SetActive(true);
    Items sorted = items;
    // Lowest tier first, so the best card comes last. Items of the same tier keep the order in
    // which they were drawn.
    std::ranges::stable_sort(sorted, std::less(), &BaseInventoryItem::Tier);
    std::set<int> extraItems;
    // The container tells that there was one more item, not which, so any of the cards may get the
    // effect.
    if (isExtraItem) extraItems.insert(random->Range(0, static_cast<int>(items.size())));
    Reveal(std::move(sorted), std::move(extraItems), false, _reveal.Token()).Forget();
}

void ChestOpeningPanel::ActivateAll(const Items& items, const std::vector<int>& perChestCounts,
                                    const std::vector<bool>& perChestExtras) {
    Items sorted = items;
    // Best first here, unlike for a single chest, and the front item then gives the panel its
    // colour.
    std::ranges::stable_sort(sorted, std::greater(), &BaseInventoryItem::Tier);
    std::set<int> extraItems;
    int start = 0;
    // Walks the counts as ranges that follow each other: {3, 4} gives 0 to 3, then 3 to 7. A chest
    // without items is passed over, as there is no number to draw from an empty range.
    for (size_t i = 0; i < perChestCounts.size(); i++) {
        const int end = start + perChestCounts[i];
        if (perChestExtras[i] && end > start) extraItems.insert(random->Range(start, end));
        start = end;
    }
    Begin(InventoryHub::HasExtraChest(),
          ItemTierUtils::GetColorForTier(sorted.empty() ? ItemTierType::COMMON : sorted.front()->Tier));
    // There is no need for the close button here, since Reveal shows the claim button before the
    // first card.
    _closeButton->Object().SetActive(false);
    Reveal(std::move(sorted), std::move(extraItems), true, _reveal.Token()).Forget();
}

// Has to run before the caller takes the token for Reveal, because it renews the source that the
// token comes from.
void ChestOpeningPanel::Begin(bool isDoubleChest, Colour colour) {
    _reveal.Renew();
    // Shown and used up in one step, so the mark for a second opening lasts for a single opening.
    doubleChestStateObject->SetActive(std::exchange(_doubleChestState, false));
    doubleChestTriggeredObject->SetActive(false);
    _doubleChestTriggered = isDoubleChest;
    _isChestOpening = true;
    _claimButton->Object().SetActive(false);
    for (SceneObject* card : _contentPanel->Object().Children()) World::Destroy(card);
    // A scroll still running from the last opening would pull the content away from the start
    // position set next.
    _scroll.Kill();
    _contentPanel->SetAnchoredPosition({0, 0});
    for (const Ref<Graphic>& part : painted) part->SetColour(colour);
    chest->SetTrigger("Open");
    Managers::SoundManager::PlaySound(SoundType::ChestShake);
}

// The lists are taken by value because the coroutine outlives the caller's locals. For one chest
// with 4 items the cards come at 0.3, 0.6, 0.9 and 1.2 seconds, and the claim button at 1.5.
Task<> ChestOpeningPanel::Reveal(Items items, std::set<int> extraItems, bool isAll, CancelToken token) {
    constexpr float pause = 0.3f;  // seconds
    co_await Seconds(pause, token);
    Managers::SoundManager::PlaySound(SoundType::ChestOpen);
    sparks->Burst(70);
    // With many chests the player need not wait: 100 cards would take 30 seconds.
    if (isAll) ShowClaim("CLAIM");
    MakeRoomFor(static_cast<int>(items.size()));
    int number = 0;
    for (const BaseInventoryItem* item : items) {
        ShowItem(*item, extraItems.contains(number++));
        co_await Seconds(pause, token);
    }
    if (!isAll) ShowClaim(IsNextChestOffered() ? "NEXT" : "CLAIM");
}

/// In the middle, as if all were there already: so none moves when the next one comes.
void ChestOpeningPanel::MakeRoomFor(int cards) {
    constexpr float overhang = 24;  // of what stands on a card's upper edge
    // Four cards make a square of 2 by 2, others up to three columns: 5 cards give 3 columns and
    // (5 + 2) / 3 = 2 rows. The lower bound of 1 keeps the division valid when there are no cards.
    const int columns = cards == 4 ? 2 : std::clamp(cards, 1, 3);
    const glm::vec2 cells(columns, (cards + columns - 1) / columns);
    // Counts a gap after each cell, one too many in each direction, which `spare` gives back.
    // Three cells of 100 with gaps of 10 make 330; in a view of 400 that leaves 400 - 330 + 10 =
    // 80, so 40 on the left.
    const glm::vec2 length = cells * (_gridLayoutGroup->cellSize + _gridLayoutGroup->spacing);
    const glm::vec2 spare = _scrollView->Size() - length + _gridLayoutGroup->spacing;
    _gridLayoutGroup->constraintCount = columns;
    _gridLayoutGroup->padding.left = spare.x / 2;
    _gridLayoutGroup->padding.top = std::max(overhang, spare.y / 2);
}

void ChestOpeningPanel::ShowItem(const BaseInventoryItem& item, bool isExtraItem) {
    auto& card = Copy(itemTemplate->Root(), &_contentPanel->Object()).Need<ChestItemDisplay>();
    card.Initialize(item);
    card.SetExtraItemEffect(isExtraItem);
    // The layout has to be up to date first: LeapFrom converts the point relative to the card's
    // place, and ScrollToEnd reads the height of the content.
    CanvasUtilities::LayoutArranger(_contentPanel.Get());
    card.LeapFrom(sparks->Place().Position());
    ScrollToEnd();
    Managers::SoundManager::PlaySound(SoundType::CardFlip);
    if (item.Tier >= ItemTierType::EPIC)
        Managers::SoundManager::PlaySound(item.Tier == ItemTierType::EPIC ? SoundType::CardEpic
                                                                          : SoundType::CardLegendary);
    Hub::HapticPulse(QX::Haptic::HapticType::Light);
}

void ChestOpeningPanel::ScrollToEnd() {
    constexpr float margin = 17;
    // Nothing moves while the cards fit. Content of 500 in a view of 400 overflows by 100 and
    // scrolls to 117.
    const float overflow = _contentPanel->Height() - _scrollView->Height();
    if (overflow <= 0) return;
    _scroll.Kill();
    _scroll = Tween::Value(_contentPanel, &RectTransform::AnchoredPosition,
                           &RectTransform::SetAnchoredPosition, {0, overflow + margin}, 0.15f);
}

// The text is just a label. ClaimButtonAction works out for itself what a press does.
void ChestOpeningPanel::ShowClaim(const char* text) {
    _claimText->SetText(text);
    _claimButton->Object().SetActive(true);
    Tween::Punch(_claimButton, Moved::Scale, glm::vec3(0.15f), 0.3f);
}

// A doubled chest goes before all else: its effect is shown, and the opening goes on when
// DoubleChestTriggerAnimationCompleted arrives. After that comes the next chest in the queue, and
// last the claim, which hands over the visible cards before the screen changes.
void ChestOpeningPanel::ClaimButtonAction() {
    _reveal.Cancel();
    _isChestOpening = false;
    _claimButton->Object().SetActive(false);
    _closeButton->Object().SetActive(false);
    _doubleChestState = _doubleChestTriggered;
    if (_doubleChestTriggered) {
        Managers::SoundManager::PlaySound(SoundType::CardLegendary);
        return doubleChestTriggeredObject->SetActive(true);
    }
    if (IsNextChestOffered()) return InventoryHub::ActivateChestQueue();
    Hub::OnChestClaimed(GetVisibleCards(), ChestContentType::Driver);
    CloseButtonAction();
}

void ChestOpeningPanel::CloseButtonAction() { Hub::ChangeScreen(Hub::RecentMainScreen); }

/// The chests that open twice are still in the queue.
void ChestOpeningPanel::DoubleChestFunction() {
    // A filled list of extra chests means that many were opened at once, so the second round is
    // also for many; otherwise it is the single doubled chest.
    if (!InventoryHub::HasExtraChest()) return InventoryHub::OpenDoubledChest();
    InventoryHub::ClearExtraChests();
    InventoryHub::ActivateAllChestOpen(true);
}

// A chest that waits for its second opening is still queued, so it counts as a next chest too.
bool ChestOpeningPanel::IsNextChestOffered() const {
    return InventoryHub::HasChestQueue() && IsTutorialDone() && Hub::RecentMainScreen != ScreenType::Shop;
}

bool ChestOpeningPanel::IsTutorialDone() const {
    return gameSettings->IsTutorialSkipped() || Hub::IsTutorialCompleted(TutorialType::InventoryInside);
}

// Leaves out cards that are scrolled wholly out of view. The pointers hold until the next Begin,
// which destroys the cards.
std::vector<RectTransform*> ChestOpeningPanel::GetVisibleCards() const {
    const auto placeOf = [](const RectTransform& rect) {
        const std::array<glm::vec3, 4> corners = rect.WorldCorners();
        return Area(corners[0], corners[2]);
    };
    std::vector<RectTransform*> cards;
    for (SceneObject* card : _contentPanel->Object().Children()) {
        auto* rect = card->GetComponent<RectTransform>();
        if (card->IsActive() && !placeOf(*rect).Within(placeOf(*_scrollView)).IsEmpty())
            cards.push_back(rect);
    }
    return cards;
}

}  // namespace InventorySystem
