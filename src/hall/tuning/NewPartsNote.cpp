#include "core/hub/events/Garages.h"
#include "core/parameters/GenericParameter.h"
#include "platform/data/Registry.h"
#include "platform/storage/Preferences.h"
#include "platform/ui/Button.h"

namespace UI::Customization::Arcade {

/// Tells on the button beside it that chests have brought parts for the car, until the player looks.
class NewPartsNote final : public Component {
public:
    Ref<SceneObject> dot;
    FIELDS(dot)

private:
    void OnEnabled() override {
        Listen(Managers::EventManager::NewCarSelectedID, [this] { Show(); });
        Listen(Need<Button>().onClick, [this] { Preferences::Set(Key(), 0); });
        Show();
    }
    void Show() { dot->SetActive(Preferences::GetInt(Key()) == 1); }
    std::string Key() const { return "TuningButtonNotify" + std::to_string(currentLevelID->Value()); }

    Inject<GenericParameter<int>> currentLevelID{this, "CurrentLevelID"};
};
REGISTER(NewPartsNote)

}  // namespace UI::Customization::Arcade
