/*
 * Shows the result of a won race and hands out the reward. LevelCompleted notes the reward as
 * owed, and the WIN screen makes Show fill the panel and keep the amount in _winReward. The
 * continue button and the rewarded video both end in Pay, which clears the debt, starts the coins
 * and moves on to the next screen after a delay.
 */
#include <DeveloperBuild.h>

#include <algorithm>

#include "core/hub/RaceEventManager.h"
#include "core/screens/CanvasUtilities.h"
#include "core/vocabulary/Races.h"
#include "platform/data/Registry.h"
#include "platform/input/Input.h"
#include "platform/text/NumberFormat.h"
#include "platform/ui/Button.h"
#include "platform/ui/Image.h"
#include "platform/ui/Label.h"
#include "platform/ui/RectTransform.h"
#include "races/rival/flow/RaceManager.h"
#include "races/rival/scene/SceneLoader.h"
#include "races/workshop/data/ItemProgressDataSO.h"
#include "races/workshop/hud/CurrencyTweener.h"
#include "races/workshop/panels/Widgets.h"
#include "races/workshop/text/GameUtil.h"

using RaceHub = RaceMechanics::Scripts::Managers::EventManager;

namespace RaceMechanics::Scripts::UI {

/// At the end of a won race of the workshop: the player's place, and money for it.
class WinPanel final : public Component {
public:
    Ref<SceneObject> levelRewardLayout;
    Ref<Image> rankImage;
    Sprite goldSprite, silverSprite, bronzeSprite;
    Ref<Label> playerRankText, rewardText;
    Ref<Button> tapToContinueButton;
    Ref<RectTransform> tapToContinueMoneyIcon, rwMoneyIcon;  // where the coins come from
    Ref<RewardedButton> rwButton;
    FIELDS(levelRewardLayout, rankImage, goldSprite, silverSprite, bronzeSprite, playerRankText, rewardText,
           tapToContinueButton, tapToContinueMoneyIcon, rwMoneyIcon, rwButton)

private:
    void OnEnabled() override {
        Listen(tapToContinueButton->onClick, [this] { Pay(_winReward, *tapToContinueMoneyIcon); });
        Listen(rwButton->OnRewarded, [this](bool isWatched) {
            // A video that wasn't watched pays the same as the continue button, with the coins
            // starting from that button's icon.
            isWatched ? Pay(videoMoney, *rwMoneyIcon) : Pay(_winReward, *tapToContinueMoneyIcon);
        });
        // Noted as soon as the race ends, before any tap. Pay sets it back to 0 when it hands the
        // money to the animation.
        Listen(RaceHub::LevelCompleted, [this] { CurrencyTweener::Owed() = PlayerPlace().reward; });
        Listen(RaceHub::OnChangeScreen, [this](UIScreenType newScreen) {
            if (newScreen == UIScreenType::WIN) Show();
        });
    }
    void OnFrame() override {
        if (DEVELOPER_BUILD && Input::KeyDown(Key('r'))) SceneLoader::LoadRace();
    }

    struct Place {
        // Refers to a sprite of the panel, so a Place mustn't outlive the panel.
        const Sprite& badge;
        int reward, difficulty;
    };
    Place PlayerPlace() const {
        const Place places[] = {
            {goldSprite, 100, 1}, {silverSprite, 95, -1}, {bronzeSprite, 90, -1}, {bronzeSprite, 85, -1}};
        const int rank = PlayerRank();
        // Rank 1 takes entry 0: gold, 100 and a step up in difficulty. Rank 3 takes entry 2, with
        // 90. Any other rank, also the 0 that PlayerRank gives without a RaceManager, takes the
        // last entry: bronze, 85 and a step down.
        return places[rank >= 1 && rank <= 3 ? rank - 1 : 3];
    }
    static int PlayerRank() {
        const auto* race = RaceManager::Instance();
        return race ? race->PlayerRank : 0;
    }

    void Show() {
        const Place place = PlayerPlace();
        // Kept for the click handlers, so that they pay the amount that the text shows.
        _winReward = place.reward;
        // How good the next rivals should be. They don't go by it yet.
        Scriptables::Stored<int> difficulty("AIRollChangeAmount");
        // The assignment also stores the value. From 2 a first place leads to 3, another one
        // leaves it at 3, and a second place brings it back to 2.
        difficulty = std::clamp(difficulty + place.difficulty, -3, 3);

        rankImage->SetSprite(place.badge);
        playerRankText->SetText(Extensions::ExtensionMethods::GetOrdinal(PlayerRank()));
        rewardText->SetText(ToText(_winReward));
        ::Utilities::CanvasUtilities::LayoutArranger(levelRewardLayout);
        Pop(rankImage->Object());
        Pop(playerRankText->Object());
        Reveal(*tapToContinueButton);
        rwButton->Offer();
    }

    void Pay(int money, const RectTransform& icon) {
        // Both ways out are withdrawn before the money moves, so that a second tap during the
        // delay isn't paid again.
        Retire(*tapToContinueButton);
        rwButton->Withdraw();
        CurrencyTweener::Owed() = 0;  // from now on its coins are
        Ref(CurrencyTweener::Instance())->Animate(icon, money);
        Tween::After(1.5f).Of(this).OnComplete(this, [] {
            // Items that are still available come first. With a count of 0 the player goes
            // straight to the upgrade area, whose screen is announced before it is opened, as
            // UpgradeAreaButton::OpenButton does too.
            if (Scriptables::ItemProgressDataSO::TotalAvailableItemCount() > 0)
                return RaceHub::OnChangeScreen(UIScreenType::ITEMPROGRESSPANEL);
            RaceHub::OnChangeScreen(UIScreenType::UPGRADEAREA);
            RaceHub::OpenUpgradeArea();
        });
    }

    int _winReward = 0;
};
REGISTER(WinPanel)

}  // namespace RaceMechanics::Scripts::UI
