#pragma once
#include <map>
#include <memory>
#include <optional>

#include "platform/injection/Inject.h"

enum class RewardType;
struct RewardKind;
namespace IAP {
class IRewardProvider;
}

/// Pays what flies to its counter.
class FlyObjectFactory : public Injectable {
public:
    /// What its counter shows. Some kinds have no balance.
    static std::optional<double> Balance(RewardType type);
    /// Pays it. Its counter keeps what it shows until the answer is gone, whatever is earned meanwhile: the
    /// icons bring the counter there.
    std::shared_ptr<void> Pay(RewardType type, double amount);

private:
    std::shared_ptr<void> HoldCounter(const RewardKind& kind);

    std::map<RewardType, std::weak_ptr<void>> held;
    Inject<IAP::IRewardProvider> rewards{this};
};
