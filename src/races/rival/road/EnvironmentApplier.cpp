#include "core/data/looks/EnvironmentSettingsSO.h"
#include "core/interfaces/IGameSettingsProvider.h"
#include "core/vocabulary/Presentation.h"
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
    using Props = OrderedMap<EnvironmentType, AssetRef<Template>>;

    Ref<ModelView> roadRenderer;
    Materials roadMaterials, roadLowQualityMaterials;
    Props leftSidePropsObjects, rightSidePropsObjects;
    Ref<SceneObject> leftSidePropsParent, rightSidePropsParent;
    Ref<SceneObject> defaultRoad, desertRoad, desertRoadLowQuality;
    FIELDS(roadRenderer, roadMaterials, roadLowQualityMaterials, leftSidePropsObjects, rightSidePropsObjects,
           leftSidePropsParent, rightSidePropsParent, defaultRoad, desertRoad, desertRoadLowQuality)

    void ApplyEnvironment() const {
        const EnvironmentType type = environmentSettings->GetCurrentEnvironmentType();
        const bool isWeak = gameSettings->GetQualityLevel() < Utilities::QualityLevel::MidHigh;
        const bool isDesert = type == EnvironmentType::Dubai;
        if (defaultRoad) defaultRoad->SetActive(!isDesert);
        if (SceneObject* desert = isWeak ? desertRoadLowQuality : desertRoad) desert->SetActive(isDesert);
        const auto* material = (isWeak ? roadLowQualityMaterials : roadMaterials).Find(type);
        if (material && roadRenderer) roadRenderer->OwnMaterial(0) = **material;
        PlaceProps(leftSidePropsObjects, leftSidePropsParent, type, -1);
        PlaceProps(rightSidePropsObjects, rightSidePropsParent, type, 1);
    }

private:
    void OnStarted() override { ApplyEnvironment(); }

    static void PlaceProps(const Props& props, SceneObject* parent, EnvironmentType type, float side) {
        constexpr float fromMiddle = 8.351405f;  // metres
        const auto* original = props.Find(type);
        if (!original || !parent) return;
        // Some look the same from both sides, the others are mirrored.
        const bool isTurned = type != EnvironmentType::Tokyo && type != EnvironmentType::America;
        const bool isMirrored = type != EnvironmentType::Tokyo && side < 0;
        Transform& place = Copy((*original)->Root(), parent).transform;
        place.SetLocalPosition({side * fromMiddle, 0, 0});
        place.SetLocalRotation(RotationFrom({0, isTurned ? -180 * side : 0, 0}));
        place.SetLocalScale({isMirrored ? -1 : 1, 1, 1});
    }

    Inject<Scriptables::EnvironmentSettingsSO> environmentSettings{this};
    Inject<Interfaces::IGameSettingsProvider> gameSettings{this};
};
REGISTER(EnvironmentApplier)

}  // namespace RaceMechanics::Scripts::Roads
