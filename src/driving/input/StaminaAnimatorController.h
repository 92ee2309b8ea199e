#pragma once
#include "driving/Forward.h"
#include "platform/events/Event.h"
#include "platform/memory/PerGame.h"
#include "platform/motion/Tween.h"
#include "platform/objects/Component.h"

enum class OfferType;

namespace UI::Screens::IdleScreen {

/// Lets the stamina gauge pulse while the offer of double stamina runs, and hides it in races that know no
/// stamina.
class StaminaAnimatorController : public Component {
public:
    PER_GAME inline static Event<> OnFreezeStaminaTriggered;
    PER_GAME inline static Event<> OnFreezeStaminaExpired;

private:
    void OnCreated() override;
    void OnEnabled() override;
    void OnDisabled() override { Rest(); }
    void OnRace(bool active);
    void OnOffer(OfferType offer);
    void OnOfferExpired(OfferType offer);
    void Rest();

    Inject<GenericParameter<bool>> raceActive{this, "RaceActive"};
    Inject<Interfaces::IGameSettingsProvider> gameSettings{this};
    Tween pulse;
};

}  // namespace UI::Screens::IdleScreen
