#pragma once
#include "platform/motion/Sequence.h"
#include "platform/motion/Tween.h"
#include "platform/ui/Image.h"
#include "platform/ui/Label.h"

/// The bar on an upgrade that shows how near the level is at which its income doubles.
class DoublingProgress {
public:
    /// Fills it to the level within its stretch of `interval` levels.
    void Show(Image* bar, int level, int interval, int lastLevel, bool instant);
    void Kill() const { tween.Kill(); }

private:
    float shown = 0;  // level
    Tween tween;
};

/// "x2" slides across an upgrade in place of its title.
class DoublingBanner {
public:
    struct Way {
        float from, rest, to;  // x
    };
    void Play(Label& title, Graphic& banner, Way way);
    void Kill();

private:
    Ref<Label> covered;
    Ref<Graphic> shown;
    Sequence sequence;
};
