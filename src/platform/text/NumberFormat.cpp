/*
 * Turns numbers into text by way of decimal digits, so that patterns and grouping work on digits
 * and not on binary values. ToText reads the pattern into a Layout, first as one letter with a
 * count, otherwise as places of 0 and #. It then gets Digits rounded to the decimals asked for,
 * and Write joins the two with the culture's separators. Without a pattern the shortest digits go
 * through WriteShortest, which may choose an exponent. ToJsonText builds on that path and sees to
 * it that the text reads as a real number.
 */
#include "platform/text/NumberFormat.h"

#include <algorithm>
#include <charconv>
#include <cmath>
#include <limits>

namespace {
// Keeps the long buffers below large enough. The largest double in fixed form takes a sign, 309
// digits, a point and at most 22 decimals, two of them for percent: 333 characters of 336.
constexpr int mostDecimals = 20;

/// A number as decimal digits: 0.d₁d₂d₃… × 10^point.
class Digits {
public:
    /// The shortest ones that mean this number.
    static Digits Shortest(AnyNumber number) {
        Digits digits;
        char text[32];
        const auto scientific = std::chars_format::scientific;
        if (number.kind == AnyNumber::Whole) return Whole(number.whole);
        // A float must go through the float overload: as a double, 0.1f would need many more
        // digits to be told from its neighbours.
        const char* end =
            number.kind == AnyNumber::Float
                ? std::to_chars(text, std::end(text), static_cast<float>(number.real), scientific).ptr
                : std::to_chars(text, std::end(text), number.real, scientific).ptr;
        digits.Read(text, end);
        return digits;
    }
    /// What the type holds for sure, rounded to so many decimals.
    static Digits Sure(AnyNumber number, int decimals) {
        if (number.kind == AnyNumber::Whole) return Whole(number.whole);
        Digits digits;
        char text[32];
        // The scientific form has one digit before the point, hence precision - 1 below. 1.005 is
        // read as the digits 1005 with point 1, and rounding to two decimals then meets a plain 5.
        const int precision = number.kind == AnyNumber::Float ? 7 : 15;
        digits.Read(text, std::to_chars(text, std::end(text), number.real, std::chars_format::scientific,
                                        precision - 1)
                              .ptr);
        digits.Round(decimals);
        return digits;
    }
    /// The exact value, rounded to so many decimals.
    static Digits Exact(AnyNumber number, int decimals) {
        if (number.kind == AnyNumber::Whole) return Whole(number.whole);
        // to_chars rounds a half to even. A half at this place is an odd number of 2^-(decimals + 1), for the
        // rest of its power of ten is odd as well; the next number up lies on the side to which we round.
        double value = number.real;
        // 0.125 with two decimals: 0.125 × 8 is 1, which is odd, so this is a half and the nudge
        // makes it 0.13.
        if (std::fmod(std::ldexp(std::abs(value), decimals + 1), 2) == 1) {
            value = std::nextafter(value, std::copysign(INFINITY, value));
        }
        Digits digits;
        char text[std::numeric_limits<double>::max_exponent10 + mostDecimals + 8];
        digits.Read(text, std::to_chars(text, std::end(text), value, std::chars_format::fixed, decimals).ptr);
        return digits;
    }

    bool IsZero() const { return count == 0; }
    // Places outside the kept digits read as 0, so Write can pad on both sides without checks of
    // its own.
    char At(int place) const { return place >= 0 && place < count ? digits[place] : '0'; }

    bool negative = false;
    // 123.45 has point 3, and 0.05 has point -1.
    int point = 0;
    int count = 0;

private:
    static Digits Whole(int64_t value) {
        Digits digits;
        char text[32];
        digits.Read(text, std::to_chars(text, std::end(text), value).ptr);
        return digits;
    }

