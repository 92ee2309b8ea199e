/*
 * Puts items onto a car: builds parts, paints surfaces, swaps decal textures, colours lights and
 * turns objects. The handlers of one car work together through what each has in `worn`, through
 * the map `all`, and through the lists of built parts. Part handlers fill these lists; paint,
 * texture and exhaust handlers read them anew at each `Apply`. So a part must be on the car before
 * whatever covers it or hangs on it, and `connectedCustomizationTypes` has such items put on again
 * when the part changes later.
 */
#include "garage/dressing/CustomizationHandlers.h"

#include <algorithm>

#include "assets/ProjectBuilder.h"
#include "core/data/tables/rows/LevelData.h"
#include "core/hub/events/Tuning.h"
#include "driving/effects/CarAssembly.h"
#include "garage/CustomizationLogger.h"
#include "garage/dressing/CarMarkers.h"
#include "platform/data/Registry.h"
#include "platform/math/Angles.h"
#include "platform/objects/World.h"

namespace Hub = Managers::EventManager;

REGISTER(ObjectCustomizationHandler)
REGISTER(MultipleObjectCustomizationHandler)
REGISTER(ConnectedMultipleObjectCustomizationHandler)  // spare
REGISTER(PaintCustomizationHandler)
REGISTER(TextureCustomizationHandler)
REGISTER(ProjectorCustomizationHandler)
REGISTER(RotationValueCustomizationHandler)

void CustomizationHandlerBase::OnEnabled() {
    // A handler whose list is empty at this moment doesn't listen, so types added afterwards go
    // unheard until it is enabled again.
    if (!connectedCustomizationTypes.empty())
        Listen(Hub::OnCustomizationApplied, &CustomizationHandlerBase::OnCustomizationApplied);
}

void CustomizationHandlerBase::OnCustomizationApplied(CustomizationItemBase* item) {
    // The event brings the item that changed, but what goes on again is this handler's own `worn`.
    // A paint handler connected to a kind of part thus repaints once a new part is there. The car
    // is not compared, so a handler of another car that hears the event also puts on its own item
    // again.
    if (worn && item && std::ranges::count(connectedCustomizationTypes, item->CustomizationType))
        Apply(*worn);
}

std::string CustomizationHandlerBase::GetAssetGroupKey() const {
    // With `assetGroupKey` "Rims" a generic handler gives "Generic-Rims". Otherwise `level` is
    // read, so it must be set before the first `Apply`.
    return (isGeneric ? "Generic" : std::string(NameOf(level->CarType))) + "-" + assetGroupKey;
}

void CustomizationHandlerBase::LogUnsupported(const CustomizationItemBase& item) {
    CustomizationLogger::LogWarning("Unsupported customization item type: {}",
                                    NameOf(item.CustomizationType));
}

CustomizationItemBase* CustomizationHandlerBase::Worn(CustomizationType type) const {
    // Null has three causes: no map yet, no handler for the kind, or a handler that wears nothing.
    // Callers treat them alike.
    CustomizationHandlerBase* const* handler = all ? all->Find(type) : nullptr;
    return handler ? (*handler)->worn : nullptr;
}

// Parts.

namespace {

SceneObject* Build(const std::string& groupKey, const std::string& key, SceneObject& parent) {
    // A plain mesh has priority and gets an object of its own to carry it. Without one, the same
    // two keys are looked up as a whole game asset.
    const std::shared_ptr<ModelAsset> model = ProjectBuilder::GetMesh(groupKey, key);
    if (!model) return ProjectBuilder::GetGameAsset(groupKey, key, {.parent = &parent});
    SceneObject& part = SceneObject::New(key, &parent);
    part.AddComponent<ModelView>().model = model;
    return &part;
}

}  // namespace

void ObjectCustomizationHandler::Apply(CustomizationItemBase& item) {
    // Checked before anything is removed, so an unsuitable item leaves the old part on the car.
    const auto* part = As<ObjectCustomizationItemBase>(item);
    if (!part) return;
    _instances.clear();
    // An empty key stands for the car's own part: that is shown again, and the loop below then
    // only clears the places.
    ShowBuiltIn(part->Key.empty());
    for (SceneObject* parent : Parents()) {
        // Children go from the back until the kept ones remain: with three there and one kept, the
        // third and the second go. The loop relies on each being gone from the list at once, so a
        // delayed destruction would not do.
        if (!parent) continue;
        while (parent->Children().size() > KeptChildren()) World::DestroyNow(parent->Children().back());
        if (part->Key.empty()) continue;
        SceneObject* instance = Build(GetAssetGroupKey(), part->Key, *parent);
        // A place whose part can't be built stays without one and adds nothing to `_instances`;
        // the other places are still filled.
        if (!instance) continue;
        Place(*instance, *part);
        _instances.push_back(instance);
    }
}

void ObjectCustomizationHandler::Place(SceneObject& part, const ObjectCustomizationItemBase& item) const {
    part.transform.SetLocalPosition(item.Position);
    part.transform.SetLocalRotation(RotationFrom(item.Rotation));
    part.transform.SetLocalScale(item.Scale);
}

void MultipleObjectCustomizationHandler::Place(SceneObject& part,
                                               const ObjectCustomizationItemBase& item) const {
    part.transform.SetLocalRotation(RotationFrom(item.Rotation));
    for (ModelView* view : part.GetComponentsInChildren<ModelView>(true)) view->castsShadow = false;
}

void MultipleObjectCustomizationHandler::ShowBuiltIn(bool isSeen) const {
    // Replaces the base's use of `builtIn`: the rims are switched by the `CarAssembly` above, and
    // without one nothing happens.
    if (auto* car = Object().GetComponentInParent<CarAssembly>()) car->ShowOwnRims(isSeen);
}

