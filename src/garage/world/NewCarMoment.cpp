/*
 * Plays a short show when the current car is unlocked: name, banner, fanfare and confetti start
 * together, and where a cover is set, it flies off while the stand turns. The task waits as long
 * as the cover flies, then hides it and stops the confetti; the turn runs on by itself.
 */
#include "core/data/looks/CarSpriteHolderSO.h"
#include "core/data/tables/rows/LevelData.h"
#include "core/hub/SoundManager.h"
#include "core/hub/events/Garages.h"
#include "core/interfaces/ICurrentLevelProvider.h"
#include "core/vocabulary/Presentation.h"
#include "garage/world/CarCover.h"
#include "platform/data/Registry.h"
#include "platform/drawing/ModelView.h"
#include "platform/drawing/ParticleSystem.h"
#include "platform/motion/Animator.h"
#include "platform/tasks/Waits.h"
#include "platform/ui/Label.h"

namespace Hub = Managers::EventManager;

/// A new car shows itself: everybody hears its name. Where it has waited under a cover, that flies off, and
/// the car turns once.
class NewCarMoment final : public Component {
public:
    Ref<SceneObject> stand;
    Ref<ModelView> stillCover, cover;  // the one that lay there, and the one that flies, or none
    std::vector<Ref<ParticleSystem>> confetti;
    Ref<Animator> banner;
    Ref<Label> nameText;
    FIELDS(stand, stillCover, cover, confetti, banner, nameText)

private:
    void OnEnabled() override {
        Listen(Hub::CurrentCarUnlocked, [this] { Celebrate().Forget(); });
    }

    Task<> Celebrate() {
        const LevelData* level = currentLevel->GetCurrentLevelData();
        // Without level data the name stays empty and no cover flies, but the rest of the show
        // still plays.
        nameText->SetText(level ? carSpriteHolder->GetCarName(level->CarType) : "");
        banner->SetTrigger("Celebrate");
        Managers::SoundManager::PlaySound(SoundType::Fanfare);
        if (cover && level) Unveil(level->CarType);
        for (const Ref<ParticleSystem> burst : confetti) burst->Play();
        co_await Seconds(secondsToFly);
        if (cover) cover->Object().SetActive(false);
        for (const Ref<ParticleSystem> burst : confetti) burst->Stop();
    }
    void Unveil(CarType car) const {
        cover->Need<CarCover>().LieOver(car);
        // The flying cover takes over the look of the one that lay there, so stillCover must be
        // set wherever cover is.
        cover->OwnMaterial(0) = stillCover->OwnMaterial(0);
        cover->Object().SetActive(true);
        // An earlier flight left the cover at {0, 4, -2}, so each one starts from the middle
        // again.
        cover->Place().SetLocalPosition({0, 0, 0});
        Tween::LocalPosition(cover, {0, 4, -2}, secondsToFly).Ease(Ease::InQuad);
        // The turn takes 2.4 s and the flight 0.6 s, so the car turns for about 1.8 s more after
        // the cover is gone.
        Tween::Turn(stand, {0, 1, 0}, 360, 2.4f).Ease(Ease::InOutSine);
    }
    static constexpr float secondsToFly = 0.6f;

    Inject<Interfaces::ICurrentLevelProvider> currentLevel{this};
    Inject<Scriptables::CarSpriteHolderSO> carSpriteHolder{this};
};
REGISTER(NewCarMoment)
