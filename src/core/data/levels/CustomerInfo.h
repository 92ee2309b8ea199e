#pragma once
#include <string>

#include "platform/ui/Sprite.h"

/// Somebody who orders cars, and what is said then.
struct CustomerInfo {
    std::string CustomerName, CustomerTitle;
    Sprite CustomerSprite;
    std::string StartOrderMessage1, StartOrderMessage2;
    std::string DeliverOrderMessage1, DeliverOrderMessage2;
    std::string CarStartScreenMessage;
};