    /// From "-123.45" or "-1.2345e+02".
    void Read(const char* text, const char* end) {
        negative = *text == '-';
        if (negative) text++;
        bool fraction = false;
        for (; text != end && *text != 'e'; text++) {
            if (*text == '.') {
                fraction = true;
            } else if (count == 0 && *text == '0') {
                point -= fraction;  // leading zeros are not kept
            } else {
                digits[count++] = *text;
                point += !fraction;
            }
        }
        if (text != end) {
            int exponent = 0;
            // from_chars takes a minus but no plus, so a plus is skipped here.
            std::from_chars(text + (text[1] == '+' ? 2 : 1), end, exponent);
            point += exponent;
        }
        DropZeros();
    }

    void Round(int decimals) {
        // The number of digits that stay, which is 0 or less for small numbers. 0.005 to two
        // decimals has the digit 5 and point -2, so it keeps none, yet rounds up to a 1 with point
        // -1, which is 0.01.
        const int kept = point + decimals;
        if (kept >= count) return;
        const bool up = kept >= 0 && digits[kept] >= '5';
        count = std::max(kept, 0);
        // Nines at the end would become zeros, so they are dropped and the digit before them goes
        // up. If nothing is left, a 1 goes one place higher: 9.99 to one decimal becomes 1 with
        // point 2, which is 10.
        if (up) {
            while (count > 0 && digits[count - 1] == '9') count--;
            if (count > 0) {
                digits[count - 1]++;
            } else {
                digits[count++] = '1';
                point++;
            }
        }
        DropZeros();
    }

    void DropZeros() {
        while (count > 0 && digits[count - 1] == '0') count--;
        // Zero has a single form, no digits and point 0. Otherwise "0.000" would keep point -3 and
        // Write would print three decimals.
        if (count == 0) point = 0;
    }

