#pragma once
#include <string>

namespace Utilities {

/// Writes amounts short, with a suffix for each thousand: 1.23K, 45.6M, 7aa. The decimal point is the same
/// everywhere.
class CurrencyFormatter {
public:
    /// Below 1000, and so all that is negative, the plain whole number.
    static std::string Format(double value);
    /// Of so many thousands multiplied: "" "K" "M" "B" "T" "Q" "aa" "ab" ... "az" "ba" ...
    static std::string GetSuffix(int magnitude);
    /// 123, 12.3 or 1.23.
    static std::string FormatToMaxThreeDigits(double value);
};

}  // namespace Utilities
