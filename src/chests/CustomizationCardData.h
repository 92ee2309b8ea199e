#pragma once
#include "platform/data/Enum.h"

namespace Customization::Base {
class CustomizationItemBase;
}

namespace ChestSystem {

ENUM(ChestCardType, Currency, Customization, Driver)

/// A card out of a chest: an item for the current car, or bolts.
struct CustomizationCardData {
    ChestCardType CardType{};
    ::Customization::Base::CustomizationItemBase* Item = nullptr;
    bool isDuplicate = false;  // the player had it
    double amount = 0;         // of bolts
    bool isExtraItem = false;  // more than the chest usually holds
};

}  // namespace ChestSystem
