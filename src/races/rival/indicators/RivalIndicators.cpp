/*
 * Two labels about the rival. The base class writes his name before the race starts; the derived
 * one adds his distance while he trails by more than 8 m, shrinking and shifting with his
 * position. It reads both cars anew in each frame, and calls the base OnEnabled so that the name
 * is still filled in.
 */
#include <cmath>

#include "core/data/looks/CarSpriteHolderSO.h"
#include "core/hub/RaceEventManager.h"
#include "driving/ICarContext.h"
#include "platform/data/Registry.h"
#include "platform/math/Normalize.h"
#include "platform/objects/SceneObject.h"
#include "platform/text/Format.h"
#include "platform/ui/Label.h"
#include "platform/ui/RectTransform.h"
#include "races/entry/RivalRaces.h"

using RaceHub = RaceMechanics::Scripts::Managers::EventManager;

namespace Race::Rival {

/// Tells who drives the other car.
class OpponentWorldIndicator : public Component {
public:
    Ref<Label> opponentNameLabel;
    FIELDS(opponentNameLabel)

protected:
    void OnEnabled() override { Listen(RaceHub::RacePreStarted, &OpponentWorldIndicator::ShowName); }

private:
    void ShowName() {
        const auto opponent = rivalRaces->NextOpponent();
        opponentNameLabel->SetText(opponent ? opponent->memberName : "OPPONENT");
    }
    Inject<RivalRaces> rivalRaces{this};
};
REGISTER(OpponentWorldIndicator)

/// Where the rival is while he is behind the camera: how far, and on which side.
class RivalDistanceIndicator final : public OpponentWorldIndicator {
public:
    Ref<Label> metersLabel;
    Ref<RectTransform> rectTransform;
    float maxAnchorX = 0;              // 10 m to the side
    float minScale = 0, maxScale = 1;  // 50 m behind, and beside the player
    FIELDS_AFTER(OpponentWorldIndicator, metersLabel, rectTransform, maxAnchorX, minScale, maxScale)

private:
    void OnEnabled() override {
        OpponentWorldIndicator::OnEnabled();
        OnFrame();  // else it tells of the last rival for a moment
    }
    void OnFrame() override {
        constexpr float inSight = 8, far = 50, aside = 10;  // metres
        const bool isRacing = RaceHub::RaceStartedBool && player->Car && rival->Car;
        // Player minus rival, so a positive z means that the rival is behind. Outside a race the
        // lead is zero, which is under the limit and hides the indicator.
        const glm::vec3 lead =
            isRacing ? player->Car->transform.Position() - rival->Car->transform.Position() : glm::vec3(0);
        rectTransform->Object().SetActive(lead.z > inSight);
        if (lead.z <= inSight) return;
        metersLabel->SetText(Text::Format("{0:0} M", lead.z));
        // The sine makes it shrink fast at first and slowly later. At 25 m the share is 0.5 and
        // the sine about 0.71, so with scales from 1 to 0 the size is already down to 0.29.
        const float distance = std::sin(Normalize(lead.z, 0, far, 0, 1) * 1.5707963f);
        rectTransform->Place().SetLocalScale(std::lerp(maxScale, minScale, distance));
        const float x = Normalize(std::abs(lead.x), 0, aside, 0, maxAnchorX);
        // When lead.x is positive the rival has the smaller x, so the anchor goes to the negative
        // side. At 5 m aside it stands at half of maxAnchorX.
        rectTransform->SetAnchoredPosition({lead.x > 0 ? -x : x, rectTransform->AnchoredPosition().y});
    }
    Inject<Mechanic::Car::ICarContext> player{this, "Player"}, rival{this, "Rival"};
};
REGISTER(RivalDistanceIndicator)

}  // namespace Race::Rival
