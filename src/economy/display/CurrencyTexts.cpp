/*
 * Writes gains onto labels in a style picked by flags such as boosted or overtake. The currency
 * setters put "$ " before their text and hand it to the style, which sets look and text together.
 */
#include "economy/display/CurrencyTexts.h"

#include "platform/data/Registry.h"
#include "platform/drawing/CameraView.h"

REGISTER(UpgradeButtonCurrencyDisplayerWorld)
REGISTER(IncomeButtonCurrencyDisplay)

void GainStyle::Apply(Label& label, const std::string& text) const {
    label.typeface = font;
    label.size = size;
    label.SetColour(colour);
    label.SetText(text);
    label.Changed();
}

void UpgradeButtonCurrencyDisplayerWorld::SetCurrencyText(const std::string& currency, bool isBoosted) {
    (isBoosted ? boosted : normal).Apply(*CurrencyText, "$ " + currency);
}

void UpgradeButtonCurrencyDisplayerWorld::OnFrame() {
    // The point to look at is the camera mirrored through the panel: with the panel at 5 and the
    // camera at 2 on an axis, it is 8.
    const CameraView* camera = CameraView::Current();
    // Letters are read from behind the panel's forward axis.
    if (camera) Place().LookAt(2.0f * Place().Position() - camera->Place().Position());
}

void IncomeButtonCurrencyDisplay::SetCurrencyText(const std::string& currency, bool isBoosted,
                                                  bool isOvertake) {
    const GainStyle& style =
        isOvertake ? (isBoosted ? overtakeBoosted : overtake) : (isBoosted ? shiftBoosted : shift);
    style.Apply(*CurrencyText, "$ " + currency);
}
