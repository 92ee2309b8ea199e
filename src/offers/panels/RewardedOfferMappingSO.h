#pragma once
#include <string>

#include "core/vocabulary/Offers.h"
#include "platform/assets/Asset.h"
#include "platform/data/OrderedMap.h"
#include "platform/drawing/Colour.h"
#include "platform/ui/Sprite.h"

/// How each offer looks.
struct OfferLook {
    std::string offerTemplateKey;  // of the pool with its popup
    Sprite offerIcon, backgroundVisual, counterBackgroundVisual;
    std::string offerName;
    Colour offerColor{0, 0, 0, 0};
    bool multiplierState = false;  // whether its counter shows a multiplier
    FIELDS(offerTemplateKey, offerIcon, backgroundVisual, counterBackgroundVisual, offerName, offerColor,
           multiplierState)
};

class RewardedOfferMappingSO final : public Asset {
public:
    OrderedMap<OfferType, OfferLook> looks;
    FIELDS(looks)
};
