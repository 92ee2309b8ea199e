/*
 * Puts the equipped colour, wheels and neon on a car. ApplyAllCustomization asks the shared data
 * objects for each choice and passes what it finds to the renderers, the wheel holders and the
 * neon light; a spoiler comes only through its own call. Wheels and spoilers are copies hung under
 * a holder, which remembers what it carries so that the next part can replace it. A holder learns
 * of the part it starts with in OnCreated, so that must run before its first update.
 */
#include "races/rival/car/CarCustomizationController.h"

#include "platform/data/Registry.h"
#include "platform/drawing/Decal.h"
#include "platform/math/Angles.h"
#include "platform/objects/Copy.h"
#include "platform/objects/World.h"
#include "races/workshop/data/CustomizationData.h"

namespace RaceMechanics::Scripts::Car {

REGISTER(WheelHolder)
REGISTER(SpoilerHolder)  // spare
REGISTER(NeonSetter)
REGISTER(CarCustomizationController)

namespace {
// Null for an object without children, so callers have to test the result.
SceneObject* FirstChild(const SceneObject& object) {
    return object.Children().empty() ? nullptr : object.Children().front();
}

/// A copy in its place, or none when it is there already.
SceneObject* Mount(const SceneObject& original, SceneObject& holder, Ref<SceneObject>& mounted) {
    if (mounted == &original) return nullptr;
    // The old part goes before the copy is made, and the reference then points to the copy, not to
    // the original.
    if (mounted) World::Destroy(mounted);
    mounted = &Copy(original, &holder);
    return mounted;
}
}  // namespace

// Remembers a wheel that is already under the holder; otherwise the first update would leave it
// standing beside the new one.
void WheelHolder::OnCreated() { _currentWheel = FirstChild(Object()); }

void WheelHolder::UpdateWheel(const SceneObject& wheelObject, const Colour& color) {
    SceneObject* wheel = Mount(wheelObject, Object(), _currentWheel);
    if (!wheel) return;
    wheel->transform.SetLocalPosition({0, 0, 0});
    // The quaternion without rotation, w first: the copy takes its pose from the holder, not from
    // the original.
    wheel->transform.SetLocalRotation({1, 0, 0, 0});
    wheel->transform.SetLocalScale(1);
    constexpr int paint = 3;  // the material that all models have for rims
    const SceneObject* first = FirstChild(*wheel);
    auto* view = first ? first->GetComponent<ModelView>() : nullptr;
    // A wheel with no child, or whose first child has no view, keeps its colours, as it does for
    // an alpha of 0.
    if (view && color.a > 0) view->OwnMaterial(paint).Set("_Color", color);
}

void SpoilerHolder::OnCreated() { _currentSpoiler = FirstChild(Object()); }

void SpoilerHolder::UpdateSpoiler(const SceneObject& spoilerObject, glm::vec3 spoilerPosition,
                                  glm::vec3 spoilerRotation) {
    SceneObject* spoiler = Mount(spoilerObject, Object(), _currentSpoiler);
    if (!spoiler) return;
    spoiler->transform.SetLocalPosition(spoilerPosition);
    spoiler->transform.SetLocalRotation(RotationFrom(spoilerRotation));
}

void NeonSetter::SetNeonColor(const Colour& color) const { Need<LightSpot>().colour = color; }

void NeonSetter::SetNeonActivity(bool state) const { Need<LightSpot>().SetEnabled(state); }

// A choice that comes back null is skipped, and the car keeps what it has there.
void CarCustomizationController::ApplyAllCustomization() const {
    using namespace Scriptables;
    if (const auto* color = CarColorDataSO::Instance().GetCurrentEquipedCarColor())
        Paint(color->Color1, color->Color2, color->Metallic, color->Smoothness);
    if (const auto* wheel = WheelDataSo::Instance().GetCurrentEquipedWheel())
        UpdateWheels(wheel->WheelObject->Root(), wheel->ShopColor);
    if (const auto* neon = NeonDataSO::Instance().GetCurrentEquipedNeon()) UpdateNeon(neon->NeonColor);
}

void CarCustomizationController::Paint(const Colour& color1, const Colour& color2, float metallic,
                                       float smoothness) const {
    for (const auto& [view, index] : renderers) {
        // Skips entries without a view or with an index outside its materials: with 3 materials, 0
        // to 2 pass.
        if (!view || index < 0 || static_cast<size_t>(index) >= view->Materials().size()) continue;
        Material& paint = view->OwnMaterial(index);
        paint.colour = color1;
        paint.rimColour = color2;
        paint.metal = metallic;
        // The material stores the opposite of smoothness: 0.8 becomes a roughness of 0.2.
        paint.roughness = 1 - smoothness;
    }
}

void CarCustomizationController::UpdateWheels(const SceneObject& wheelObject, const Colour& color) const {
    for (const Ref<WheelHolder> holder : wheelHolders) holder->UpdateWheel(wheelObject, color);
}

void CarCustomizationController::UpdateSpoiler(const SceneObject& spoilerObject, glm::vec3 spoilerPosition,
                                               glm::vec3 spoilerRotation) const {
    spoilerHolder->UpdateSpoiler(spoilerObject, spoilerPosition, spoilerRotation);
}

}  // namespace RaceMechanics::Scripts::Car
