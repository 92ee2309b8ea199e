/*
 * Simulates the rivals of a leaderboard without running them in the background. Create draws them
 * once, with times to join and leave and a strength of their own. Update then adds to each the
 * score for the time since he was last moved, writes in the player's score, and sorts. Times are
 * shares of the event from 0 to 1. PlayerRank only reads the order, so it is right just after an
 * Update.
 */
#include "live/Leaderboard.h"

#include <algorithm>
#include <set>

#include "core/data/looks/CountryFlagSO.h"
#include "core/data/looks/PlayerCountryBinder.h"
#include "platform/assets/BindAsset.h"
#include "platform/data/Registry.h"
#include "platform/injection/Installer.h"
#include "platform/random/Random.h"

using CountryFlagSystem::PlayerCountryBinder;
using Events::Model::LeaderboardEntry;

namespace Events {

REGISTER(BotNamesContainer)
INSTALLER(BotNamesInstaller) { BindAsset<BotNamesContainer>(container, "live/BotNames"); }

namespace {
// The player's own start where there is one, otherwise the event's.
DateTime Begin(const ActiveEventInstance& event) {
    return event.PlayerStartedDateUtc.value_or(event.StartDateUtc);
}
// Highest score first; equal scores keep the order they had, so rows don't swap between looks.
void Sort(Model::LeaderboardData& board) {
    std::ranges::stable_sort(board.entries, std::greater(), &LeaderboardEntry::score);
}
}  // namespace

void Leaderboard::Create(Data& board, const ActiveEventInstance& event, const Rules& rules) const {
    const int early = random.Range(2, 6);
    // A set, so the draw is repeated until there are enough different rivals. It needs more bots
    // than `early` and than the leavers, or the loop couldn't end.
    std::set<int> leavers;  // they come and never score
    for (const auto count = static_cast<size_t>(random.Range(2, 5)); leavers.size() < count;)
        leavers.insert(random.Value() < 0.7f ? random.Range(early, rules.bots) : random.Range(0, early));

    std::vector<std::string> called = names.names;
    // One empty name keeps the modulo below from dividing by zero.
    if (called.empty()) called.emplace_back();
    random.Shuffle(called);
    const double seconds = (event.EndDateUtc - Begin(event)).TotalSeconds();
    for (int i = 0; i < rules.bots; i++) {
        const bool isEarly = i < early;
        LeaderboardEntry bot{.playerId = "bot_" + std::to_string(i),
                             .playerName = called[static_cast<size_t>(i) % called.size()],
                             .countryIndex = countries.GetRandomCountryIndex(random)};
        if (i % 3 == 0) bot.countryIndex = countries.GetCountryIndex("United States");  // most players' home
        bot.joinProgress = isEarly ? 0 : random.Range(0.1f, 0.5f);
        // A leaver's time to go lies before his time to come: joining at 0.4, he leaves at 0.36 at
        // the latest. Update takes that as gone from the start.
        if (leavers.contains(i))
            bot.leaveProgress = random.Range(0.0f, bot.joinProgress * 0.9f);
        else if (random.Value() < 0.3f)
            bot.leaveProgress = random.Range(std::min(bot.joinProgress + 0.3f, 0.9f), 0.9f);
        bot.powerFactor = (isEarly ? random.Range(0.6f, 1.0f) : random.Range(0.2f, 0.75f)) * rules.power;
        bot.StartDateUtc = Begin(event).AddSeconds(seconds * bot.joinProgress);
        board.entries.push_back(std::move(bot));
    }
    board.entries.push_back(
        {.playerId = "player", .playerName = "YOU", .isBot = false, .StartDateUtc = Begin(event)});
}

void Leaderboard::Update(Data& board, const ActiveEventInstance& event, const Rules& rules,
                         double playerScore, double baseScore) const {
    if (board.entries.empty()) Create(board, event, rules);
    const float now = event.GetRelativeEventProgress();
    const double time = (event.EndDateUtc - Begin(event)).TotalSeconds();
    // Who begins late has less time; so have his rivals. At a weekend the last four hours are still enough:
    // the best then reach the goal in 80 minutes, as a quick player does.
    const double enough = rules.hasGoal ? 4 * 3600 : (event.EndDateUtc - event.StartDateUtc).TotalSeconds();
    // With 2 of 4 needed hours left the rivals drive at half pace; with 6 hours the share stays at
    // 1.
    const double share = std::clamp(time / enough, 0.0, 1.0);
    for (LeaderboardEntry& entry : board.entries) {
        if (!entry.isBot) {
            entry.score = playerScore;
            entry.countryIndex = countries.GetCountryIndex(PlayerCountryBinder::GetPlayerCountryName());
            continue;
        }
        // A negative leaveProgress means that he stays to the end.
        const bool isLeaver = entry.leaveProgress >= 0;
        const bool hasLeft =
            isLeaver && (now > entry.leaveProgress || entry.joinProgress > entry.leaveProgress);
        const float step = now - entry.lastSimulatedProgress;
        // Also keeps a score from shrinking when the clock goes back.
        if (now < entry.joinProgress || hasLeft || step <= 0) continue;
        const double pace = share * baseScore * random.Range(0.8f, 1.2f) * entry.powerFactor;
        entry.score += pace * step;
        entry.lastSimulatedProgress = now;
        if (!rules.hasGoal || entry.score < baseScore || entry.IsComplete()) continue;
        // He came in since the last look. Who joined late has a score as from the beginning, and such a time.
        const double finish = now - (entry.score - baseScore) / pace;
        entry.CompleteDateUtc = entry.StartDateUtc.AddSeconds(time * finish);
    }
    // PlayerRank counts places in this order, so the sort has to follow every change of score.
    Sort(board);
}

int Leaderboard::PlayerRank(const Data& board) {
    const auto player = std::ranges::find(board.entries, false, &LeaderboardEntry::isBot);
    return player == board.entries.end() ? 0 : static_cast<int>(player - board.entries.begin()) + 1;
}

}  // namespace Events
