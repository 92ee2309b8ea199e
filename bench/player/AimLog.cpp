/*
 * Keeps a record of the player's aims by looking at the game again and again. Each look adds the
 * time passed, finds the present quest and perk or the weekend's challenges, and hands them to
 * `Note`, which enters an aim at first sight and stamps it once when reached. Times are therefore
 * as exact as the looks are frequent. `Save` and `Summary` read the same list.
 */
#include "AimLog.h"

#include <fmt/core.h>

#include <algorithm>
#include <fstream>

#include "core/data/events/CurrentEvent.h"
#include "core/data/events/WeekendEvent.h"
#include "core/hub/events/Dungeon.h"
#include "core/hub/events/GameFlow.h"
#include "core/hub/events/LiveEvents.h"
#include "core/hub/events/OpenScreens.h"
#include "core/parameters/GenericParameter.h"
#include "core/vocabulary/Screens.h"
#include "live/weekend/WeekendProgress.h"
#include "perks/PerkManager.h"
#include "platform/injection/Container.h"
#include "quests/line/QuestData.h"

namespace Hub = Managers::EventManager;
using QuestSystem::QuestEventManager;

// An aim is known by kind, car and name together, so the name must stay the same from look to
// look. A new key gets the present size of `aims` as its place, which holds because the aim is
// appended at once.
void AimLog::Note(const std::string& kind, int car, const std::string& name, bool isReached) {
    const auto [place, isNew] = places.try_emplace(fmt::format("{} {} {}", kind, car, name), aims.size());
    if (isNew) aims.push_back({.kind = kind, .name = name, .car = car, .came = minutes});
    Aim& aim = aims[place->second];
    // The first time stays, even if a later look finds the progress lower.
    if (isReached && !aim.reached) aim.reached = minutes;
}

void AimLog::Look(double seconds) {
    // Counted before the returns below, so minutes in a dungeon or on another screen belong to an
    // aim's time as well.
    minutes += seconds / 60;
    if (!Hub::GameStarted || Hub::DungeonModeActive || Hub::RecentMainScreen != ScreenType::Idle) return;
    if (Hub::WeekendEventLoaded) return LookAtWeekend();
    const int car = Container::Root().Find<GenericParameter<int>>("CurrentLevelID")->Value();
    const QuestSystem::QuestData* quest = QuestEventManager::GetCurrentQuest();
    if (quest && !quest->isCompleted && QuestEventManager::IsAnyQuestAvailableForCar()) {
        const double progress =
            QuestEventManager::GetProgress(ProgressUseType::Quest, quest->progressType, quest->levelID);
        Note("quest", quest->levelID, fmt::format("{} {}", quest->questID, quest->header),
             progress >= quest->targetValue);
    }
    const auto& perks = *Container::Root().Find<PerkSystem::PerkManager>();
    if (const auto target = perks.Target()) {
        int learned = 0;
        for (const PerkSystem::PerkItem* perk : perks.Learned()) learned += perk->level;
        // Named by the number of the next perk level: with perks of level 2 and 1 learned, the aim
        // is "4". Learning it makes the next one a new aim.
        Note("perk", car, fmt::format("{}", learned + 1), perks.Collected() >= *target);
    }
}

void AimLog::LookAtWeekend() {
    const WeekendEvent* event =
        WeekendEvent::Find(Container::Root().Find<Events::CurrentEvent>()->GetCurrentEventType());
    if (!event) return;
    for (size_t i = 0; i < event->challenges.size(); i++) {
        const WeekendEventData& challenge = event->challenges[i];
        // Numbered from 1, which also keeps two equal challenges of one car apart.
        Note("challenge", challenge.LevelId,
             fmt::format("{} {} {}", i + 1, NameOf(challenge.ChallengeType), challenge.ChallengeTargetValue),
             Events::UI::ProgressOf(challenge) >= challenge.ChallengeTargetValue);
    }
}

void AimLog::Save(const std::string& file) const {
    std::ofstream out(file);
    out << "kind       car    came reached  what\n";
    for (const Aim& aim : aims)
        out << fmt::format("{:<9} {:4} {:7.1f} {:>7}  {}\n", aim.kind, aim.car, aim.came,
                           aim.reached ? fmt::format("{:.1f}", *aim.reached) : "-", aim.name);
}

std::string AimLog::Summary() const {
    std::string summary;
    for (const char* kind : {"quest", "perk", "challenge"}) {
        int all = 0, fresh = 0, good = 0;
        double longest = 0, last = 0;
        for (const Aim& aim : aims) {
            // Aims not yet reached have to be passed over, because `Minutes` reads `reached`
            // without a check.
            if (aim.kind != kind || !aim.reached) continue;
            all++;
            // An aim already fulfilled at first sight has 0 minutes and is not new. One that came
            // at 10.0 and was reached at 14.5 took 4.5 and counts as new and as good; reached at
            // 10.5, it is new only.
            fresh += aim.Minutes() > 0;
            good += aim.Minutes() >= 1 && aim.Minutes() <= 6;
            longest = std::max(longest, aim.Minutes());
            last = std::max(last, *aim.reached);
        }
        // A kind of which nothing was reached gets no line.
        if (all > 0)
            summary += fmt::format(
                "{} of {} {}s were new when they came, {} took 1 to 6 minutes, the longest {:.0f}; the last "
                "was reached in minute {:.0f}\n",
                fresh, all, kind, good, longest, last);
    }
    return summary;
}
