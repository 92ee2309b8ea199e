/*
 * Sets how far a car's wheels stand from its middle, each time an item of one of its two wheel
 * kinds is applied. The distance comes from the wheel points beneath `customizationHolder`, so the
 * new wheels must already be there when the event arrives. The effect anchors are moved last, as
 * they copy what the wheels have by then.
 */
#include <algorithm>
#include <cmath>

#include "core/hub/events/Tuning.h"
#include "garage/catalogue/CustomizationItems.h"
#include "garage/dressing/CarMarkers.h"
#include "platform/data/Registry.h"
#include "platform/math/Angles.h"

namespace Hub = Managers::EventManager;

/// Moves the wheels of a car in or out, to where its new ones belong.
class WheelPositionSetter final : public Component {
public:
    bool staticPosition = false;  // the wheels never move
    std::vector<Ref<SceneObject>> frontWheelTransforms, rearWheelTransforms;
    CustomizationType frontWheelType{}, rearWheelType{};  // after either, both axles are looked at
    Ref<SceneObject> customizationHolder;                 // has the wheel points of what the car wears
    std::vector<Ref<SceneObject>> fxWheelTransformsFront, fxWheelTransformsRear;  // go with the wheels
    FIELDS(staticPosition, frontWheelTransforms, frontWheelType, rearWheelTransforms, rearWheelType,
           customizationHolder, fxWheelTransformsFront, fxWheelTransformsRear)

private:
    using Objects = std::vector<Ref<SceneObject>>;

    void OnEnabled() override {
        Listen(Hub::OnCustomizationApplied, &WheelPositionSetter::OnCustomizationApplied);
    }

    void OnCustomizationApplied(CustomizationItemBase* item) {
        if (staticPosition || !item) return;
        if (item->CustomizationType != frontWheelType && item->CustomizationType != rearWheelType) return;
        ApplyWheelPositions(frontWheelTransforms, true);
        ApplyWheelPositions(rearWheelTransforms, false);
        Follow(fxWheelTransformsFront, frontWheelTransforms);
        Follow(fxWheelTransformsRear, rearWheelTransforms);
    }

    void ApplyWheelPositions(const Objects& wheels, bool isFrontWheel) const {
        // An axle without a point keeps its wheels where they are; with several points, the last
        // one decides. The side of the point doesn't matter: x = -0.75 and x = 0.75 both give
        // 0.75.
        for (const WheelPoint* point : customizationHolder->GetComponentsInChildren<WheelPoint>())
            if (point->IsFrontWheel == isFrontWheel)
                AdjustWheelPositions(wheels, std::abs(point->Place().LocalPosition().x));
    }

    static void AdjustWheelPositions(const Objects& wheels, float fromMiddle) {
        for (SceneObject* wheel : wheels) {
            Transform& place = wheel->transform;
            const glm::vec3 at = place.LocalPosition();
            // Each wheel stays on its own side: with a distance of 0.8, one at 0.7 goes to 0.8 and
            // one at -0.7 to -0.8. Exactly 0 counts as the negative side. The distance is set, not
            // added, so a repeated event changes nothing more.
            place.SetLocalPosition({at.x > 0 ? fromMiddle : -fromMiddle, at.y, at.z});
            // Keeps only the turn about x; any turn about y or z is reset.
            place.SetLocalRotation(RotationFrom({DegreesOf(place.LocalRotation()).x, 0, 0}));
        }
    }

    static void Follow(const Objects& anchors, const Objects& wheels) {
        // Anchors and wheels are paired by index, so both lists need the same order. Surplus
        // entries in the longer one are left alone.
        for (size_t i = 0; i < std::min(anchors.size(), wheels.size()); i++) {
            anchors[i]->transform.SetLocalPosition(wheels[i]->transform.LocalPosition());
            anchors[i]->transform.SetLocalRotation(wheels[i]->transform.LocalRotation());
        }
    }
};
REGISTER(WheelPositionSetter)
