#pragma once
#include "core/hub/PipwhistleRecords.h"
#include "core/parameters/GenericParameter.h"
#include "platform/objects/Component.h"

class AnalyticsContainer;
inline namespace Enums {
enum class SceneType;
}
namespace Interfaces {
class IPurchasableProvider;
}

/// Starts the publishing kit and the way to the backend, and tells the kit what it asks about the game.
class SDKController : public Component {
public:
    void StartSdks();

    // What the kit asks. It knows events and parameters by name.

    std::string GetParameter(const std::string& paramName) const;
    PipwhistleAPI::Parameters GetParametersForEvent(const std::string& eventName) const;
    std::vector<Purchasable*> GetPurchasables() const;
    /// Whether the player played before the game had this kit.
    static bool UserExistBeforeSDK();

private:
    Inject<AnalyticsContainer> analyticContainer{this};
    Inject<GenericParameter<SceneType>> startUpScene{this, "StartUpScene"};
    InjectOptional<Interfaces::IPurchasableProvider> products{this};
};
