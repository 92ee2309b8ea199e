#pragma once
#include <string>

#include "core/parameters/GenericParameter.h"
#include "platform/injection/Inject.h"
#include "platform/tasks/Task.h"

enum class ButtonTypeForAnalytics;
enum class ChestType;
inline namespace Enums {
enum class CustomizationChestOpenType;
}
namespace ChestSystem {
class IChestManager;
}

namespace Chest {

/// What an ad brings instead of a free chest.
ChestType OneTierUp(ChestType free);
/// What analytics call the ad that brings this chest, and its button.
std::string RewardedAd(ChestType type);
ButtonTypeForAnalytics RewardedButton(ChestType type);

/// Gives the player the chest that he took, and opens it before his eyes.
class ChestGift : public Injectable {
public:
    Task<> Give(ChestType type);
    /// Only gives it: he is elsewhere by now.
    void Queue(ChestType type);

private:
    Inject<ChestSystem::IChestManager> chestManager{this};
    Inject<GenericParameter<CustomizationChestOpenType>> customizationChestOpenType{
        this, "CustomizationChestOpenType"};
};

}  // namespace Chest
