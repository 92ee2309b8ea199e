#pragma once
#include <cstdint>
#include <glm/vec3.hpp>
#include <string>
#include <vector>

#include "platform/data/Fields.h"

class Random;
class Rigidbody;
class Transform;

namespace RaceMechanics::Scripts::Extensions {

struct ExtensionMethods {
    /// "1st", "2nd", "13th"; what is no place stays a number.
    static std::string GetOrdinal(int number);
    /// The nearest angle of a range in degrees, whole turns aside.
    static float ClampAngle(float angle, float min, float max);  // spare

    /// To the place, turn and size of its parent.
    static void ResetTransform(Transform& transform);  // spare
    /// So much of the way to the target, from 0 to 1.
    static void LerpPos(Transform& transform, glm::vec3 target, float share);  // spare
    /// So many metres of the way, and not beyond.
    static void MoveTowards(Transform& transform, glm::vec3 target, float maxDelta);  // spare
    /// The lowest layer of a mask, 0 left out: -1 when it has no other. An empty mask gives 0.
    static int ToSingleLayer(uint32_t mask);  // spare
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
    /// In joules.
    static float KineticEnergy(const Rigidbody& body);  // spare
};

}  // namespace RaceMechanics::Scripts::Extensions
