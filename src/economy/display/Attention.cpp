#include "platform/data/Registry.h"
#include "platform/motion/Sequence.h"
#include "platform/ui/Image.h"

// Small motions that draw the eye to a part of a screen, from when it is enabled to when it is disabled.

namespace {
glm::quat Tilt(float degrees) { return glm::angleAxis(glm::radians(degrees), glm::vec3(0, 0, 1)); }
}  // namespace

/// A badge that wobbles.
class GarageNotificationObject final : public Component {
public:
    Ref<SceneObject> _animationParent;
    float seconds = 0.35f;  // from one side to the other
    FIELDS(_animationParent, seconds)

private:
    void OnCreated() override { _initialRotation = _animationParent->transform.LocalRotation(); }
    void OnEnabled() override { Lean(5); }
    void OnDisabled() override { _rotateSequence.Finish(); }
    void Lean(float degrees) {
        _rotateSequence = Tween::LocalRotation(_animationParent, _initialRotation * Tilt(degrees), seconds)
                              .OnComplete(this, [this, degrees] { Lean(-degrees); });
    }

    glm::quat _initialRotation{1, 0, 0, 0};
    Tween _rotateSequence;
};

/// A badge that beats, and wiggles in between.
class NotificationObject final : public Component {
public:
    Ref<SceneObject> _animationParent;
    bool isMirrored = false;
    float growth = 1.1f, tilt = 5;  // degrees
    FIELDS(_animationParent, isMirrored, growth, tilt)

private:
    void OnCreated() override { _initialScale = _animationParent->transform.LocalScale().z; }
    void OnEnabled() override {
        const glm::vec3 scale{isMirrored ? -_initialScale : _initialScale, _initialScale, _initialScale};
        _animationParent->transform.SetLocalScale(scale);
        _scaleSequence =
            Sequence().Interval(1.5f).Append(Tween::Scale(_animationParent, growth * scale, 0.5f));
        _rotateSequence = Sequence()
                              .Interval(1.7f)
                              .Append(Tween::LocalRotation(_animationParent, Tilt(tilt), 0.15f))
                              .Append(Tween::LocalRotation(_animationParent, Tilt(-tilt), 0.15f));
        _scaleSequence.BackAndForth();
        _rotateSequence.BackAndForth();
    }
    void OnDisabled() override {
        _scaleSequence.Kill();
        _rotateSequence.Kill();
    }

    float _initialScale = 1;
    Sequence _scaleSequence, _rotateSequence;
};

/// A bar that fills again and again.
class LoadingAnimation final : public Component {
public:
    Ref<Image> fillImage;
    FIELDS(fillImage)

private:
    void OnEnabled() override {
        _fillTween = Tween::Value(fillImage, &Image::SetFillAmount, 0, 1, 1.6f)
                         .Ease(Ease::OutCubic)
                         .Loops(Tween::endless);
    }
    void OnDisabled() override { _fillTween.Kill(); }
    Tween _fillTween;
};

/// Breathes between its size and a little more.
class ScaleAnimation final : public Component {
public:
    float max = 1.1f;
    float time = 1;  // seconds
    FIELDS(max, time)

private:
    void OnEnabled() override { Grow(max); }
    void OnDisabled() override { scaleAnim.Kill(); }
    void Grow(float to) {
        scaleAnim = Tween::Scale(this, to, time).Ease(Ease::Linear).OnComplete(this, [this, to] {
            Grow(to == max ? 1 : max);
        });
    }
    Tween scaleAnim;
};

/// Lets no motion outlive the element that it stands on.
class LevelRewardAnimation final : public Component {
    void OnDisabled() override { Tween::KillAll(&Object()); }
};

REGISTER(GarageNotificationObject)
REGISTER(NotificationObject)
REGISTER(LoadingAnimation)
REGISTER(ScaleAnimation)
REGISTER(LevelRewardAnimation)
