/*
 * Gives the rival's car his paint, his name as its plate and, where he has a portrait, his figure
 * at the wheel. PutOn runs on RacePreStarted, asks for the next opponent, and looks for the car's
 * loader and the driver among the children of this object. Whichever of them is absent is left
 * out, and the other still gets its look.
 */
#include <algorithm>
#include <cctype>

#include "core/data/looks/CarSpriteHolderSO.h"
#include "core/hub/RaceEventManager.h"
#include "core/interfaces/ICarModificationLoader.h"
#include "core/interfaces/IDriverFigure.h"
#include "platform/assets/Assets.h"
#include "platform/data/Registry.h"
#include "platform/drawing/ModelAsset.h"
#include "platform/objects/Component.h"
#include "races/entry/RivalRaces.h"

using RaceHub = RaceMechanics::Scripts::Managers::EventManager;

namespace Race::Rival {

/// Lets the rival sit in his car himself, with his paint and his name on the plate.
class RivalLook final : public Component {
    void OnEnabled() override { Listen(RaceHub::RacePreStarted, &RivalLook::PutOn); }
    void PutOn() {
        const auto rival = rivalRaces->NextOpponent();
        if (!rival) return;
        std::string plate = rival->memberName;
        // The parameter is unsigned because toupper is undefined for negative values, which a
        // plain char can have.
        std::ranges::transform(plate, plate.begin(), [](unsigned char c) { return std::toupper(c); });
        if (auto* car = Object().GetComponentInChildren<Interfaces::ICarModificationLoader>(true))
            car->ApplyRivalLook(rival->carPaint, plate);
        // Paint and plate are on by now; without a portrait only the driver stays as he was.
        if (!rival->memberSprite.IsPortrait()) return;
        const auto person = Assets::Load<ModelAsset>(rival->memberSprite.icon);
        auto* driver = Object().GetComponentInChildren<Interfaces::IDriverFigure>(true);
        if (person && driver) driver->Become(*person);
    }
    Inject<RivalRaces> rivalRaces{this};
};
REGISTER(RivalLook)

}  // namespace Race::Rival
