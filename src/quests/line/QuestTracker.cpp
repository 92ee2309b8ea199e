/*
 * Shows the current quest and its group on the road and lets the player claim rewards.
 * QuestTracker asks the hub anew for the current quest whenever something may have changed it, and
 * hands it to QuestView, which writes the flags straight into the quest manager's data. Claim and
 * CompleteGoState set a flag first and raise CompleteQuest afterwards; that makes the manager save
 * and the tracker fill itself again with whichever quest is open then.
 */
#include <algorithm>
#include <cmath>

#include "core/data/looks/UISpriteMappingSO.h"
#include "core/hub/QuestEventManager.h"
#include "core/hub/events/Currencies.h"
#include "core/hub/events/GameFlow.h"
#include "core/hub/events/Garages.h"
#include "core/hub/events/LiveEvents.h"
#include "core/hub/events/OpenScreens.h"
#include "core/interfaces/ICurrencyFlyActionHandler.h"
#include "core/parameters/GenericParameter.h"
#include "core/util/CurrencyFormatter.h"
#include "platform/data/Registry.h"
#include "platform/motion/MethodCall.h"
#include "platform/motion/Tween.h"
#include "platform/objects/Component.h"
#include "platform/text/Format.h"
#include "platform/ui/Button.h"
#include "platform/ui/CanvasGroup.h"
#include "platform/ui/Image.h"
#include "platform/ui/Label.h"
#include "quests/line/QuestDatabaseSO.h"

namespace Hub = Managers::EventManager;
using Scriptables::UISpriteMappingSO;

namespace QuestSystem {

/// The card of the current quest. It has three faces: how far the player is, the reward to claim, and the way
/// to the garage that the last quest of some groups ends with.
class QuestView final : public Component {
public:
    Ref<ICurrencyFlyActionHandler> currencyFlyActionHandler;
    Ref<Button> helpButton, claimButton, goButton;
    Ref<Image> progressBar;
    Ref<Label> questTitle, progressText, claimTitle, goTitle;
    // SetReward takes the last of these and of rewardTexts, so neither list may be empty and the
    // claiming face comes last.
    std::vector<Ref<Image>> rewardImages;
    std::vector<Ref<Label>> rewardTexts;
    Ref<Image> goRewardImage;
    FIELDS(currencyFlyActionHandler, helpButton, claimButton, goButton, progressBar, questTitle, progressText,
           claimTitle, goTitle, rewardImages, rewardTexts, goRewardImage)

    void Initialize(QuestData& quest) {
        // QuestTracker calls this again for the same quest on many events. Only another quest
        // starts its bar from 0; otherwise the bar moves on from where it stands.
        const bool isNew = std::exchange(_questData, &quest) != &quest;
        for (const Ref<Label>& title : {questTitle, claimTitle}) title->SetText(quest.header);
        for (const Ref<Image>& image : rewardImages)
            image->SetSprite(UISpriteMappingSO::Instance().GetSpriteByRewardType(quest.rewardType));
        for (const Ref<Label>& text : rewardTexts)
            text->SetText("x" + Utilities::CurrencyFormatter::Format(quest.rewardAmount));
        const QuestGroupRewardLook& look = questVisualMapping->groupRewards.Get(
            QuestEventManager::GetGroupReward(TargetQuestOrder::Current));
        goTitle->SetText(look.definition);
        goRewardImage->SetSprite(look.icon);
        if (isNew) progressBar->SetFillAmount(0);
        ShowProgress();
    }

    // For what moves on the card.

