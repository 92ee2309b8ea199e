#pragma once
#include <glm/vec3.hpp>
#include <vector>

#include "platform/drawing/ModelView.h"

namespace RaceMechanics::Scripts::Car {

/// Where a car of the workshop has a wheel.
class WheelHolder : public Component {
public:
    /// A copy of it takes the place of the wheel that is there. Without opacity the colour is the wheel's
    /// own.
    void UpdateWheel(const SceneObject& wheelObject, const Colour& color);

private:
    void OnCreated() override;
    Ref<SceneObject> _currentWheel;
};

/// Where it has a spoiler.
class SpoilerHolder : public Component {
public:
    void UpdateSpoiler(const SceneObject& spoilerObject, glm::vec3 spoilerPosition,
                       glm::vec3 spoilerRotation);

private:
    void OnCreated() override;
    Ref<SceneObject> _currentSpoiler;
};

/// The light of its neon on the ground.
class NeonSetter : public Component {
public:
    void SetNeonColor(const Colour& color) const;
    void SetNeonActivity(bool state) const;
};

/// Puts on a car what its owner chose in the workshop.
class CarCustomizationController : public Component {
public:
    /// A view of the model, and which of its materials is the body's paint.
    struct CarRenderer {
        Ref<ModelView> Renderer;
        int Index = 0;
        FIELDS(Renderer, Index)
    };
    std::vector<CarRenderer> renderers;
    std::vector<Ref<WheelHolder>> wheelHolders;
    Ref<SpoilerHolder> spoilerHolder;
    Ref<NeonSetter> neonSetter;
    FIELDS(renderers, wheelHolders, spoilerHolder, neonSetter)

    /// What the player wears now.
    void ApplyAllCustomization() const;
    void Paint(const Colour& color1, const Colour& color2, float metallic, float smoothness) const;
    void UpdateWheels(const SceneObject& wheelObject, const Colour& color) const;
    void UpdateNeon(const Colour& color) const { neonSetter->SetNeonColor(color); }
    void UpdateSpoiler(const SceneObject& spoilerObject, glm::vec3 spoilerPosition,
                       glm::vec3 spoilerRotation) const;  // spare
};

}  // namespace RaceMechanics::Scripts::Car
