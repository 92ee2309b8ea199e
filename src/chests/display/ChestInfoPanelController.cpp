#include "chests/ChestBase.h"
#include "chests/opening/ChestPanelBase.h"
#include "core/hub/QXButton.h"
#include "platform/data/Registry.h"
#include "platform/ui/Image.h"
#include "platform/ui/Label.h"

namespace ChestSystem {

/// Shows a chest, with a button to open it.
class ChestInfoPanelController final : public ChestPanelBase {
public:
    Ref<Image> chestImage;
    Ref<Label> chestNameText;
    Ref<QXButton> openButton;
    FIELDS_AFTER(ChestPanelBase, chestImage, chestNameText, openButton)

    Event<> OnOpenClicked;

    void Setup(const ChestBase& config) {
        chestImage->SetSprite(config.chestSprite);
        chestNameText->SetText(NameOf(config.chestType));
        Show(true);
    }

private:
    void OnCreated() override {
        Listen(openButton->onClick, [this] { OnOpenClicked(); });
    }
};
REGISTER(ChestInfoPanelController)

}  // namespace ChestSystem
