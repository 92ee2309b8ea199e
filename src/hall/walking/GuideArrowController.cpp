/*
 * Keeps an arrow at its source and turns it step by step towards the target, late in the frame.
 */
#include "hall/walking/GuideArrowController.h"

#include <algorithm>
#include <cmath>
#include <glm/geometric.hpp>

#include "platform/data/Registry.h"
#include "platform/math/Angles.h"
#include "platform/time/Clock.h"

REGISTER(GuideArrowController)

void GuideArrowController::PointTo(SceneObject* target) {
    Target = target;
    // OnLateFrame returns early without a target and so wouldn't hide it.
    if (!target) arrowModel->SetActive(false);
}

void GuideArrowController::OnLateFrame() {
    if (!Target || !source) return;
    Place().SetPosition(source->transform.Position());
    const glm::vec3 way = (Target->transform.Position() - Place().Position()) * glm::vec3(1, 0, 1);
    arrowModel->SetActive(glm::length(way) > hideDistanceThreshold);
    // Straight above or below there is no direction, so the rotation stays.
    if (glm::dot(way, way) < 1e-10f) return;
    const glm::quat goal = RotationFrom({0, glm::degrees(std::atan2(way.x, way.z)), 0});
    // At a speed of 5, a frame of 0.02 seconds takes a tenth of the remaining turn. The cap of 1
    // keeps a long frame from turning past the goal.
    const float share = std::min(rotationLerpSpeed * Clock::Delta(), 1.0f);
    Place().SetRotation(glm::slerp(Place().Rotation(), goal, share));
}
