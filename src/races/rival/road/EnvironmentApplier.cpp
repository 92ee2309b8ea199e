/*
 * Dresses a piece of road when it starts: it switches between the default and the desert road,
 * gives the renderer the material of the present environment, and copies props to both sides. The
 * quality level decides which desert model and which set of materials are used. Parts that aren't
 * assigned are skipped, so a piece may have only some of them.
 */
#include "core/data/looks/EnvironmentSettingsSO.h"
#include "core/interfaces/IGameSettingsProvider.h"
#include "core/vocabulary/Presentation.h"
#include "platform/assets/Assets.h"
#include "platform/assets/Template.h"
#include "platform/data/OrderedMap.h"
#include "platform/data/Registry.h"
#include "platform/drawing/MaterialAsset.h"
#include "platform/drawing/ModelView.h"
#include "platform/math/Angles.h"

namespace RaceMechanics::Scripts::Roads {

/// Gives a piece of road the surface and the surroundings of the present environment.
class EnvironmentApplier final : public Component {
public:
    using Materials = OrderedMap<EnvironmentType, AssetRef<MaterialAsset>>;

    Ref<ModelView> roadRenderer;
    Materials roadMaterials, roadLowQualityMaterials;
    Ref<SceneObject> leftSidePropsParent, rightSidePropsParent;
    Ref<SceneObject> defaultRoad, desertRoad, desertRoadLowQuality;
    FIELDS(roadRenderer, roadMaterials, roadLowQualityMaterials, leftSidePropsParent, rightSidePropsParent,
           defaultRoad, desertRoad, desertRoadLowQuality)

    void ApplyEnvironment() const {
        const EnvironmentType type = environmentSettings->GetCurrentEnvironmentType();
        // Levels below MidHigh count as weak; MidHigh itself gets the full materials.
        const bool isWeak = gameSettings->GetQualityLevel() < Utilities::QualityLevel::MidHigh;
        const auto [left, right, isDesert] = environmentSettings->GetRaceSurroundings(type);
        if (defaultRoad) defaultRoad->SetActive(!isDesert);
        if (SceneObject* desert = isWeak ? desertRoadLowQuality : desertRoad) desert->SetActive(isDesert);
        const auto* material = (isWeak ? roadLowQualityMaterials : roadMaterials).Find(type);
        // An environment without an entry leaves the renderer with the material it has.
        if (material && roadRenderer) roadRenderer->OwnMaterial(0) = **material;
        PlaceProps(left, leftSidePropsParent, -1);
        PlaceProps(right, rightSidePropsParent, 1);
    }

private:
    void OnStarted() override { ApplyEnvironment(); }

    static void PlaceProps(const AssetKey& props, SceneObject* parent, float side) {
        constexpr float fromMiddle = 8.351405f;  // metres
        const auto original = Assets::Load<Template>(props.key);
        // A side without a template or a parent stays bare, and the other side is still filled.
        if (!original || !parent) return;
        Transform& place = Copy(original->Root(), parent).transform;
        // The left side passes -1 and stands at x = -8.351405, the right one passes 1 and stands
        // at 8.351405.
        place.SetLocalPosition({side * fromMiddle, 0, 0});
        place.SetLocalRotation(RotationFrom({0, -180 * side, 0}));
        // Turns of 180 and -180 degrees face the same way, so it is this negative x scale that
        // mirrors the left props.
        place.SetLocalScale({side, 1, 1});
    }

    Inject<Scriptables::EnvironmentSettingsSO> environmentSettings{this};
    Inject<Interfaces::IGameSettingsProvider> gameSettings{this};
};
REGISTER(EnvironmentApplier)

}  // namespace RaceMechanics::Scripts::Roads
