#pragma once
#include <glm/vec3.hpp>

#include "platform/assets/Template.h"
#include "platform/drawing/Colour.h"
#include "races/workshop/data/WorkshopItem.h"

namespace RaceMechanics::Scripts::Scriptables {

/// Something that cars wear. The reward panel tells by its name what it is: "Color", "Tire" or "Neon" stands
/// in it.
struct CustomizationData : WorkshopItem {
    std::string DependentCarName;  // the car that brings it, if any
    Colour ShopColor;              // of its icon, and of a wheel; a transparent one leaves them as they are
    FIELDS_AFTER(WorkshopItem, DependentCarName, ShopColor)

    /// What the first car brings is never new.
    bool ItemSeen() const;
    void SetItemSeen(bool isSeen) { StoredItemSeen() = isSeen; }

private:
    Stored<bool> StoredItemSeen() const { return {SaveName + "ItemSeen"}; }
};

struct CarColorData : CustomizationData {
    Colour Color1, Color2;
    float Metallic = 0.2f, Smoothness = 0.9f;
    FIELDS_AFTER(CustomizationData, Color1, Color2, Metallic, Smoothness)
};
struct WheelData : CustomizationData {
    AssetRef<Template> WheelObject;
    FIELDS_AFTER(CustomizationData, WheelObject)
};
struct NeonData : CustomizationData {
    Colour NeonColor;
    FIELDS_AFTER(CustomizationData, NeonColor)
};
struct SpoilerData : CustomizationData {
    AssetRef<Template> SpoilerObject;
    glm::vec3 SpoilerPosition{0}, SpoilerRotation{0};
    FIELDS_AFTER(CustomizationData, SpoilerObject, SpoilerPosition, SpoilerRotation)
};

template <class Self, class Row>
class CustomizationCatalogue : public Catalogue<Self, Row> {
public:
    Row* GetCarDependentItem(std::string_view carName) { return this->Find(&Row::DependentCarName, carName); }
    int UnlockedItemAmount() { return this->GetUnlockedItemCount(); }
};

// `LastUnlocked...Amount` is how many the player had when he last looked at them.

class CarColorDataSO final : public CustomizationCatalogue<CarColorDataSO, CarColorData> {
public:
    static constexpr auto path = "races/workshop/Colors";
    std::vector<CarColorData>& Colors = items;
    FIELDS(Colors)

    CarColorData* GetCarColorDataBySaveName(std::string_view saveName) {  // spare
        return GetBySaveName(saveName);
    }
    CarColorData* GetCurrentEquipedCarColor() { return GetCurrentEquiped(); }
    static Stored<int> LastUnlockedColorAmount() { return {"LastUnlockedColorAmount", 1}; }
};

class WheelDataSo final : public CustomizationCatalogue<WheelDataSo, WheelData> {
public:
    static constexpr auto path = "races/workshop/Wheels";
    std::vector<WheelData>& Wheels = items;
    FIELDS(Wheels)

    WheelData* GetWheelDataBySaveName(std::string_view saveName) { return GetBySaveName(saveName); }  // spare
    WheelData* GetCurrentEquipedWheel() { return GetCurrentEquiped(); }
    static Stored<int> LastUnlockedWheelAmount() { return {"LastUnlockedWheelAmount", 1}; }
};

class NeonDataSO final : public CustomizationCatalogue<NeonDataSO, NeonData> {
public:
    static constexpr auto path = "races/workshop/Neons";
    std::vector<NeonData>& Neons = items;
    FIELDS(Neons)

    NeonData* GetNeonDataBySaveName(std::string_view saveName) { return GetBySaveName(saveName); }  // spare
    NeonData* GetCurrentEquipedNeon() { return GetCurrentEquiped(); }
    static Stored<int> LastUnlockedNeonAmount() { return {"LastUnlockedNeonAmount", 1}; }
};

/// Nothing unlocks a spoiler yet.
class SpoilerDataSo final : public CustomizationCatalogue<SpoilerDataSo, SpoilerData> {
public:
    static constexpr auto path = "races/workshop/Spoilers";
    std::vector<SpoilerData>& Spoilers = items;
    FIELDS(Spoilers)

    SpoilerData* GetSpoilerDataBySaveName(std::string_view saveName) {  // spare
        return GetBySaveName(saveName);
    }
    SpoilerData* GetCurrentEquipedSpoiler() { return GetCurrentEquiped(); }  // spare
};

}  // namespace RaceMechanics::Scripts::Scriptables
