/*
 * Runs the loop between quests and their track. A claimed quest sends its experience flying, its
 * arrival grows the bar, and the grown bar calls `Show`, which draws everything anew from
 * `Quests()` and `ShownQuests()`. Subclasses supply the quests, the claiming and the wording of
 * the time.
 */
#include "quests/track/QuestScreen.h"

#include "core/hub/events/Screens.h"
#include "core/time/TimeLeft.h"
#include "core/vocabulary/Screens.h"
#include "platform/text/Format.h"
#include "platform/ui/Layout.h"

namespace SevenDayChallenge {

void QuestScreen::OnEnabled() {
    Listen(closeButton->onClick, [] { Managers::EventManager::ChangeScreen(ScreenType::Idle); });
    Listen(track->onGrown, &QuestScreen::Show);
    Listen(track->onClaimed, [this](size_t place) {
        // The claim comes first and decides: a refused one gives nothing to the widgets.
        if (Quests().ClaimPinPoint(place)) track->Give(place, Quests().PinPoints()[place], rewardSource);
    });
    for (size_t i = 0; i < questItems.size(); i++)
        Listen(questItems[i]->claimButton->onClick, [this, i] {
            // Read before `Claim`, which changes it. The gain is the difference: 120 before and
            // 150 after send 30 to the track.
            const int before = Quests().CollectedXp();
            if (!Claim(i)) return;
            const int xp = Quests().CollectedXp() - before;
            Layout::Run();  // what is claimed shows its rewards elsewhere, and they fly from there
            questItems[i]->Give(rewardSource, [track = track, xp] {
                if (track) track->Grow(xp);  // the screen may have gone meanwhile
            });
        });
    TellTimeLeft(*this, &QuestScreen::ShowTime);
}

void QuestScreen::Initialize() {
    // Opened before it is drawn, because the challenge counts from its first opening.
    Quests().Open();
    Show();
}

void QuestScreen::Show() {
    track->Initialize(Quests().PinPoints(), Quests().CollectedXp(), Quests().MaxXp());
    const std::vector<QuestItem::Quest> quests = ShownQuests();
    for (size_t i = 0; i < questItems.size(); i++) {
        // Widgets without a quest are hidden. Quests beyond the last widget aren't shown.
        questItems[i]->Object().SetActive(i < quests.size());
        if (i < quests.size()) questItems[i]->Initialize(quests[i]);
    }
}

std::string QuestScreen::HoursOrMinutes(TimeSpan left) {
    return left.Hours() > 0 ? Text::Format("{0}h {1}m", left.Hours(), left.Minutes())
                            : Text::Format("{0}m {1}s", left.Minutes(), left.Seconds());
}

}  // namespace SevenDayChallenge
