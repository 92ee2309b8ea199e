#pragma once
#include <string>
#include <vector>

#include "platform/data/Fields.h"

class Random;

namespace RaceMechanics::Scripts::Extensions {

struct ExtensionMethods {
    /// "1st", "2nd", "13th"; what is no place stays a number.
    static std::string GetOrdinal(int number);
    /// The nearest angle of a range in degrees, whole turns aside.
    static float ClampAngle(float angle, float min, float max);  // spare
};

struct GameUtil {
    /// A range of numbers, and how often one of them is drawn.
    struct RandomSelection {
        float minValue = 0, maxValue = 0;
        float probability = 0;  // from 0 to 1
        FIELDS(minValue, maxValue, probability)
    };
    /// From one of the ranges; -1 when none came, since their probabilities leave something over.
    static float GetRandomValue(const std::vector<RandomSelection>& selections, Random& random);  // spare
    /// "999", "1.5K".
    static std::string DigitCurrency(int value);  // spare
};

}  // namespace RaceMechanics::Scripts::Extensions
