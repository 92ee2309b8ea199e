/*
 * Drives the dungeon's level menu: choosing a level, entering it, or skipping it for its rewards.
 * UpdateVisuals redraws everything from the shared level parameters, the tickets and the reward
 * data, so each change of level ends with a call to it. Enter and Skip both ask DungeonTickets for
 * a key and go on in a callback, which may come after an ad. Entering leaves the key unspent,
 * while skipping spends it at once.
 */
#include <algorithm>

#include "core/data/levels/DungeonRewardData.h"
#include "core/hub/PipwhistleAPI.h"
#include "core/hub/events/Currencies.h"
#include "core/hub/events/Dungeon.h"
#include "core/hub/events/FormulaCar.h"
#include "core/hub/events/GameFlow.h"
#include "core/hub/events/OpenScreens.h"
#include "core/hub/events/Screens.h"
#include "core/interfaces/ICarModificationProvider.h"
#include "core/save/SaveSystem.h"
#include "core/screens/IInitializable.h"
#include "core/time/TimeLeft.h"
#include "core/util/FormatTime.h"
#include "core/vocabulary/Buttons.h"
#include "core/vocabulary/Screens.h"
#include "dungeon/DailyAwards.h"
#include "dungeon/DungeonRewardInfoPanel.h"
#include "dungeon/DungeonRewards.h"
#include "dungeon/DungeonTickets.h"
#include "platform/data/Registry.h"
#include "platform/tasks/Waits.h"
#include "platform/text/Format.h"
#include "platform/ui/Button.h"
#include "platform/ui/Image.h"
#include "platform/ui/Label.h"

namespace Hub = Managers::EventManager;
using Managers::SaveSystem;

/// Where the player chooses a level of the dungeon, and pays for it with a key or with an ad. What he has
/// mastered he may also skip, for the same price.
class DungeonMenuScreenController final : public Component, public Interfaces::IInitializable {
public:
    Ref<Button> enterButton, completeButton, nextDungeonButton, previousDungeonButton, infoButton,
        closeButton;
    Ref<SceneObject> completeButtonText, completeButtonLastLevelText, keyDisplayArea, rwDisplayArea;
    Ref<Label> dungeonLevelText, dungeonKeysResetRemainingTimeText, keyAmountText, rwAmountText,
        rewardAmountText;
    Ref<Image> dungeonImage;
    Ref<DungeonRewardInfoPanel> rewardInfoPanel;
    FIELDS(enterButton, completeButton, nextDungeonButton, previousDungeonButton, infoButton, closeButton,
           completeButtonText, completeButtonLastLevelText, keyDisplayArea, rwDisplayArea, dungeonLevelText,
           dungeonKeysResetRemainingTimeText, keyAmountText, rwAmountText, rewardAmountText, dungeonImage,
           rewardInfoPanel)

    void Initialize() override { UpdateVisuals(); }

private:
    void OnEnabled() override;
    void UpdateVisuals();

    void Enter();
    Task<> EnterDungeon();
    void Skip();
    void GiveRewards();
    void GoTo(int level);

    Inject<Interfaces::ICarModificationProvider> carModification{this};
    Inject<Interfaces::IDungeonDataProvider> dungeonData{this};
    Inject<DungeonTickets> tickets{this};
    Inject<GenericParameter<int>> currentDungeonLevelID{this, "CurrentDungeonLevelID"};
    Inject<GenericParameter<int>> reachedMaxDungeonLevelID{this, "ReachedMaxDungeonLevelID"};
    Inject<GenericParameter<int>> restoLastLvl{this, "restoLastLvl"};
    Inject<GenericParameter<std::string>> uiButtonType{this, "uiButtonType"};
};
REGISTER(DungeonMenuScreenController)

void DungeonMenuScreenController::OnEnabled() {
    Listen(enterButton->onClick, &DungeonMenuScreenController::Enter);
    Listen(completeButton->onClick, &DungeonMenuScreenController::Skip);
    // At the highest level this asks for one too many, and GoTo clamps it back.
    Listen(nextDungeonButton->onClick, [this] { GoTo(currentDungeonLevelID->Value() + 1); });
    Listen(previousDungeonButton->onClick, [this] { GoTo(currentDungeonLevelID->Value() - 1); });
    Listen(infoButton->onClick, [this] { rewardInfoPanel->Activate(); });
    Listen(closeButton->onClick, [] { Hub::HidePopupScreen(ScreenType::DungeonMenu); });
    // Comes after the rewards of the level below the highest were claimed, and undoes the step
    // down that GiveRewards made.
    Listen(Hub::ChangeDungeonMaxLevel, [this] { GoTo(reachedMaxDungeonLevelID->Value()); });
    // The provider moves the progress on first, so that the redraw shows the new state.
    Listen(Hub::NextDungeonLevel, [this] {
        dungeonData->CompleteDungeonLevel();
        UpdateVisuals();
    });
    TellTimeLeft(*this, &DungeonMenuScreenController::UpdateVisuals);  // midnight brings keys, too
}

