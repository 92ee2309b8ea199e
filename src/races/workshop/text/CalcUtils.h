#pragma once
#include <string>
#include <vector>

#include "platform/assets/Asset.h"
#include "platform/time/TimeSpan.h"

namespace RaceMechanics::Scripts::Extensions {

struct Unit {
    int unitId = 0;
    std::string part;  // what stands behind the number
    FIELDS(unitId, part)
};

/// How the workshop's money is written short: one entry for each thousand multiplied.
class Units : public Asset {
public:
    std::vector<Unit> units;
    FIELDS(units)

    /// None, with an error, when content lacks it.
    static const Units* Instance();
    /// Beyond the table two letters: aa, ab, ... az, ba.
    std::string Suffix(int thousands) const;
};

/// Texts of the workshop, with numbers as the player writes them. Whole numbers with groups of thousands are
/// `ToLocalText(value, "N0")`; what is stored is `ToText` and `Parse`.
struct CalcUtils {
    /// "1.23M", cut after two decimals.
    static std::string FormatNumberMoney(double value);
    /// "26:03:04", with days as hours.
    static std::string GetTime(TimeSpan span);  // spare
    /// The largest unit and the next smaller one: "2h 5m", "5m 0sec", "2d ".
    static std::string FormatTime(TimeSpan span);  // spare
};

}  // namespace RaceMechanics::Scripts::Extensions
