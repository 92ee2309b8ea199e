#pragma once
#include <optional>
#include <string_view>

#include "platform/motion/MethodCall.h"
#include "platform/motion/Sequence.h"

/// Plays motions that designers describe, when code sets a value:
///
///     { "type": "Animator", "motions": [{
///         "when": "Animate",
///         "steps": [{ "part": "Badge", "scale": 1.4, "seconds": 0.2 },
///                   { "part": "Badge", "scale": 1, "at": 0.2, "seconds": 0.3 }],
///         "calls": [{ "call": "ShowNewBadge", "after": 0.2 }] }] }
///
/// One motion plays at a time. The next one begins where the last was.
class Animator : public Component {
public:
    /// One part on its way to a place, rotation, scale or alpha of its own.
    struct Step {
        std::optional<Ref<SceneObject>> part;  // without it, the animator's object
        std::optional<glm::vec3> position;
        std::optional<glm::quat> rotation;
        std::optional<float> scale;
        std::optional<float> alpha;  // of a canvas group or a graphic
        float at = 0, seconds = 0;
        ::Ease ease = ::Ease::OutQuad;
        FIELDS(part, position, rotation, scale, alpha, at, seconds, ease)
    };
    struct Motion {
        std::string when;  // the name of the value
        float is = 1;      // which it takes
        bool loops = false;
        std::vector<Step> steps;
        std::vector<MethodCall> calls;  // each time it plays
        FIELDS(when, is, loops, steps, calls)
    };
    std::vector<Motion> motions;
    FIELDS(motions)

    /// Plays the motion for this value, also when it plays already.
    void SetTrigger(std::string_view name) { Play(name, 1); }
    /// The same, but only when the value changes. Truths are 0 and 1.
    void Set(std::string_view name, float value);
    float Get(std::string_view name) const;
    /// Jumps to the end of what it plays.
    void Complete() { running.Complete(); }
    bool IsPlaying() const { return running.IsRunning(); }

private:
    void OnDisabled() override { loops ? running.Kill() : running.Finish(); }
    void Play(std::string_view name, float value);
    void Add(const Step& step, const Sequence& to);

    std::vector<std::pair<std::string, float>> values;
    Tween running;
    bool loops = false;
};
