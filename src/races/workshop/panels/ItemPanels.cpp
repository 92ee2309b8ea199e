/*
 * Carries the player from a won race to the next item. A win sets a stored flag; the progress
 * screen counts that win, clears the flag and runs the bar from the old value to the new. Below
 * 100 the way goes on to the upgrade area, from 100 on to the reward screen, where a watched video
 * unlocks the item. The two panels work on the progress in ItemProgressDataSO, which goes back to
 * zero when the reward screen is left.
 */
#include "core/hub/RaceEventManager.h"
#include "core/vocabulary/Races.h"
#include "platform/data/Registry.h"
#include "platform/motion/Sequence.h"
#include "platform/text/Format.h"
#include "platform/ui/Button.h"
#include "platform/ui/Image.h"
#include "platform/ui/Label.h"
#include "races/workshop/data/ItemProgressDataSO.h"
#include "races/workshop/panels/Widgets.h"

using RaceHub = RaceMechanics::Scripts::Managers::EventManager;

namespace RaceMechanics::Scripts::UI {

using Scriptables::ItemProgressDataSO;

/// After a won race: how far it is to the next item.
class ItemProgressPanel final : public Component {
public:
    Ref<Image> progressImage;
    Ref<Label> percentageText;
    Ref<SceneObject> newItemText;
    FIELDS(progressImage, percentageText, newItemText)

private:
    /// A won race that didn't come here, since the game ended before, counts all the same.
    static Scriptables::Stored<bool> IsMissing() { return {"ItemProgressIsMissing"}; }

    // A flag still set here comes from a win whose progress was never shown, so it is counted now,
    // without the animation.
    void OnCreated() override {
        if (IsMissing()) Count();
    }
    void OnEnabled() override {
        Listen(RaceHub::LevelCompleted, [] { IsMissing() = true; });
        Listen(RaceHub::OnChangeScreen, [this](UIScreenType newScreen) {
            if (newScreen == UIScreenType::ITEMPROGRESSPANEL) ShowProgress();
        });
    }
    // Adding and clearing belong together: a flag left set would count the same win again at the
    // next OnCreated().
    static void Count() {
        ItemProgressDataSO::Instance().AddProgress();
        IsMissing() = false;
    }

    void ShowProgress() {
        auto& data = ItemProgressDataSO::Instance();
        // Read before Count() changes it, so that the bar starts from the old value. With 40
        // before and 60 after, the fill goes from 0.4 to 0.6 within a second, and 59.9 on the way
        // reads 59%.
        const float before = std::clamp<float>(data.GetCurrentProgress(), 0, 100);
        Count();
        const auto show = [this](float percent) {
            progressImage->SetFillAmount(percent / 100);
            percentageText->SetText(Text::Format("{0}%", static_cast<int>(percent)));
        };
        Pop(*progressImage->Object().Parent());
        Pop(*newItemText);
        Sequence()
            .Append(Tween::Value(this, show, before, data.GetCurrentProgress(), 1))
            .Interval(0.4f)
            .Call(this, &ItemProgressPanel::GoOn);
    }

    void GoOn() {
        if (ItemProgressDataSO::Instance().GetCurrentProgress() < 100) return GoToUpgradeArea();
        RaceHub::OnChangeScreen(UIScreenType::ITEMREWARDPANEL);
    }
};
REGISTER(ItemProgressPanel)

/// The item, which the player gets for a video, or leaves.
class ItemRewardPanel final : public Component {
public:
    struct Display {
        std::string kind;  // which stands in the item's name
        std::string text;
        Ref<SceneObject> object;
        Ref<Image> image;
        FIELDS(kind, text, object, image)
    };
    std::vector<Display> displays;
    Ref<Label> rewardTypeText;
    Ref<SceneObject> rewardedHolder;
    Ref<RewardedButton> claimButton;
    Ref<Button> loseItButton;
    FIELDS(displays, rewardTypeText, rewardedHolder, claimButton, loseItButton)

private:
    void OnEnabled() override;
    void ShowItem();
    void OnRewarded(bool isWatched);
    void Leave();

    Inject<Random> random{this};
    Ref<Scriptables::CustomizationData> _rewardedItem;
};
REGISTER(ItemRewardPanel)

void ItemRewardPanel::OnEnabled() {
    Listen(loseItButton->onClick, &ItemRewardPanel::Leave);
    Listen(claimButton->OnRewarded, &ItemRewardPanel::OnRewarded);
    Listen(RaceHub::OnChangeScreen, [this](UIScreenType newScreen) {
        if (newScreen == UIScreenType::ITEMREWARDPANEL) ShowItem();
    });
}

void ItemRewardPanel::ShowItem() {
    _rewardedItem = ItemProgressDataSO::Instance().GetRewardedItem(*random);
    // With nothing to give, the screen is left at once, and the progress still goes back to zero.
    if (!_rewardedItem) return Leave();
    for (const auto& [kind, text, object, image] : displays) {
        // Matches a part of the name: the kind "Neon" fits the item "Neon_1". The loop runs on
        // after a match, because the other displays must be hidden.
        const bool isIt = _rewardedItem->SaveName.find(kind) != std::string::npos;
        object->SetActive(isIt);
        if (!isIt) continue;
        rewardTypeText->SetText(text);
        if (!_rewardedItem->MenuSprite.IsEmpty()) image->SetSprite(_rewardedItem->MenuSprite);
        image->SetColour(_rewardedItem->ShopColor);
    }
    Pop(*rewardedHolder);
    Pop(rewardTypeText->Object());
    Reveal(*loseItButton);
    claimButton->Offer();
}

void ItemRewardPanel::OnRewarded(bool isWatched) {
    // The item's catalogue isn't known here, so each is asked by name; one that gives null is
    // passed over.
    const auto unlock = [this](auto& catalogue) {
        if (auto* item = catalogue.GetBySaveName(_rewardedItem->SaveName)) catalogue.Unlock(*item);
    };
    if (isWatched) {
        unlock(Scriptables::CarColorDataSO::Instance());
        unlock(Scriptables::WheelDataSo::Instance());
        unlock(Scriptables::NeonDataSO::Instance());
    }
    Leave();
}

void ItemRewardPanel::Leave() {
    // If the game ends before, the next win leads here.
    ItemProgressDataSO::Instance().GetCurrentProgress() = 0;
    // Both buttons go dead for the second before the screen changes, so that no further tap starts
    // a video or leaves again.
    claimButton->Withdraw();
    Retire(*loseItButton);
    Tween::After(1).Of(this).OnComplete([] { GoToUpgradeArea(); });
}

}  // namespace RaceMechanics::Scripts::UI
