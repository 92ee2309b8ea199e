#pragma once
#include <vector>

#include "chests/opening/ChestPanelBase.h"
#include "chests/opening/Pace.h"
#include "platform/ui/Image.h"

class Button;
class Glow;
class ITierMappingProvider;
class RectTransform;
class Sparks;
enum class ChestType;

namespace ChestSystem {

/// The chest itself: it drops, shakes and bursts open. Then it makes room for its cards, and stays open above
/// them. A tap anywhere hurries all that.
class ChestAnimationPanelController final : public ChestPanelBase {
public:
    Ref<Button> skipButton;
    Ref<RectTransform> chest, lid;  // the chest stands on its pivot
    Ref<SceneObject> shadow;
    std::vector<Ref<Image>> painted;  // in the colour of its kind
    Ref<Glow> glow, rays;
    Ref<Image> flash;  // over everything
    Ref<Sparks> sparks, dust;
    FIELDS_AFTER(ChestPanelBase, skipButton, chest, lid, shadow, painted, glow, rays, flash, sparks, dust)

    Task<> Play(ChestType type, CancelToken token);
    /// Where its cards come out, in the world.
    glm::vec3 Mouth() const;
    /// Of this opening, cards included.
    Pace pace;

private:
    void OnCreated() override { Hide(true); }
    void OnEnabled() override;

    void Close(ChestType type);
    void Fall(float share);
    void Settle(float share);
    void Shake(float share, float strength);
    void Burst();
    void Open(float share);
    void Shine(float share);

    Inject<ITierMappingProvider> tierMapping{this};
};

}  // namespace ChestSystem
