/*
 * Each near miss adds one to a running count, plays a tick with a light haptic pulse, and borrows
 * a label from the object pool that pops up and fades out. The label returns to the pool when its
 * sequence completes. A respawn sets the count back to 0.
 */
#include "core/hub/RaceEventManager.h"
#include "core/hub/SoundManager.h"
#include "core/vocabulary/Presentation.h"
#include "core/vocabulary/Races.h"
#include "platform/data/Registry.h"
#include "platform/motion/Sequence.h"
#include "platform/text/Format.h"
#include "platform/ui/CanvasGroup.h"
#include "platform/ui/Label.h"
#include "platform/ui/RectTransform.h"
#include "races/rival/scene/ObjectPool.h"

using RaceHub = RaceMechanics::Scripts::Managers::EventManager;

namespace RaceMechanics::Scripts::UI {

/// Cheers when the player has just missed somebody, and counts how often he did since his last crash.
class NearHitText final : public Component {
    void OnEnabled() override {
        Listen(RaceHub::PlayerNearHitted, &NearHitText::Initialize);
        Listen(RaceHub::PlayerRespawned, [this] { _inARow = 0; });
    }

    void Initialize() {
        ::Managers::SoundManager::PlaySound(SoundType::Tick);
        RaceHub::SendHapticPulse(Extensions::HapticType::Light);
        // Counted before the pool is asked, so a miss that gets no label still raises the next
        // number. The first miss reads NEAR MISS, the second NEAR MISS x2.
        _inARow++;
        auto* pool = Managers::ObjectPool::Instance();
        SceneObject* text = pool ? pool->GetObjectFromPool(Managers::ObjectType::NearHitText) : nullptr;
        if (!text) return;
        text->SetParent(&Object(), false);
        text->Need<RectTransform>().SetAnchoredPosition({0, 0});
        // The last run leaves a label at scale 1 and alpha 0, so both are reset before the tweens
        // start.
        text->transform.SetLocalScale(0);
        text->Need<Label>().SetText(_inARow > 1 ? Text::Format("NEAR MISS x{0}", _inARow) : "NEAR MISS");
        auto* group = &text->Need<CanvasGroup>();
        group->SetAlpha(1);
        Sequence()
            .Append(Tween::Scale(text, 1, 0.35f).Ease(Ease::OutBack))
            .Append(Tween::Value(group, &CanvasGroup::Alpha, &CanvasGroup::SetAlpha, 0, 0.35f))
            .OnComplete(text, [text] {
                // The pool is looked up afresh, as it may be gone once the animation has run.
                if (auto* home = Managers::ObjectPool::Instance()) home->ReturnObjectToPool(*text);
            });
    }

    int _inARow = 0;
};
REGISTER(NearHitText)

}  // namespace RaceMechanics::Scripts::UI