std::vector<Ref<SceneObject>> ConnectedMultipleObjectCustomizationHandler::Parents() const {
    std::vector<Ref<SceneObject>> places;
    // Two exhaust points on the worn part give two places. If that handler has built nothing, the
    // result is empty and no exhaust is built. `connectedHandler` itself must be set.
    for (SceneObject* part : connectedHandler->Instances()) {
        if (!part) continue;
        for (ExhaustPoint* point : part->GetComponentsInChildren<ExhaustPoint>())
            places.push_back(&point->Object());
    }
    return places;
}

// Surfaces.

std::vector<PaintableSurface> PaintCustomizationHandler::Surfaces() const {
    // A copy, so that surfaces of worn parts don't pile up in the field from one call to the next.
    std::vector<PaintableSurface> surfaces = paintableMeshes;
    const auto add = [&](const SceneObject& part) {
        for (ModelView* view : part.GetComponentsInChildren<ModelView>(true))
            surfaces.push_back({view, connectedSlot});
    };
    for (ObjectCustomizationHandler* handler : connectedHandlers) {
        for (SceneObject* part : handler->Instances()) {
            if (!part) continue;
            // Markers narrow down what is painted: of a part with five views and one marker above
            // two of them, only these two are added. A part without markers gives all that it has.
            const auto marked = part->GetComponentsInChildren<PaintableCarPart>(true);
            for (PaintableCarPart* piece : marked) add(piece->Object());
            if (marked.empty()) add(*part);
        }
    }
    return surfaces;
}

bool PaintCustomizationHandler::IsHiddenByRust(const CustomizationItemBase& paint) const {
    if (customizationType != CustomizationType::BodyPaint || IsRivalCar || paint.IsPreviewed) return false;
    // Without a rust handler, or with nothing worn there, the cast gives null and the paint shows.
    const auto* body = dynamic_cast<BodyRustCustomizationItemBase*>(Worn(CustomizationType::BodyRust));
    return body && body->IsRusted;
}

void PaintCustomizationHandler::Apply(CustomizationItemBase& item) {
    if (IsHiddenByRust(item)) return;
    const std::vector<PaintableSurface> surfaces = Surfaces();
    if (surfaces.empty())
        CustomizationLogger::LogWarning("The car has nothing that takes {}", NameOf(item.CustomizationType));
    item.Apply(surfaces, GetAssetGroupKey());
    const auto* material = dynamic_cast<MaterialCustomizationBase*>(&item);
    // A material may ask for the body paint on top of itself. The worn paint is then applied
    // directly to this handler's surfaces, not through the paint's own handler, so
    // `IsHiddenByRust` is not asked here. It has to follow the material's own `Apply`.
    if (!material || !material->UseBodyPaint) return;
    if (const CustomizationItemBase* paint = Worn(CustomizationType::BodyPaint)) {
        paint->Apply(surfaces, {});
    } else {
        CustomizationLogger::LogWarning("No BodyPaint equipped to apply.");
    }
}

std::vector<Ref<Decal>> TextureCustomizationHandler::Places() const {
    std::vector<Ref<Decal>> places = decals;
    for (ObjectCustomizationHandler* handler : connectedHandlers) {
        for (SceneObject* part : handler->Instances()) {
            if (!part) continue;
            for (PlatePoint* point : part->GetComponentsInChildren<PlatePoint>(true))
                if (point->plateRenderer) places.push_back(point->plateRenderer);
        }
    }
    return places;
}

void TextureCustomizationHandler::Apply(CustomizationItemBase& item) {
    const auto* picture = As<TextureCustomizationItemBase>(item);
    if (!picture) return;
    Show(ProjectBuilder::GetTexture(GetAssetGroupKey(), picture->Key));
    for (Decal* decal : Places()) {
        decal->offset = picture->Offset;
        // Set either way, so that decals hidden by the empty texture come back with the next
        // picture.
        decal->Object().SetActive(picture->Key != TextureCustomizationItemBase::emptyTexture);
    }
}

// Changes the texture alone; offset and visibility stay as the last item left them.
void TextureCustomizationHandler::Show(const AssetRef<Texture>& texture) const {
    for (Decal* decal : Places()) decal->texture = texture;
}

void ProjectorCustomizationHandler::Apply(CustomizationItemBase& item) {
    const auto* paint = As<SingleColorPaintItem>(item);
    if (!paint) return;
    for (LightSpot* light : lights) {
        light->colour = paint->Color;
        // Alpha serves as the switch: 0 turns the light's object off, 0.5 leaves it on.
        light->Object().SetActive(paint->Color.a > 0);
    }
}

void RotationValueCustomizationHandler::Apply(CustomizationItemBase& item) {
    const auto* angle = As<SingleValueCustomizationItem>(item);
    if (!angle) return;
    for (SceneObject* target : targetTransforms) {
        if (!target) continue;
        glm::vec3 degrees = DegreesOf(target->transform.LocalRotation());
        const bool isMirrored =
            target->transform.LocalScale().x <= 0 || target->transform.LocalPosition().x < 0;
        // The enumerator is the index into the vector, so X, Y, Z must keep their order. The angle
        // replaces the old one and doesn't add up when applied again; the other two axes keep
        // theirs. With a value of 5, a target at x = 0.8 gets 5 and one at x = -0.8 gets -5, as
        // does one with a negative x scale.
        degrees[static_cast<int>(axisType)] = isMirrored ? -angle->Value : angle->Value;
        target->transform.SetLocalRotation(RotationFrom(degrees));
    }
}
