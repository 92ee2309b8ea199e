/*
 * Reveals the rewards of a dungeon level card by card and lets the player claim them. The event
 * with the items starts Activate, which clears the old cards and launches Reveal, and the claim
 * button appears when that task is through. Claim then takes one of two ways by the stored reward
 * type: it ends a run, or it closes the popup over the menu.
 */
#include <algorithm>

#include "core/data/items/BaseInventoryItem.h"
#include "core/hub/SoundManager.h"
#include "core/hub/events/Dungeon.h"
#include "core/hub/events/Screens.h"
#include "core/hub/events/Sounds.h"
#include "core/screens/CanvasUtilities.h"
#include "core/vocabulary/Driving.h"
#include "core/vocabulary/Presentation.h"
#include "core/vocabulary/Screens.h"
#include "dungeon/DungeonRewards.h"
#include "inventory/chests/ChestItemDisplay.h"
#include "platform/assets/Template.h"
#include "platform/data/Registry.h"
#include "platform/objects/Copy.h"
#include "platform/objects/World.h"
#include "platform/tasks/Waits.h"
#include "platform/text/Format.h"
#include "platform/ui/Button.h"
#include "platform/ui/RectTransform.h"

namespace Hub = Managers::EventManager;
using InventorySystem::BaseInventoryItem;

/// Shows what a level of the dungeon gave, one thing after another. The driver has them already. Taking them
/// ends the run: the next level opens, and a key is spent.
class DungeonRewardsOpeningScreen final : public Component {
public:
    AssetRef<Template> item;
    Ref<RectTransform> contentPanel, scrollView;
    Ref<Button> claimButton;
    Ref<Label> levelCompletedText;
    FIELDS(item, contentPanel, scrollView, claimButton, levelCompletedText)

private:
    using Items = std::vector<const BaseInventoryItem*>;

    void OnEnabled() override {
        Listen(Hub::OpenDungeonRewards, &DungeonRewardsOpeningScreen::Activate);
        Listen(claimButton->onClick, &DungeonRewardsOpeningScreen::Claim);
    }
    void OnDisabled() override { _reveal.Cancel(); }

    void Activate(const Items& items, UI::Dungeon::GivenRewardType type) {
        _givenRewardType = type;
        // Hidden until all cards are out, so the rewards can't be claimed halfway through.
        claimButton->Object().SetActive(false);
        levelCompletedText->SetText(
            Text::Format("Level {0} completed!", dungeonData->GetCurrentDungeonLevelID()));
        for (SceneObject* card : contentPanel->Object().Children()) World::Destroy(card);
        // Undoes the scrolling of the last time, so the first cards are in view.
        contentPanel->SetAnchoredPosition({0, 0});
        Items sorted = items;
        // Sorts by rising tier, so the highest comes last. Items of the same tier keep the order
        // in which they were drawn.
        std::ranges::stable_sort(sorted, {}, &BaseInventoryItem::Tier);
        // Gives this reveal a token of its own, which OnDisabled cancels when the screen goes
        // away.
        _reveal.Renew();
        Reveal(std::move(sorted), _reveal.Token()).Forget();
    }
    // Takes its items by value, because the task outlives the call that started it. With 5 items
    // the pauses add up to 0.3 + 5 * 0.3 = 1.8 seconds before the button appears.
    Task<> Reveal(Items items, CancelToken token) {
        constexpr float pause = 0.3f;  // seconds
        co_await Seconds(pause, token);
        for (const BaseInventoryItem* each : items) {
            Copy(item->Root(), &contentPanel->Object())
                .Need<InventorySystem::ChestItemDisplay>()
                .Initialize(*each);
            // Has to come before KeepInView, which reads the height of the panel with the new card
            // in it.
            Utilities::CanvasUtilities::LayoutArranger(contentPanel.Get());
            KeepInView();
            Managers::SoundManager::PlaySound(SoundType::CardFlip);
            Hub::HapticPulse(QX::Haptic::HapticType::Light);
            co_await Seconds(pause, token);
        }
        claimButton->SetInteractable(true);
        // Claim made the button inert the last time, so it needs both calls to work again.
        claimButton->Object().SetActive(true);
    }
    void KeepInView() {
        constexpr float margin = 17;
        // A panel 500 high in a view of 400 overflows by 100 and scrolls to 117, margin included.
        // While everything fits, the panel stays at its place.
        const float overflow = contentPanel->Height() - scrollView->Height();
        if (overflow <= 0) return;
        // The last scroll may still be running, and two of them would pull the panel to different
        // places.
        _scroll.Kill();
        _scroll = Tween::Value(contentPanel, &RectTransform::AnchoredPosition,
                               &RectTransform::SetAnchoredPosition, {0, overflow + margin}, 0.15f);
    }

    void Claim() {
        claimButton->SetInteractable(false);  // once
        if (std::exchange(_givenRewardType, {}) == UI::Dungeon::GivenRewardType::Dungeon) {
            // Relies on the mark that DungeonManager saved when these rewards were opened. Without
            // it, no level is completed and no key is spent.
            CompleteRewardedLevel(*dungeonData);
            LeaveDungeon();
            return Hub::DungeonLevelCompleted();
        }
        // Reading the flag also clears it, so the menu jumps to its highest level once and not
        // after a later skip of another level.
        if (std::exchange(Hub::CompletedLastDungeonLevel, false)) Hub::ChangeDungeonMaxLevel();
        Hub::HidePopupScreen(ScreenType::DungeonRewards);
    }

    Inject<Interfaces::IDungeonDataProvider> dungeonData{this};
    CancelSource _reveal;
    Tween _scroll;
    UI::Dungeon::GivenRewardType _givenRewardType{};
};
REGISTER(DungeonRewardsOpeningScreen)
