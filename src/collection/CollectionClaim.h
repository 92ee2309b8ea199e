#pragma once
#include <functional>
#include <vector>

#include "collection/CollectionBookRewardMapping.h"
#include "core/interfaces/ICurrencyFlyActionHandler.h"
#include "platform/objects/Component.h"
#include "platform/ui/Button.h"
#include "platform/ui/Image.h"
#include "platform/ui/Label.h"

namespace CollectionBook {

/// What a car, a section or the whole book gives. A tap takes it, once all races are won.
class CollectionClaim final : public Component {
public:
    struct Slot {
        Ref<Image> icon;
        Ref<Label> amountText;
        Ref<ICurrencyFlyActionHandler> currencyFlyActionHandler;
        FIELDS(icon, amountText, currencyFlyActionHandler)
    };
    std::vector<Slot> slots;  // rewards without one are not given
    Ref<Button> claimRewardButton;
    Ref<SceneObject> readyToClaimState, claimedMark;
    FIELDS(slots, claimRewardButton, readyToClaimState, claimedMark)

    /// `markClaimed` remembers it for good.
    void Show(const std::vector<CollectionBookRewardEntry>& rewards, bool isComplete, bool isClaimed,
              std::function<void()> markClaimed);
    bool IsReadyToClaim() const { return _isReadyToClaim; }

private:
    void OnEnabled() override { Listen(claimRewardButton->onClick, &CollectionClaim::Claim); }
    void Claim();
    void ShowState(bool isClaimed);

    std::vector<CollectionBookRewardEntry> _rewards;
    std::function<void()> _markClaimed;
    bool _isReadyToClaim = false;
};

}  // namespace CollectionBook
