/*
 * Builds a live event from its type, start and length, and answers questions about its time
 * against the Orrick clock. The unique key joins type name and start date, and ParseUniqueKey
 * takes the two apart again. Both progress values go through Share and differ only in where they
 * begin.
 */
#include "core/data/ActiveEventInstance.h"

#include <algorithm>

#include "core/time/Orrick.h"

using OrrickSDK::Orrick;

namespace {
constexpr std::string_view datePattern = "yyyy-MM-dd";

float Share(DateTime from, DateTime to) {
    const double all = (to - from).TotalSeconds();
    // An empty or reversed span counts as finished, which also avoids dividing by zero.
    return all <= 0
               ? 1
               : static_cast<float>(std::clamp((Orrick::GetTime() - from).TotalSeconds() / all, 0.0, 1.0));
}
}  // namespace

ActiveEventInstance ActiveEventInstance::Of(EventTypes type, EventCategory category, DateTime start,
                                            int days) {
    return {.EventType = type,
            .Category = category,
            .UniqueKey = std::string(NameOf(type)) + '_' + start.Format(datePattern),
            .StartDateUtc = start,
            .EndDateUtc = start.AddDays(days),
            .PlayerStartedDateUtc = {}};
}

std::optional<std::pair<EventTypes, DateTime>> ActiveEventInstance::ParseUniqueKey(std::string_view key) {
    // Splits at the last underscore, because the date has none while a type name might.
    const size_t line = key.rfind('_');
    if (line == key.npos) return {};
    const std::string_view date = key.substr(line + 1);
    const std::optional<EventTypes> type = EnumFrom<EventTypes>(key.substr(0, line));
    const std::optional<DateTime> start = DateTime::Parse(date);
    // Formatting the date again must give the same text, so only the exact spelling that Of writes
    // is accepted.
    if (!type || !start || start->Format(datePattern) != date) return {};
    return std::pair(*type, *start);
}

// The end is exclusive: three days from 2026-01-02 00:00 are over at 2026-01-05 00:00.
bool ActiveEventInstance::HasCompleted() const { return Orrick::GetTime() >= EndDateUtc; }
bool ActiveEventInstance::IsActive() const { return Orrick::GetTime() >= StartDateUtc && !HasCompleted(); }

TimeSpan ActiveEventInstance::GetRemainingTime() const {
    return std::max(TimeSpan(), EndDateUtc - Orrick::GetTime());
}
TimeSpan ActiveEventInstance::GetPlayerElapsedTime() const {
    return PlayerStartedDateUtc ? Orrick::GetTime() - *PlayerStartedDateUtc : TimeSpan();
}

float ActiveEventInstance::GetEventProgress() const { return Share(StartDateUtc, EndDateUtc); }
float ActiveEventInstance::GetRelativeEventProgress() const {
    // In a ten-day event met after four days, day seven gives (7 - 4) / (10 - 4) = 0.5, while
    // GetEventProgress gives 0.7.
    return Share(PlayerStartedDateUtc.value_or(StartDateUtc), EndDateUtc);
}
