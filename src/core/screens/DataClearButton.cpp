#include "platform/data/Registry.h"
#include "platform/storage/Preferences.h"
#include "platform/ui/Button.h"

/// For developers: a button that deletes all that the device remembers of the player, without asking.
class DataClearButton : public Component {
public:
    Ref<Button> _clearButton;
    FIELDS(_clearButton)

private:
    void OnEnabled() override { Listen(_clearButton->onClick, &Preferences::Wipe); }
};

REGISTER(DataClearButton)  // spare
