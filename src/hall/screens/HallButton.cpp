#include "core/data/settings/GameLoopSettingsSO.h"
#include "core/hub/QXButton.h"
#include "core/hub/events/FormulaCar.h"
#include "core/hub/events/Tutorials.h"
#include "core/interfaces/ICurrentLevelProvider.h"
#include "core/screens/IInitializable.h"
#include "hall/HallDoor.h"
#include "platform/data/Registry.h"

/// A button that leads into the hall.
class HallOpener final : public Component {
    void OnEnabled() override {
        Listen(Need<Button>().onClick, [this] {
            if (!Managers::EventManager::IsRaceCarInTheWay()) hallDoor->Enter();
        });
    }
    Inject<HallDoor> hallDoor{this};
};
REGISTER(HallOpener)

/// The way from the garage into the hall shows once there is more than one car to see.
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
    Inject<Interfaces::ICurrentLevelProvider> currentLevel{this};
    Inject<Scriptables::GameLoopSettingsSO> gameLoopSettings{this};
};
REGISTER(HallButton)