    /// The reward on the face that claims it, as a bare number.
    void SetReward() {
        rewardImages.back()->SetSprite(
            UISpriteMappingSO::Instance().GetSpriteByRewardType(_questData->rewardType));
        rewardTexts.back()->SetText(Text::Format("{0:F0}", _questData->rewardAmount));
    }
    /// The counter of gold or money stands still meanwhile.
    void CurrencyDisplayBlocker(bool status) {
        if (_questData->rewardType == RewardType::Gold) Hub::BlockHardCurrencyDisplay(status);
        if (_questData->rewardType == RewardType::Money) Hub::BlockSoftCurrencyDisplay(status);
    }

private:
    void OnEnabled() override {
        Listen(QuestEventManager::ProgressUpdated, [this](ProgressType type) {
            // Before the first Initialize there is no quest to compare with.
            if (_questData && type == _questData->progressType) ShowProgress();
        });
        Listen(claimButton->onClick, &QuestView::Claim);
        Listen(helpButton->onClick,
               [this] { QuestEventManager::HighlightCurrentQuest(_questData->progressType, true); });
        Listen(Hub::OnGarageOpened, &QuestView::CompleteGoState);
    }

    void ShowProgress() {
        const double target = _questData->targetValue;
        const double progress = QuestEventManager::GetProgress(ProgressUseType::Quest,
                                                               _questData->progressType, _questData->levelID);
        const bool isReached = progress >= target;
        // The ladder of rivals tells its own numbers: here a race is won or not.
        const bool isOneRace = _questData->progressType == ProgressType::RivalRaceWin;
        // Rounded down and capped at the target: 4.9 of 5 shows 4/5, and 8 of 5 shows 5/5. A rival
        // quest with a target of 12 shows 0/1 at 11 and 1/1 at 12.
        const double shown = isOneRace ? isReached : std::floor(std::min(progress, target));
        const double of = isOneRace ? 1 : target;
        progressText->SetText(Text::Format("{0:F0}/{1:F0}", shown, of));
        // The old movement has to end first, or two of them would set the same bar.
        _fill.Kill();
        _fill = Tween::Value(progressBar, &Image::FillAmount, &Image::SetFillAmount,
                             static_cast<float>(shown / of), 0.4f)
                    .Ease(Ease::OutBack);

        // At most one of the three buttons is on: help until the target is reached, claim until
        // the reward is taken, go while the garage step is left. A quest done in full shows none.
        const bool isClaimed = _questData->isCompleted;
        helpButton->Object().SetActive(!isClaimed && !isReached);
        claimButton->Object().SetActive(!isClaimed && isReached);
        goButton->Object().SetActive(isClaimed && !_questData->goCompleted);
    }

    void Claim() {
        QuestData& quest = *_questData;
        // A second press finds the flag set and leaves, so the reward is paid once.
        if (std::exchange(quest.isCompleted, true)) return;
        // Both questions concern the current group, and the quest keeps that group current as long
        // as goCompleted is false. The answers therefore have to come before the flag is written.
        // It stays false only for the last quest of a group whose reward has a go state.
        quest.goCompleted =
            !QuestEventManager::IsLastQuest(quest) ||
            !questDatabase->GroupHasGoState(QuestEventManager::GetGroupReward(TargetQuestOrder::Current));
        // Set before the reward and the event go out, so that whoever reads them there finds this
        // quest.
        questId->SetValue(quest.questID);
        questLineId->SetValue(questDatabase->GetGroupId(quest.questID));
        currencyFlyActionHandler->Pay(quest.rewardType, quest.rewardAmount, 20);
        // Comes last, because it leads QuestTracker to put the next quest into this view.
        QuestEventManager::CompleteQuest(&quest);
    }

    /// The player was sent to the garage, and has come there.
    void CompleteGoState() {
        // Opening the garage matters only for a claimed quest. The exchange stands last, so that
        // an unclaimed one keeps its flag untouched, and it turns away a second visit.
        if (!_questData || !_questData->isCompleted || std::exchange(_questData->goCompleted, true)) return;
        questLineId->SetValue(questDatabase->GetGroupId(_questData->questID));
        // Raised a second time for this quest; now its group is closed and the manager gives the
        // group reward.
        QuestEventManager::CompleteQuest(_questData);
    }

