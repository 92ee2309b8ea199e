#pragma once
#include <optional>
#include <string>
#include <vector>

#include "platform/time/DateTime.h"

enum class ProgressUseType;

/// Weeks of quests that are over by the date, as the player left them. Until a service confirms the date, it
/// may be wrong: when it goes back, the week goes on.
class EndedWeeks {
public:
    explicit EndedWeeks(ProgressUseType use) : use(use) {}

    /// Copies all that is saved under these keys, and the progress. `since` tells it from the others.
    void Keep(DateTime since, const std::vector<std::string>& keys) const;
    /// The last that began between these times.
    std::optional<DateTime> Find(DateTime from, DateTime to) const;
    /// It is saved again as it was, and has to be loaded. Those after it have never been.
    void TakeBack(DateTime since) const;
    /// The date is certain.
    void Forget() const { ForgetFrom({}); }

private:
    std::string ListKey() const;
    std::string KeyOf(DateTime since) const;
    std::vector<DateTime> All() const;
    void ForgetFrom(DateTime first) const;

    const ProgressUseType use;
};
