/*
 * Writes money and time spans as short texts. FormatNumberMoney divides by thousands until the
 * number is below 1000 and lets Units::Suffix name the step, from the loaded table or, past its
 * end, with two letters. The time functions need no table.
 */
#include "races/workshop/text/CalcUtils.h"

#include <cmath>

#include "platform/assets/Assets.h"
#include "platform/data/Registry.h"
#include "platform/text/Format.h"

namespace RaceMechanics::Scripts::Extensions {

REGISTER(Units)

const Units* Units::Instance() {
    static std::shared_ptr<Units> asset;
    // A failed load is tried again at the next call; a loaded table is kept.
    if (!asset) asset = Assets::Load<Units>("races/workshop/MoneyUnits");
    return asset.get();
}

std::string Units::Suffix(int thousands) const {
    constexpr int letters = 26;
    const int count = static_cast<int>(units.size());
    if (thousands < count) return units[thousands].part;
    // With 5 entries, 5 gives 0 and so "aa", and 31 gives 26 and so "ba". The argument must not be
    // negative.
    const int beyond = thousands - count;
    return {static_cast<char>('a' + beyond / letters), static_cast<char>('a' + beyond % letters)};
}

std::string CalcUtils::FormatNumberMoney(double value) {
    // Written as a negation so that NaN ends here too, along with negative amounts and fractions.
    if (!(value >= 1)) return ToLocalText(value, "0.#");
    const Units* units = Units::Instance();
    if (!units || !std::isfinite(value)) return ToLocalText(value, "0");
    int thousands = 0;
    double unit = 1;
    for (; value / unit >= 1000; unit *= 1000) thousands++;
    constexpr double tiny = 1e-9;  // 1150 / 1000 is a little less than 1.15
    // Cuts instead of rounding, so the text does not promise more than there is: 1999 becomes
    // 1.99, not 2.
    const double cut = std::floor(value / unit * 100 + tiny) / 100;
    return ToLocalText(cut, value < 1000 ? "0" : "0.##") + units->Suffix(thousands);
}

std::string CalcUtils::GetTime(TimeSpan span) {
    const int hours = span.Days() * 24 + span.Hours();
    return Text::Format("{0:D2}:{1:D2}:{2:D2}", hours, span.Minutes(), span.Seconds());
}

std::string CalcUtils::FormatTime(TimeSpan span) {
    const int counts[] = {span.Days(), span.Hours(), span.Minutes(), span.Seconds()};
    constexpr std::string_view units[] = {"d", "h", "m", "sec"};
    constexpr int seconds = 3;
    const auto part = [&](int i) {
        return counts[i] > 0 || i == seconds ? Text::Format("{0}{1}", counts[i], units[i]) : std::string();
    };
    // Stops before the seconds, so that a next smaller unit exists. 90 minutes give "1h 30m";
    // below a minute only seconds remain, even "0sec".
    for (int largest = 0; largest < seconds; largest++)
        if (counts[largest] > 0) return part(largest) + " " + part(largest + 1);
    return part(seconds);
}

}  // namespace RaceMechanics::Scripts::Extensions
