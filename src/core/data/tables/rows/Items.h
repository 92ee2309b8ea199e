/*
 * Describes the rows of the tables about items: the items themselves, their attributes, upgrades
 * and starting values. Fields have defaults, which a row keeps where its cell is blank or the
 * column is missing.
 */
#pragma once
#include <string>

#include "core/data/tables/Table.h"
#include "core/vocabulary/Items.h"
#include "core/vocabulary/LiveEvents.h"
#include "platform/data/Fields.h"

/// An item that the driver can wear.
struct ItemData {
    // The field hides the type of the same name within the struct, so the type is written with its
    // namespace. The braces set the enumeration to its zero value.
    InventorySystem::ItemType ItemType{};
    std::string ItemKey;
    InventorySystem::ItemTierType ItemTier{};
    EventTypes EventType{};
    std::string ItemName, ItemDescription;
    InventorySystem::StaticAttributeType StaticAttribute1{};
    float StaticAttributePercentage1 = 0, StaticAttributeDuration1 = 0;
    InventorySystem::StaticAttributeType StaticAttribute2{};
    float StaticAttributePercentage2 = 0, StaticAttributeDuration2 = 0;
    InventorySystem::StaticAttributeType StaticAttribute3{};
    float StaticAttributePercentage3 = 0, StaticAttributeDuration3 = 0;
    // Blank cells leave these empty. Of 200 items, up to 10 blanks in a column are noted as
    // forgotten; from 11 on they count as usual.
    std::string NeededItem1, NeededItem2, NeededItem3, NeededItem4, NeededItem5, NeededItem6;
    FIELDS(ItemType, ItemKey, ItemTier, EventType, ItemName, ItemDescription, StaticAttribute1,
           StaticAttributePercentage1, StaticAttributeDuration1, StaticAttribute2, StaticAttributePercentage2,
           StaticAttributeDuration2, StaticAttribute3, StaticAttributePercentage3, StaticAttributeDuration3,
           NeededItem1, NeededItem2, NeededItem3, NeededItem4, NeededItem5, NeededItem6)
};
// The columns for the first two needed items are expected, while the other four may be missing.
TABLE(ItemData, ItemData, .without = "NeededItem3, NeededItem4, NeededItem5, NeededItem6")

struct DynamicAttributeData {
    InventorySystem::ItemTierType ItemTier{};
    float BaseValue = 0;
    FIELDS(ItemTier, BaseValue)
};
TABLE(DynamicAttributeData, DynamicAttributeData)

struct InventoryItemUpgradeData {
    InventorySystem::ItemTierType ItemTier{};
    float BaseXP = 0;
    int Level = 0;
    float RequiredXP = 0;
    FIELDS(ItemTier, BaseXP, Level, RequiredXP)
};
TABLE(InventoryItemUpgradeData, InventoryItemUpgradeData)

struct StaticAttributesDisplayTextData {
    InventorySystem::StaticAttributeType AttributeType{};
    std::string DisplayText;
    FIELDS(AttributeType, DisplayText)
};
TABLE(StaticAttributesDisplayTextData, StaticAttributesDisplayTextData)

struct ItemStartXPValues {
    InventorySystem::ItemTierType ItemTier{};
    // The cell may say TRUE or true, as the reader ignores capitals here.
    bool IsBlueprint = false;
    float Value = 0;
    FIELDS(ItemTier, IsBlueprint, Value)
};
TABLE(ItemStartXPValues, ItemStartXPValues)

struct ItemTierValue {
    InventorySystem::ItemTierType ItemTier{};
    int Value = 0;
    FIELDS(ItemTier, Value)
};
