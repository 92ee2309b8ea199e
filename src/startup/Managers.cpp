#include "core/hub/PipwhistleAPI.h"
#include "core/hub/events/DeveloperTools.h"
#include "core/parameters/GenericParameter.h"
#include "core/save/SaveSystem.h"
#include "platform/data/Registry.h"
#include "platform/device/Device.h"
#include "platform/injection/Inject.h"
#include "platform/objects/Component.h"
#include "platform/tasks/Waits.h"

namespace Managers::SceneManagement {

/// Counts the session, once for each start of the program, and keeps what is counted in it.
class Managers : public Component {
    void OnStarted() override { BeginSession().Forget(); }
    Task<> BeginSession();
    /// Phones end games in the background without a word.
    void OnApplicationPause(bool paused) override {
        if (paused && hasBegun) SaveSystem::SaveCommonParameterAssets();
    }

    Inject<GenericParameter<int>> sessionCount{this, "sessionCountKey"};
    Inject<GenericParameter<std::string>> deviceId{this, "deviceId"};
    Inject<GenericParameter<std::string>> currentVersionNumber{this, "currentVersionNumber"};
    bool hasBegun = false;
};
REGISTER(Managers)

Task<> Managers::BeginSession() {
    co_await Frames(3);
    sessionCount->Add(1);
    deviceId->SetValue(Device::This().uniqueId);
    currentVersionNumber->SetValue(Device::This().application.version);
    SaveSystem::SaveCommonParameterAssets();
    hasBegun = true;
    PipwhistleAPI::TrackEvent("sessStart");
    EventManager::SessionStarted();
}

}  // namespace Managers::SceneManagement
