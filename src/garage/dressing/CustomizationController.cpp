#include "garage/dressing/CustomizationController.h"

#include "core/data/tables/rows/LevelData.h"
#include "core/hub/EventManager.h"
#include "garage/CustomizationLogger.h"
#include "garage/catalogue/CarCustomizationSO.h"
#include "platform/data/Registry.h"

using Managers::EventManager;

REGISTER(CustomizationController)

void CustomizationController::OnCreated() {
    for (auto* handler : Object().GetComponentsInChildren<CustomizationHandlerBase>(true))
        handlers[handler->customizationType] = handler;
}

void CustomizationController::OnEnabled() {
    Listen(EventManager::ApplyCustomization, &CustomizationController::ApplyCustomization);
    Listen(EventManager::OnGarageTabButtonClicked, &CustomizationController::ResetByType);
    Listen(EventManager::OnArcadeCustomizationPanelClosed, &CustomizationController::ResetCustomizations);
    Listen(EventManager::OnGarageClosed, &CustomizationController::ResetCustomizations);
    Listen(EventManager::ResetPreviews, &CustomizationController::ResetCustomizations);
    Listen(EventManager::OnPanelChanged, &CustomizationController::ResetByPanel);
}

CarCustomizationSO* CustomizationController::Catalogue() const {
    return _levelData ? carModification->GetSelectedCarCustomization(_levelData->CarType) : nullptr;
}

void CustomizationController::Dress(const LevelData* levelData, bool isRival) {
    _levelData = levelData;
    for (const auto& [type, handler] : handlers) {
        handler->level = levelData;
        handler->IsRivalCar = isRival;
    }
}

void CustomizationController::Initialize(const LevelData* levelData) {
    Dress(levelData, false);
    if (CarCustomizationSO* catalogue = Catalogue()) catalogue->ResetPreviewStatuses();
    ApplyCustomizations();
}

void CustomizationController::ApplyDefaultCustomizations(const LevelData* levelData) {
    Dress(levelData, false);
    if (const CarCustomizationSO* catalogue = Catalogue())
        for (CustomizationItemBase* item : catalogue->GetDefaultItems(*levelData))
            ApplyCustomizationsOnStart(item);
}

void CustomizationController::ApplyRandomCustomizations(const LevelData* levelData) {
    using enum CustomizationType;
    for (CustomizationType type : {BodyRust, RimRust, WindowMaterial}) handlers.Erase(type);
    Dress(levelData, true);
    const CarCustomizationSO* catalogue = Catalogue();
    if (!catalogue) return;
    for (CustomizationItemBase* item : catalogue->GetRandomItems(*levelData))
        if (CustomizationHandlerBase* handler = HandlerOf(item)) handler->Apply(*item);
}

void CustomizationController::ApplyCustomizations() {
    const CarCustomizationSO* catalogue = Catalogue();
    if (!catalogue) return;
    for (CustomizationType type : catalogue->GetAllCustomizationTypes())
        ApplyCustomizationsOnStart(catalogue->GetEquippedItem(*_levelData, type));
}

CustomizationHandlerBase* CustomizationController::HandlerOf(const CustomizationItemBase* item) {
    if (!item) {
        CustomizationLogger::LogWarning("Customization item is null.");
        return nullptr;
    }
    CustomizationHandlerBase** handler = handlers.Find(item->CustomizationType);
    if (!handler)
        CustomizationLogger::LogWarning("No handler found for customization type: {}",
                                        NameOf(item->CustomizationType));
    return handler ? *handler : nullptr;
}

void CustomizationController::ApplyCustomizationsOnStart(CustomizationItemBase* item) {
    CustomizationHandlerBase* handler = HandlerOf(item);
    if (!handler) return;
    Catalogue()->Equip(*item);
    handler->Apply(*item);
    EventManager::OnCustomizationApplied(item);
}

void CustomizationController::ApplyCustomization(CustomizationItemBase* item, bool isTuning) {
    if (!IsCurrentCar()) return;
    CustomizationHandlerBase* handler = HandlerOf(item);
    if (!handler) return;
    CarCustomizationSO& catalogue = *Catalogue();
    CustomizationBase& kind = *catalogue.GetCustomizationByType(item->CustomizationType);
    kind.ResetPreviewStatuses();
    if (isTuning || item->IsUnlocked || carModification->TestCustomization()) {
        catalogue.Equip(*item);
    } else {
        item->IsPreviewed = kind.PreviewingItem = true;
    }
    handler->Apply(*item);
    EventManager::OnCustomizationApplied(item);
    if (isTuning || item->IsUnlocked) carModification->SaveCustomizationData(*_levelData);

    // Under the rust waits the paint.
    const auto* body = dynamic_cast<BodyRustCustomizationItemBase*>(item);
    if (body && !body->IsRusted)
        EventManager::ApplyCustomization(catalogue.GetEquippedItem(*_levelData, CustomizationType::BodyPaint),
                                         false);
}

void CustomizationController::ResetCustomizations() {
    CarCustomizationSO* catalogue = Catalogue();
    if (!catalogue) return;
    catalogue->ResetPreviewStatuses();
    if (IsCurrentCar()) ApplyCustomizations();
}
