#pragma once
#include <vector>

#include "core/data/levels/RivalRaces.h"
#include "core/interfaces/ICurrencyFlyActionHandler.h"
#include "platform/objects/Component.h"
#include "platform/ui/Image.h"
#include "platform/ui/Label.h"

namespace Race::RivalFunnel {

namespace Interface {
class IRivalFunnelDataProvider;
}

/// One reward of a whole ladder.
struct RivalRaceRewardVisualizer {
    Ref<SceneObject> slot;
    Ref<Label> quantityText;
    Ref<Image> rewardImage;
    Ref<SceneObject> checkIcon;                               // it has been given
    Ref<ICurrencyFlyActionHandler> currencyFlyActionHandler;  // where it can be claimed
    FIELDS(slot, quantityText, rewardImage, checkIcon, currencyFlyActionHandler)

    void Initialize(const RaceRewardPack& reward, bool isGiven) const;
    /// A slot for each reward; the others hide.
    static void Show(const std::vector<RivalRaceRewardVisualizer>& slots,
                     const std::vector<RaceRewardPack>& rewards, bool areGiven);
};

/// Shows to what reward the ladder leads.
class RivalRaceRewardDisplay final : public Component {
public:
    std::vector<RivalRaceRewardVisualizer> rewardVisualizerList;
    FIELDS(rewardVisualizerList)

    /// Without a reward it shows none.
    void Initialize(const RivalRaceCompletionReward* completionReward, bool allRacesCompleted);

private:
    Inject<Interface::IRivalFunnelDataProvider> rivalFunnel{this};
};

}  // namespace Race::RivalFunnel
