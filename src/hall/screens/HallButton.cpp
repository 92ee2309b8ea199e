#include "core/data/settings/GameLoopSettingsSO.h"
#include "core/hub/QXButton.h"
#include "core/interfaces/ICurrentLevelProvider.h"
#include "core/screens/IInitializable.h"
#include "hall/HallDoor.h"
#include "platform/data/Registry.h"

/// Leads from the garage into the hall, once there is more than one car to see.
class HallButton final : public Component, public Interfaces::IInitializable {
public:
    Ref<QXButton> button;
    Ref<SceneObject> newMark;  // until the first visit
    FIELDS(button, newMark)

    void Initialize() override {
        button->Object().SetActive(currentLevel->GetReachedMaxLevelID() > 1 &&
                                   !currentLevel->IsCurrentLevelLocked());
        newMark->SetActive(!gameLoopSettings->ArcadeGarageOpenedBefore());
    }

private:
    void OnEnabled() override {
        Listen(button->onClick, [this] { hallDoor->Enter(); });
    }

    Inject<Interfaces::ICurrentLevelProvider> currentLevel{this};
    Inject<Scriptables::GameLoopSettingsSO> gameLoopSettings{this};
    Inject<HallDoor> hallDoor{this};
};
REGISTER(HallButton)
