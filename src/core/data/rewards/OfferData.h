#pragma once
#include "core/vocabulary/Offers.h"
#include "platform/data/Fields.h"

/// Something that the player gets for watching an ad.
struct OfferData {
    OfferType type{};
    float counterDuration = 0;  // seconds that its effect lasts
    FIELDS(type, counterDuration)
};
