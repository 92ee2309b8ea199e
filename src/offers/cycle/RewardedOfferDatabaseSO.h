#pragma once
#include <vector>

#include "core/data/rewards/OfferData.h"
#include "platform/assets/Asset.h"

/// Which offers come to the idle screen, and how often.
class RewardedOfferDatabaseSO final : public Asset {
public:
    int firstCar = 1;              // with which offers begin
    float offerDisplayTime = 20;   // seconds
    float betweenOffersDelay = 5;  // seconds
    int offersPerGroup = 2;
    std::vector<OfferData> offerPool;  // each kind once
    FIELDS(firstCar, offerDisplayTime, betweenOffersDelay, offersPerGroup, offerPool)

    const OfferData* Find(OfferType type) const;  // spare

private:
    void Read(const Json& content, DataReader& reader) override;
};
