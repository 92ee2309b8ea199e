#pragma once
#include "platform/objects/Component.h"
#include "platform/ui/Label.h"

/// The look of a gain: some income is boosted at the moment it is paid.
struct GainStyle {
    Typeface font = Typeface::Bold;
    Colour colour{1, 1, 1, 1};
    float size = 36;
    FIELDS(font, colour, size)

    void Apply(Label& label, const std::string& text) const;
};

/// A gain that rises over the car. It turns to whoever looks.
class UpgradeButtonCurrencyDisplayerWorld final : public Component {
public:
    Ref<Label> CurrencyText;
    glm::vec3 DefaultScale{1};
    GainStyle normal, boosted;
    GainStyle moneyRacePoints{.size = 42};
    FIELDS(CurrencyText, DefaultScale, normal, boosted, moneyRacePoints)

    void SetCurrencyText(const std::string& currency, bool isBoosted);
    void SetMoneyRacePointsText(const std::string& points) { moneyRacePoints.Apply(*CurrencyText, points); }

private:
    void OnFrame() override;
};

/// A gain that rises over the buttons of the idle screen.
class IncomeButtonCurrencyDisplay final : public Component {
public:
    Ref<Label> CurrencyText;
    GainStyle overtake, overtakeBoosted, shift, shiftBoosted;
    FIELDS(CurrencyText, overtake, overtakeBoosted, shift, shiftBoosted)

    void SetCurrencyText(const std::string& currency, bool isBoosted, bool isOvertake);
};
