/*
 * Dresses a car by giving each catalogue item to the handler of its type. OnCreated collects the
 * handlers below this object; Dress then has to hand them the level before items are put on. Whole
 * outfits go through PutOn, which first tells all handlers what they will wear and then applies
 * the items one by one, equipping them if this is the current car. Hub events bring single changes
 * and resets, and a locked item is shown as a preview that the next reset removes.
 */
#include "garage/dressing/CustomizationController.h"

#include "core/data/tables/rows/LevelData.h"
#include "core/hub/events/Garages.h"
#include "core/hub/events/Hall.h"
#include "core/hub/events/OpenScreens.h"
#include "core/hub/events/Tuning.h"
#include "garage/CustomizationLogger.h"
#include "garage/catalogue/CarCustomizationSO.h"
#include "platform/data/Registry.h"
#include "platform/log/Log.h"
#include "platform/ui/Texture.h"

namespace Hub = Managers::EventManager;

REGISTER(CustomizationController)

void CustomizationController::OnCreated() {
    // If two handlers have the same type, the later one replaces the earlier in the map.
    for (auto* handler : Object().GetComponentsInChildren<CustomizationHandlerBase>(true))
        handlers[handler->customizationType] = handler;
    // The handlers share the map itself, not a copy, so a type erased later is gone for them too.
    for (const auto& [type, handler] : handlers) handler->all = &handlers;
}

void CustomizationController::OnEnabled() {
    Listen(Hub::ApplyCustomization, &CustomizationController::ApplyCustomization);
    Listen(Hub::OnGarageTabButtonClicked, &CustomizationController::ResetCustomizations);
    Listen(Hub::OnArcadeCustomizationPanelClosed, &CustomizationController::ResetCustomizations);
    Listen(Hub::OnGarageClosed, &CustomizationController::ResetCustomizations);
    Listen(Hub::ResetPreviews, &CustomizationController::ResetCustomizations);
    Listen(Hub::OnPanelChanged, &CustomizationController::ResetCustomizations);
}

// Null until Dress has set a level.
CarCustomizationSO* CustomizationController::Catalogue() const {
    return _levelData ? carModification->GetSelectedCarCustomization(_levelData->CarType) : nullptr;
}

void CustomizationController::Dress(const LevelData* levelData, bool isRival) {
    _levelData = levelData;
    _isRival = isRival;
    for (const auto& [type, handler] : handlers) {
        handler->level = levelData;
        handler->IsRivalCar = isRival;
    }
}

void CustomizationController::Initialize(const LevelData* levelData) {
    Dress(levelData, false);
    // Has to come before dressing: while a kind is being previewed, its GetEquippedItem answers
    // with the previewed item instead of the equipped one.
    if (CarCustomizationSO* catalogue = Catalogue()) catalogue->ResetPreviewStatuses();
    ApplyCustomizations();
}

void CustomizationController::ApplyDefaultCustomizations(const LevelData* levelData) {
    Dress(levelData, false);
    if (const CarCustomizationSO* catalogue = Catalogue()) PutOn(catalogue->GetDefaultItems(*levelData));
}

void CustomizationController::ApplyRandomCustomizations(const LevelData* levelData) {
    using enum CustomizationType;
    // Erased for good, not just for this call: PutOn drops items of these types from now on, since
    // HandlerOf finds nobody for them.
    for (CustomizationType type : {BodyRust, RimRust, WindowMaterial}) handlers.Erase(type);
    Dress(levelData, true);
    if (const CarCustomizationSO* catalogue = Catalogue()) PutOn(catalogue->GetRandomItems(*levelData));
}

void CustomizationController::ApplyRivalLook(const Colour& paint, const std::string& plate) {
    if (auto** handler = handlers.Find(CustomizationType::BodyPaint)) {
        // The item ends with this block, so worn is set to null and not to its address. Both
        // layers get the same colour, and gloss and coat keep the defaults of the type, such as a
        // Smoothness of 0.9.
        DoubleLayerColorPaintItem item;
        item.Color = item.AdditiveColor = paint;
        (*handler)->worn = nullptr;
        (*handler)->Apply(item);
    }
    auto** handler = handlers.Find(CustomizationType::Plate);
    // Null if there is no plate handler or if it does not show textures; the plate then stays as
    // it is.
    if (auto* picture = handler ? dynamic_cast<TextureCustomizationHandler*>(*handler) : nullptr) {
        auto texture = std::make_shared<Texture>();
        texture->picture = "box 8 #F4F5F0";
        texture->text = plate;
        // The picture is made here and belongs to no catalogue item, so none is recorded as worn.
        picture->worn = nullptr;
        picture->Show(texture);
    }
}

