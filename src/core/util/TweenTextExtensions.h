/*
 * Runs a tween between two numbers and writes the values it passes into a label. The public
 * methods all end in DoText, which needs only a function from number to text: some build it from
 * prefix, suffix and format, the others take the caller's.
 */
#pragma once
#include <concepts>
#include <string>

#include "platform/motion/Tween.h"
#include "platform/ui/Label.h"

namespace Utilities {

/// Counts a number up or down in a label. Formats are those of `ToText`, with numbers as the player writes
/// them.
class TweenTextExtensions {
public:
    // Prefix and suffix are joined on without a space: 5 with the prefix "x" gives x5.
    static Tween DoTextInt(Label& text, int initialValue, int finalValue, float duration,
                           std::string prefix = {}, std::string suffix = {});  // spare
    static Tween DoTextFloat(Label& text, float initialValue, float finalValue, float duration,
                             std::string format = {}, std::string prefix = {},
                             std::string suffix = {});  // spare
    // Better than the float version for large values, since a float holds whole numbers exactly
    // only up to 16,777,216.
    static Tween DoTextDouble(Label& text, double initialValue, double finalValue, float duration,
                              std::string format = {}, std::string prefix = {}, std::string suffix = {});

    // The same with amounts of money.

    static Tween DoTextFloatCurrency(Label& text, float initialValue, float finalValue, float duration,
                                     std::string prefix = {}, std::string suffix = {});  // spare
    static Tween DoTextDoubleCurrency(Label& text, double initialValue, double finalValue, float duration,
                                      std::string prefix = {}, std::string suffix = {});

    // The same with a function that makes the text of a number.

    static Tween DoTextInt(Label& text, int initialValue, int finalValue, float duration,
                           const std::invocable<int> auto& converter) {
        return DoText(text, initialValue, finalValue, duration, converter);
    }
    // The constraint keeps the overloads apart: a text cannot be called with a number, so it
    // selects the version with format and prefix.
    static Tween DoTextFloat(Label& text, float initialValue, float finalValue, float duration,
                             const std::invocable<float> auto& converter) {
        return DoText(text, initialValue, finalValue, duration, converter);
    }
    static Tween DoTextDouble(Label& text, double initialValue, double finalValue, float duration,
                              const std::invocable<double> auto& converter) {
        return DoText(text, initialValue, finalValue, duration, converter);
    }

private:
    // T is deduced from both ends, so they must have the same type.
    template <class T, class Converter>
    static Tween DoText(Label& text, T initialValue, T finalValue, float duration,
                        const Converter& converter) {
        // The converter is copied, so the caller may pass a temporary. The label is only referred
        // to and must exist whenever this runs.
        const auto show = [&text, converter](T value) { text.SetText(converter(value)); };
        return Tween::Value(&text, show, initialValue, finalValue, duration);
    }
};

}  // namespace Utilities