    Inject<QuestDatabaseSO> questDatabase{this};
    Inject<QuestVisualMappingSO> questVisualMapping{this};
    Inject<GenericParameter<int>> questId{this, "questId"};  // for analytics, both
    Inject<GenericParameter<int>> questLineId{this, "questLineId"};
    Ref<QuestData> _questData;  // the quest manager's, which outlives all screens
    Tween _fill;
};
REGISTER(QuestView)
CALLABLE(QuestView, SetReward)               // spare
CALLABLE(QuestView, CurrencyDisplayBlocker)  // spare

/// The line of quests on the road: the current quest, how far its group is, and what the group gives.
class QuestTracker final : public Component {
public:
    Ref<CanvasGroup> canvasGroup;
    Ref<QuestView> questView;
    Ref<Image> progressBar, groupRewardIcon, outlineImage;
    Ref<Label> progressText, nameText;
    Ref<SceneObject> prizObject;  // around the reward of the group
    Ref<Image> tierImage;         // spare; a badge that only garages have
    Ref<Label> tierText;          // spare; on it
    FIELDS(canvasGroup, questView, progressBar, groupRewardIcon, outlineImage, progressText, nameText,
           prizObject, tierImage, tierText)

private:
    void OnEnabled() override {
        Listen(currentLevelID->OnValueUpdated, &QuestTracker::Initialize);
        Listen(Hub::StartGame, &QuestTracker::Initialize);  // which tells first how far he is
        Listen(QuestEventManager::QuestDataInitialized, &QuestTracker::Initialize);
        Listen(QuestEventManager::QuestGroupCompleted, [this] { Initialize(); });
        Listen(QuestEventManager::CompleteQuest, [this] { Initialize(); });
        Listen(QuestEventManager::ChangeQuestTrackerState, [this] { Initialize(); });
        Listen(Hub::QuestPanelActivityChanged, &QuestTracker::Initialize);
        // Catches up with events that were raised before this was enabled.
        Initialize();
    }

    void Initialize() {
        QuestData* quest = QuestEventManager::GetCurrentQuest();
        const int group = quest ? questDatabase->GetGroupId(quest->questID) : -1;
        const bool isVisible = quest && Hub::QuestPanelActivity && !Hub::WeekendEventLoaded &&
                               QuestEventManager::IsAnyQuestAvailableForCar();
        // Stands before the return, so that the panel also hides when no quest is left.
        canvasGroup->Show(isVisible);
        if (!quest) return;

        questView->Initialize(*quest);
        // Includes a claimed quest that still waits for the garage, so the group reads 5/5 then,
        // not 4/5. The total isn't 0 here, as the current quest belongs to the group.
        const int completed = QuestEventManager::CompletedQuestCount(false);
        const int total = QuestEventManager::TotalQuestCount();
        progressText->SetText(Text::Format("{0}/{1}", completed, total));
        progressBar->SetFillAmount(static_cast<float>(completed) / static_cast<float>(total));

        const QuestGroupRewardLook& look =
            questVisualMapping->groupRewards.Get(questDatabase->GetQuestGroupRewardType(group));
        prizObject->SetActive(!look.icon.IsEmpty());
        groupRewardIcon->SetSprite(look.icon);
        outlineImage->SetColour(look.colour);
        nameText->SetText(look.header);
        // What follows belongs to the badge alone; anything meant for all groups has to go above.
        if (!tierImage) return;
        tierImage->Object().SetActive(!look.tierText.empty());
        tierImage->SetColour(look.tierColour);
        tierText->SetText(look.tierText);
    }

    Inject<QuestDatabaseSO> questDatabase{this};
    Inject<QuestVisualMappingSO> questVisualMapping{this};
    Inject<GenericParameter<int>> currentLevelID{this, "CurrentLevelID"};
};
REGISTER(QuestTracker)

}  // namespace QuestSystem