void CustomizationController::ApplyCustomizations() {
    if (const CarCustomizationSO* catalogue = Catalogue()) PutOn(catalogue->GetAllEquippedItems(*_levelData));
}

// Null for a missing item as well as for a type without a handler, each with a warning, so callers
// need just one check.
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

void CustomizationController::PutOn(Items items) {
    // Items without a handler go first, as the loops below use the result of HandlerOf unchecked.
    std::erase_if(items, [this](const CustomizationItemBase* item) { return !HandlerOf(item); });
    // Some look at what else the car wears, also at what comes after them.
    for (CustomizationItemBase* item : items) HandlerOf(item)->worn = item;
    for (CustomizationItemBase* item : items) {
        // Equipped before it is applied, so it stays equipped even if applying it fails.
        if (IsCurrentCar()) Catalogue()->Equip(*item);
        PutOn(*item);
    }
}

/// What can't be put on keeps nobody from driving.
void CustomizationController::PutOn(CustomizationItemBase& item) try {
    // The item must have a handler; both callers have checked that.
    CustomizationHandlerBase& handler = *HandlerOf(&item);
    CustomizationLogger::Log("Applying customization: {}", NameOf(item.CustomizationType));
    // Set here as well for ApplyCustomization, which comes without the loop over a whole outfit.
    handler.worn = &item;
    handler.Apply(item);
    // Not reached if Apply throws: the error is logged, the next item still gets its turn, and
    // worn keeps pointing to this one.
    Hub::OnCustomizationApplied(&item);
} catch (const std::exception& error) {
    Log::Error("{} {} is not on the car: {}", NameOf(item.CustomizationType), item.ID, error.what());
}

void CustomizationController::ApplyCustomization(CustomizationItemBase* item, bool isTuning) {
    if (!IsCurrentCar()) return;
    // Also turns away a null item, before it is used below.
    if (!HandlerOf(item)) return;
    CarCustomizationSO& catalogue = *Catalogue();
    CustomizationBase& kind = *catalogue.GetCustomizationByType(item->CustomizationType);
    // Ends the preview of this kind only; other kinds keep theirs.
    kind.ResetPreviewStatuses();
    // A tuning step equips its item even while it is locked, and so does test mode.
    if (isTuning || item->IsUnlocked || carModification->TestCustomization()) {
        catalogue.Equip(*item);
    } else {
        // Both flags are needed: PreviewingItem makes GetEquippedItem look for a preview, and
        // IsPreviewed tells which item it is. The equipped item keeps its flag and returns after a
        // reset.
        item->IsPreviewed = kind.PreviewingItem = true;
    }
    PutOn(*item);
    // An item that is equipped only through test mode is not saved, nor is a preview.
    if (isTuning || item->IsUnlocked) carModification->SaveCustomizationData(*_levelData);

    // Under the rust waits the paint.
    const auto* body = dynamic_cast<BodyRustCustomizationItemBase*>(item);
    // A clean body item only sets the rust to 0 and leaves the rust's colours behind, so the
    // equipped paint is sent through the same event. That second pass ends here, as a paint is not
    // a rust item.
    if (body && !body->IsRusted)
        Hub::ApplyCustomization(catalogue.GetEquippedItem(*_levelData, CustomizationType::BodyPaint), false);
}

void CustomizationController::ResetCustomizations() {
    CarCustomizationSO* catalogue = Catalogue();
    if (!catalogue) return;
    // The previews are cleared even if this car is not the current one; only the current car is
    // then dressed again.
    catalogue->ResetPreviewStatuses();
    if (IsCurrentCar()) ApplyCustomizations();
}
