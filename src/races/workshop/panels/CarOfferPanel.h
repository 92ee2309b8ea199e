#pragma once
#include <string>
#include <vector>

#include "core/util/Singleton.h"
#include "platform/ui/Sprite.h"

class Button;
class Image;
class Label;

namespace RaceMechanics::Scripts {

namespace Scriptables {
struct CarData;
}

namespace UI {

/// Sells one of the cars that stand in the hall.
class CarOfferButton : public Component {
public:
    Ref<Button> button;
    Ref<Label> carNameText, unlockPriceText;
    Ref<Image> carIcon, buttonImage;
    Sprite activeSprite, passiveSprite;  // when the money is enough, and when it isn't
    FIELDS(button, carNameText, unlockPriceText, carIcon, buttonImage, activeSprite, passiveSprite)

    void Initialize(Scriptables::CarData& carData);

private:
    void OnEnabled() override;
    void ButtonAction();
    void ShowWhetherItIsEnough() const;

    Ref<Scriptables::CarData> _carData;
};

/// Both of them, and the way past the offer, which waits until it is taken.
class CarOfferPanel : public Extensions::Singleton<CarOfferPanel> {
public:
    std::vector<Ref<CarOfferButton>> buttons;
    Ref<Button> tapToContinueButton;
    FIELDS(buttons, tapToContinueButton)

    void Initialize(const std::vector<Scriptables::CarData*>& cars);

private:
    void OnEnabled() override;
};

}  // namespace UI
}  // namespace RaceMechanics::Scripts
