#pragma once
#include <string>
#include <vector>

#include "platform/data/Fields.h"
#include "platform/time/DateTime.h"

namespace Events::Model {

/// One row of a leaderboard: the player's, or a simulated rival's.
struct LeaderboardEntry {
    std::string playerId, playerName;
    double score = 0;
    bool isBot = true;
    float powerFactor = 1;
    int countryIndex = 0;
    // Shares of the event, from 0 to 1.
    float joinProgress = 0;
    float leaveProgress = -1;  // he stays
    float lastSimulatedProgress = 0;
    DateTime StartDateUtc;
    DateTime CompleteDateUtc;  // no date: the goal is not reached
    FIELDS(playerId, playerName, score, isBot, powerFactor, countryIndex, joinProgress, leaveProgress,
           lastSimulatedProgress, StartDateUtc, CompleteDateUtc)
    SAVED_AS("Events::Model::LeaderboardEntry")

    bool IsComplete() const { return CompleteDateUtc != DateTime(); }
    TimeSpan CompleteTimeSpan() const { return CompleteDateUtc - StartDateUtc; }
};
struct LeaderboardData {
    std::vector<LeaderboardEntry> entries;
    FIELDS(entries)
    SAVED_AS("Events::Model::LeaderboardData")
};

}  // namespace Events::Model