// Changes nothing but the screen, so it may be called at any time and any number of times.
// Whatever alters keys, tickets or levels has to call it for the change to show.
void DungeonMenuScreenController::UpdateVisuals() {
    const DungeonJoinType join = tickets->JoinType();
    const int level = currentDungeonLevelID->Value(), highest = reachedMaxDungeonLevelID->Value();
    dungeonLevelText->SetText(
        Text::Format("{0}{1}", level, dungeonData->IsDungeonMaxLevel() ? " (Max)" : ""));
    dungeonImage->SetSprite(dungeonData->GetDungeonSprite());
    nextDungeonButton->Object().SetActive(level < highest);
    previousDungeonButton->Object().SetActive(level > 1);
    // With 1 as the highest level there is no mastered level that could pay, so skipping is not
    // offered.
    completeButton->Object().SetActive(highest > 1);
    // The two captions exclude each other. With 5 as the highest level, levels 1 to 4 show the
    // first and level 5 shows the second, because there the level below pays.
    completeButtonText->SetActive(level < highest);
    completeButtonLastLevelText->SetActive(level >= highest);
    rewardAmountText->SetText(Text::Format("{0} ITEMS", dungeonData->GetDungeonRewardData().GetItemAmount()));
    dungeonKeysResetRemainingTimeText->SetText(
        Utilities::FormatTime(DailyAwardSystem::GetRemainingTimeUntilReset()));
    // Without keys and tickets, both entering and skipping are blocked, as both need a key.
    completeButton->SetInteractable(join != DungeonJoinType::Locked);
    enterButton->SetInteractable(join != DungeonJoinType::Locked);
    // The ticket count shows only when an ad would pay. With keys in hand, or with nothing left,
    // the key count shows instead.
    keyDisplayArea->SetActive(join != DungeonJoinType::RW);
    rwDisplayArea->SetActive(join == DungeonJoinType::RW);
    keyAmountText->SetText(Text::Format("{0:F0}/2", Hub::GetTotalDungeonKeyAmount()));
    rwAmountText->SetText(Text::Format("{0}/2", tickets->Left()));
}

// Keeps the chosen level from 1 to the highest reached. With 5 reached, 6 becomes 5 and 0 becomes
// 1. The inner maximum matters when the highest is still 0, because clamp needs an upper bound
// that is not below the lower one. The choice is saved before the redraw.
void DungeonMenuScreenController::GoTo(int level) {
    currentDungeonLevelID->SetValue(std::clamp(level, 1, std::max(1, reachedMaxDungeonLevelID->Value())));
    SaveSystem::SaveCommonParameterAssets();
    UpdateVisuals();
}

// The ways in.

/// The key is spent when the level is done.
void DungeonMenuScreenController::Enter() {
    // GetKey runs the callback at once if there is a key, after a watched ad if there is a ticket,
    // and otherwise not at all.
    if (!Hub::IsRaceCarInTheWay()) tickets->GetKey(*this, [this] { EnterDungeon().Forget(); });
}

// Starts the run on the chosen level with a clean car. The conditions are checked after the wait,
// since the state may have changed meanwhile: of two calls that waited together, the second finds
// the mode active and stops.
Task<> DungeonMenuScreenController::EnterDungeon() {
    co_await Until([] { return Hub::GameStarted && !Hub::Transitioning; });
    const LevelData* level = dungeonData->GetCurrentDungeonLevelData();
    if (Hub::DungeonModeActive || !level) co_return;
    Hub::DungeonModeActive = true;  // now saves are those of the dungeon
    // Removes what an earlier try at this level saved, so that the run starts from the beginning.
    carModification->DeleteDungeonLevelDataSave(*level);
    Hub::CleanLoadedScreens();
    Hub::BuildDungeon();
}

void DungeonMenuScreenController::Skip() {
    // Checked here although GetKey does it too, so that no skip is tracked when there is nothing
    // to pay with.
    if (tickets->JoinType() == DungeonJoinType::Locked) return;
    // Taken before GetKey, because GiveRewards may lower the current level and the comparison
    // would then give another answer.
    const bool paysLevelBelow = currentDungeonLevelID->Value() == reachedMaxDungeonLevelID->Value();
    uiButtonType->SetValue(
        std::string(NameOf(paysLevelBelow ? ButtonTypeForAnalytics::restoRushCompleteLastLevelButton
                                          : ButtonTypeForAnalytics::restoRushCompleteButton)));
    // The level that pays: at level 5 of 5 it is 4, at level 3 of 5 it is 3. This and the button
    // type are set before the event is sent.
    restoLastLvl->SetValue(currentDungeonLevelID->Value() - (paysLevelBelow ? 1 : 0));
    PipwhistleAPI::TrackEvent("restoSkip");
    tickets->GetKey(*this, [this] {
        // After an ad, GetKey has just added a key, so this takes that one away again and the
        // balance stays as it was.
        Hub::SpendDungeonKey(1);
        GiveRewards();
    });
}

/// The highest level can't be skipped: the one below pays instead.
void DungeonMenuScreenController::GiveRewards() {
    if (currentDungeonLevelID->Value() == reachedMaxDungeonLevelID->Value()) {
        // The step down has to come before the rewards are opened, since they are drawn for the
        // current level. The flag then tells the rewards screen to bring the menu back to the
        // highest level when they are claimed.
        GoTo(currentDungeonLevelID->Value() - 1);
        Hub::CompletedLastDungeonLevel = true;
    }
    OpenDungeonRewards(*dungeonData, UI::Dungeon::GivenRewardType::Menu);
}