    char digits[std::numeric_limits<double>::max_exponent10 + mostDecimals + 8];
};

/// What a pattern asks for.
struct Layout {
    int wholeDigits = 1;  // at least
    int decimals = 0;     // at least
    int mostDecimals = 0;
    bool groups = false;
    bool percent = false;
    bool exact = false;
    std::string_view before, after;
};

// Without digits, or with too many for an int, from_chars leaves `otherwise` as it is: "F" gives
// 2.
int Count(std::string_view digits, int otherwise) {
    std::from_chars(digits.data(), digits.data() + digits.size(), otherwise);
    return std::clamp(otherwise, 0, mostDecimals);
}

/// Patterns of one letter and a number of digits.
bool ReadStandard(std::string_view pattern, Layout& layout) {
    // The pattern must not be empty, or substr throws; ToText handles that case beforehand.
    const std::string_view digits = pattern.substr(1);
    if (digits.find_first_not_of("0123456789") != std::string_view::npos) return false;
    layout.exact = true;
    switch (pattern[0]) {
        case 'D':
        case 'd':
            // Decimals stay at 0, so a real number is rounded to a whole one: 2.5 with "D" gives
            // 3.
            layout.wholeDigits = Count(digits, 1);
            return true;
        case 'N':
        case 'n':
            layout.groups = true;
            break;
        case 'P':
        case 'p':
            layout.percent = true;
            layout.after = "%";
            break;
        case 'F':
        case 'f':
            break;
        default:
            return false;
    }
    layout.decimals = layout.mostDecimals = Count(digits, 2);
    return true;
}

/// Patterns of 0 and #.
Layout ReadPlaces(std::string_view pattern) {
    constexpr std::string_view places = "0#.,";
    const size_t first = std::min(pattern.find_first_of(places), pattern.size());
    const size_t end = std::min(pattern.find_first_not_of(places, first), pattern.size());
    const std::string_view number = pattern.substr(first, end - first);
    const std::string_view whole = number.substr(0, number.find('.'));
    const std::string_view decimals = number.substr(std::min(whole.size() + 1, number.size()));

    Layout layout{.wholeDigits = 0, .before = pattern.substr(0, first), .after = pattern.substr(end)};
    // Places count from the first 0 on: "#,##0" asks for one digit, "0##" for three.
    for (char sign : whole) layout.wholeDigits += sign == '0' || (sign == '#' && layout.wholeDigits > 0);
    layout.mostDecimals = std::min(static_cast<int>(decimals.size()), mostDecimals);
    // The last 0 sets the least number of decimals: "0#" gives 1. Without a 0, npos + 1 wraps
    // around to 0.
    layout.decimals = std::min(static_cast<int>(decimals.rfind('0') + 1), mostDecimals);
    layout.groups = whole.find(',') != std::string_view::npos;
    layout.percent = pattern.find('%') != std::string_view::npos;
    return layout;
}

std::string Write(const Digits& digits, const Layout& layout, const Culture& culture) {
    std::string text;
    // What was rounded to zero loses its minus: -0.004 with "F2" is "0.00".
    if (digits.negative && !digits.IsZero()) text += '-';
    text += layout.before;
    const int whole = std::max(digits.point, layout.wholeDigits);
    // `left` counts the whole digits still to come, so 1234567 gets its separators at 6 and 3.
    // With "00", the number 7 starts at place -1, which reads as 0.
    for (int left = whole; left > 0; left--) {
        if (layout.groups && left % 3 == 0 && left != whole) text += culture.groupSeparator;
        text += digits.At(digits.point - left);
    }
    // The digits are already rounded, so those left after the point are written; the layout can
    // only add zeros.
    const int decimals = std::max(digits.count - digits.point, layout.decimals);
    if (decimals > 0) text += culture.decimalPoint;
    for (int i = 0; i < decimals; i++) text += digits.At(digits.point + i);
    text += layout.after;
    return text;
}

std::string WriteShortest(const Digits& digits, const Culture& culture) {
    const int exponent = digits.point - 1;
    // Exponents from -5 to 14 are written plainly: 0.00001 stays so, while 1E+15 gets an exponent.
    if (exponent >= -5 && exponent < 15) return Write(digits, {}, culture);
    Digits scaled = digits;
    scaled.point = 1;
    std::string text = Write(scaled, {}, culture) + (exponent < 0 ? "E-" : "E+");
    if (std::abs(exponent) < 10) text += '0';
    return text + std::to_string(std::abs(exponent));
}

template <class Real>
std::string JsonText(Real value) {
    constexpr Real most = std::numeric_limits<Real>::max();
    std::string text = ToText(std::isnan(value) ? 0 : std::clamp(value, -most, most));
    // "1" becomes "1.0", but "1E+20" already reads as a real number.
    if (text.find_first_of(".E") == std::string::npos) text += ".0";
    return text;
}
}  // namespace

std::string ToText(AnyNumber number, std::string_view pattern, const Culture& culture) {
    if (number.kind != AnyNumber::Whole && !std::isfinite(number.real)) {
        return std::isnan(number.real) ? "NaN" : number.real < 0 ? "-Infinity" : "Infinity";
    }
    if (pattern.empty() || pattern == "G" || pattern == "g") {
        if (number.kind == AnyNumber::Whole) return std::to_string(number.whole);
        return WriteShortest(Digits::Shortest(number), culture);
    }
    Layout layout;
    // ReadStandard may have changed the layout before it refused, so it is replaced as a whole.
    if (!ReadStandard(pattern, layout)) layout = ReadPlaces(pattern);
    const int shift = layout.percent ? 2 : 0;
    // Percent moves the point after rounding, so two more decimals are kept: 0.125 with "P1" is
    // rounded to three and becomes 12.5%.
    const int decimals = layout.mostDecimals + shift;
    Digits digits = layout.exact ? Digits::Exact(number, decimals) : Digits::Sure(number, decimals);
    // A zero must keep point 0, or "P0" would print "00%".
    if (!digits.IsZero()) digits.point += shift;
    return Write(digits, layout, culture);
}

std::string ToJsonText(float value) { return JsonText(value); }
std::string ToJsonText(double value) { return JsonText(value); }
