#include "garage/dressing/CustomizationHandlers.h"

#include "assets/ProjectBuilder.h"
#include "core/data/tables/rows/LevelData.h"
#include "core/hub/EventManager.h"
#include "garage/CustomizationLogger.h"
#include "garage/catalogue/CarCustomizationSO.h"
#include "platform/data/Registry.h"
#include "platform/math/Angles.h"
#include "platform/objects/World.h"

using Managers::EventManager;
using MarigroveAPI::Scripts::Builders::ProjectBuilder;

REGISTER(PaintCustomizationHandler)
REGISTER(BodyColorObjectCustomizationHandler)
REGISTER(BodyRustCustomizationHandler)

CustomizationItemBase* CustomizationHandlerBase::Worn(CustomizationType type) const {
    const CarCustomizationSO* catalogue = carModification->GetSelectedCarCustomization(level->CarType);
    if (!catalogue) return nullptr;
    if (!IsRivalCar) return catalogue->GetEquippedItem(*level, type);
    CustomizationBase* kind = catalogue->GetCustomizationByType(type);
    return kind ? kind->GetRandomItem(level->CarVariantType) : nullptr;
}

bool CustomizationHandlerBase::IsHiddenByRust(const CustomizationItemBase& paint) const {
    if (IsRivalCar || paint.IsPreviewed) return false;
    const auto* body = dynamic_cast<BodyRustCustomizationItemBase*>(Worn(CustomizationType::BodyRust));
    return body && body->IsRusted;
}

void PaintCustomizationHandler::Apply(CustomizationItemBase& item) {
    const auto* paint = dynamic_cast<PaintCustomizationBase*>(&item);
    if (!paint) return;
    const bool isBody = customizationType == CustomizationType::BodyPaint;
    if (!isBody || !IsHiddenByRust(item)) paint->Apply(paintableMeshes);
}

void BodyColorObjectCustomizationHandler::OnEnabled() {
    Listen(EventManager::OnCustomizationApplied,
           &BodyColorObjectCustomizationHandler::OnCustomizationApplied);
}

void BodyColorObjectCustomizationHandler::Apply(CustomizationItemBase& item) {
    const auto* part = dynamic_cast<ObjectCustomizationItemBase*>(&item);
    if (!part) return;
    for (SceneObject* old : parent->Children()) World::Destroy(old);
    _createdInstance = nullptr;
    if (part->Key.empty()) return;  // the car as it was built

    SceneObject& object = SceneObject::New(part->Key, parent);
    object.transform.SetLocalPosition(part->Position);
    object.transform.SetLocalRotation(RotationFrom(part->Rotation));
    object.transform.SetLocalScale(part->Scale);
    auto& view = object.AddComponent<ModelView>();
    view.model = ProjectBuilder::GetMesh("Generic-" + assetGroupKey, part->Key);
    _createdInstance = &view;
    PaintWithBodyColour();
}

void BodyColorObjectCustomizationHandler::OnCustomizationApplied(CustomizationItemBase* item) {
    if (level && item && item->CustomizationType == CustomizationType::BodyPaint && !IsHiddenByRust(*item))
        PaintWithBodyColour();
}

void BodyColorObjectCustomizationHandler::PaintWithBodyColour() {
    if (!_createdInstance) return;
    const auto* paint = dynamic_cast<PaintCustomizationBase*>(Worn(CustomizationType::BodyPaint));
    if (!paint) return CustomizationLogger::LogWarning("No BodyPaint equipped to apply.");
    const PaintableSurface surface{_createdInstance, 0};
    paint->Apply({&surface, 1});
}

void BodyRustCustomizationHandler::Apply(CustomizationItemBase& item) {
    if (const auto* body = dynamic_cast<BodyRustCustomizationItemBase*>(&item)) body->Apply(paintableMeshes);
}
