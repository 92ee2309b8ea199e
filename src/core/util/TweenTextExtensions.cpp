/*
 * Builds the functions that turn a running number into text and hands them to DoText, which runs
 * the tween. They differ in how the number is written: plainly, by a format, or as money.
 */
#include "core/util/TweenTextExtensions.h"

#include "core/util/CurrencyFormatter.h"
#include "platform/text/NumberFormat.h"

using Utilities::CurrencyFormatter;
using Utilities::TweenTextExtensions;

Tween TweenTextExtensions::DoTextInt(Label& text, int initialValue, int finalValue, float duration,
                                     std::string prefix, std::string suffix) {
    // The texts are captured by copy, because the parameters are gone once this call returns,
    // while the tween may still need them.
    return DoText(text, initialValue, finalValue, duration,
                  [prefix, suffix](int value) { return prefix + ToText(value) + suffix; });
}

Tween TweenTextExtensions::DoTextFloat(Label& text, float initialValue, float finalValue, float duration,
                                       std::string format, std::string prefix, std::string suffix) {
    return DoText(text, initialValue, finalValue, duration, [format, prefix, suffix](float value) {
        return prefix + ToLocalText(value, format) + suffix;
    });
}

Tween TweenTextExtensions::DoTextDouble(Label& text, double initialValue, double finalValue, float duration,
                                        std::string format, std::string prefix, std::string suffix) {
    return DoText(text, initialValue, finalValue, duration, [format, prefix, suffix](double value) {
        return prefix + ToLocalText(value, format) + suffix;
    });
}

Tween TweenTextExtensions::DoTextFloatCurrency(Label& text, float initialValue, float finalValue,
                                               float duration, std::string prefix, std::string suffix) {
    // Each float fits exactly into a double, so one money version can serve both types.
    return DoTextDoubleCurrency(text, initialValue, finalValue, duration, prefix, suffix);
}

Tween TweenTextExtensions::DoTextDoubleCurrency(Label& text, double initialValue, double finalValue,
                                                float duration, std::string prefix, std::string suffix) {
    // There is no format to pass here, as CurrencyFormatter alone decides how the amount is
    // written; prefix and suffix go around its result.
    return DoText(text, initialValue, finalValue, duration, [prefix, suffix](double value) {
        return prefix + CurrencyFormatter::Format(value) + suffix;
    });
}
