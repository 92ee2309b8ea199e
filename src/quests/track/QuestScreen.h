#pragma once
#include "core/screens/IInitializable.h"
#include "quests/track/IQuestTrack.h"
#include "quests/track/QuestItem.h"
#include "quests/track/XpTrack.h"

namespace SevenDayChallenge {

/// What the seven-day challenge and the missions of the day show alike: quests to claim, the track that they
/// fill, and the time that is left.
class QuestScreen : public Component, public Interfaces::IInitializable {
public:
    Ref<Label> timeText;
    Ref<XpTrack> track;
    std::vector<Ref<QuestItem>> questItems;
    Ref<Button> closeButton;
    FIELDS(timeText, track, questItems, closeButton)

    void Initialize() override;

protected:
    explicit QuestScreen(const RewardSource& source) : rewardSource(source) {}
    void OnEnabled() override;
    virtual void Show();
    /// "5h 3m", and in the last hour "59m 59s".
    static std::string HoursOrMinutes(TimeSpan left);

private:
    virtual IQuestTrack& Quests() const = 0;
    virtual std::vector<QuestItem::Quest> ShownQuests() const = 0;
    /// Answers whether the quest of this place can be claimed; then it is.
    virtual bool Claim(size_t place) = 0;
    virtual std::string TimeText(TimeSpan left) const = 0;
    void ShowTime() { timeText->SetText(TimeText(Quests().RemainingTime())); }

    const RewardSource rewardSource;
};

}  // namespace SevenDayChallenge
