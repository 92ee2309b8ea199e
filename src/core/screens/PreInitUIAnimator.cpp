/*
 * Runs a ring in an endless loop: when one fill ends, its callback starts the opposite one, until
 * disabling kills the tween and with it the chain.
 */
#include "platform/data/Registry.h"
#include "platform/motion/Tween.h"
#include "platform/ui/Image.h"

/// The ring that fills and empties while the game loads.
class PreInitUIAnimator : public Component {
public:
    Ref<Image> fillImage;
    FIELDS(fillImage)

private:
    static constexpr float duration = 1.6f;

    void OnEnabled() override { LoadingAnimation(); }
    void OnDisabled() override { _fillTween.Kill(); }
    void LoadingAnimation() { Fill(0, 1, true, &PreInitUIAnimator::ReverseAnimation); }
    void ReverseAnimation() { Fill(1, 0, false, &PreInitUIAnimator::LoadingAnimation); }

    void Fill(float from, float to, bool clockwise, void (PreInitUIAnimator::*next)()) {
        // The direction flips between the halves, so the ring empties from the top, clockwise,
        // just as it filled, instead of running backwards.
        fillImage->SetFill(FillMethod::Radial, FillOrigin::Top, clockwise);
        fillImage->SetFillAmount(from);
        _fillTween = Tween::Value(fillImage, &Image::FillAmount, &Image::SetFillAmount, to, duration)
                         .Ease(Ease::OutCubic)
                         .OnComplete(this, next);
    }

    Tween _fillTween;
};

REGISTER(PreInitUIAnimator)
