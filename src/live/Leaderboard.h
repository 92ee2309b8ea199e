#pragma once
#include "core/data/ActiveEventInstance.h"
#include "core/data/events/LeaderboardData.h"
#include "platform/assets/Asset.h"
#include "platform/data/OrderedMap.h"

class CountryFlagSO;
class Random;

namespace Events {

/// How simulated rivals are called.
class BotNamesContainer : public Asset {
public:
    std::vector<std::string> names;
    FIELDS(names)
};

/// A leaderboard among simulated rivals. They are drawn once for each event and drive on with its time, each
/// at his own pace; some come late, some leave. Whoever shows it saves it with the event's record.
class Leaderboard {
public:
    using Data = Model::LeaderboardData;

    struct Rules {
        int bots;
        float power = 1;       // of the rivals
        bool hasGoal = false;  // the one who reaches the base score first wins
    };
    static constexpr int weekendRivals = 15;
    static constexpr Rules OfWeekend() { return {.bots = weekendRivals, .power = 2.5f, .hasGoal = true}; }

    /// The player's row is there, too.
    void Create(Data& board, const ActiveEventInstance& event, const Rules& rules) const;
    /// Brings everybody to the present. An average rival has the base score at the end.
    void Update(Data& board, const ActiveEventInstance& event, const Rules& rules, double playerScore,
                double baseScore) const;
    /// From 1; 0 when he isn't there.
    static int PlayerRank(const Data& board);

    explicit Leaderboard(Random& random, const BotNamesContainer& names, const CountryFlagSO& countries)
        : random(random), names(names), countries(countries) {}

private:
    Random& random;
    const BotNamesContainer& names;
    const CountryFlagSO& countries;
};

}  // namespace Events
