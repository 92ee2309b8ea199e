#pragma once
#include <string>
#include <vector>

#include "core/data/levels/RaceRewards.h"
#include "platform/objects/Component.h"
#include "platform/ui/Image.h"
#include "platform/ui/Label.h"

/// One reward of a race: its picture and how much of it.
class RaceRewardUIItem final : public Component {
public:
    Ref<Image> rewardImage;
    Ref<Label> rewardAmountLabel;
    std::string _defaultFormat = "x{0}";
    FIELDS(rewardImage, rewardAmountLabel, _defaultFormat)

    void Initialize(const RaceRewardPack& pack);
    void SetFormat(std::string format) { _defaultFormat = std::move(format); }  // spare
    void SetLabelColor(const Colour& colour) { rewardAmountLabel->SetColour(colour); }
    /// Of money; other rewards stay as they are.
    void ApplyMultiplier(float multiplier);  // spare
    double GetAmount() const { return _raceRewardPack.RewardAmount; }

    /// One cell for each pack, as far as there are cells; the others hide.
    static void Show(const std::vector<Ref<RaceRewardUIItem>>& cells,
                     const std::vector<RaceRewardPack>& packs);

private:
    RaceRewardPack _raceRewardPack;
};
