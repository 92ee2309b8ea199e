/*
 * Animates what an upgrade shows: a bar that fills towards the next doubling, and a banner that
 * takes the place of a title for a moment. Each class keeps its running animation and stops it
 * before it starts another. The callbacks hold the address of the object or its widgets, so an
 * owner calls Kill before it goes.
 */
#include "economy/upgrades/DoublingProgress.h"

#include <algorithm>
#include <cmath>

#include "platform/math/Normalize.h"
#include "platform/ui/RectTransform.h"

void DoublingProgress::Show(Image* bar, int level, int interval, int lastLevel, bool instant) {
    tween.Kill();
    if (!bar) return;
    const auto fill = [this, bar, interval, lastLevel](float value) {
        shown = value;
        // With an interval of 10, level 23 lies between 20 and 30 and fills 0.3. If the last level
        // is 25, the stretch ends there and the fill is 0.6. On reaching a last level of 30, both
        // bounds are 30 and the bar is full.
        const float lower = interval > 0 ? interval * std::floor(value / interval) : 0;
        const float upper = interval > 0 ? std::min<float>(lower + interval, lastLevel) : lastLevel;
        bar->SetFillAmount(upper <= lower ? 1 : Normalize(value, lower, upper, 0, 1));
    };
    const auto end = static_cast<float>(std::min(level, lastLevel));
    if (instant) return fill(end);
    // Runs over levels, not over fill, and starts from wherever an interrupted run had got to.
    tween = Tween::Value(bar, fill, shown, end, 0.3f).Ease(Ease::OutExpo);
}

void DoublingBanner::Kill() {
    sequence.Kill();
    if (covered) covered->SetAlpha(1);
    if (shown) shown->Object().SetActive(false);  // in a wide window it would lie on the next upgrade
}

void DoublingBanner::Play(Label& title, Graphic& banner, Way way) {
    Kill();
    covered = &title;
    shown = &banner;
    banner.Object().SetActive(true);
    const float y = banner.Rect().AnchoredPosition().y;
    const auto slide = [&banner, y](float from, float to) {
        return Tween::Value(&banner.Rect(), &RectTransform::SetAnchoredPosition, {from, y}, {to, y}, 0.5f);
    };
    // Outside its box it would lie on others.
    const auto fade = [&banner](float from, float to) {
        return Tween::Value(&banner, &Graphic::SetAlpha, from, to, 0.3f);
    };
    // Set at once, because the slide itself starts only after the title has faded out.
    banner.Rect().SetAnchoredPosition({way.from, y});
    banner.SetAlpha(0);
    // Title out 0.3 s, banner in 0.5, rest 0.5, banner out 0.5, title back 0.3: 2.1 s in all.
    sequence =
        Sequence()
            .Append(Tween::Value(&title, &Label::SetAlpha, 1, 0, 0.3f))
            .Append(slide(way.from, way.rest).Ease(Ease::OutBack))
            .Join(fade(0, 1).Ease(Ease::InCubic))
            .Interval(0.5f)
            .Append(
                slide(way.rest, way.to).OnComplete(&banner, [&banner] { banner.Object().SetActive(false); }))
            .Join(fade(1, 0).Ease(Ease::OutCubic))
            .Append(Tween::Value(&title, &Label::SetAlpha, 0, 1, 0.3f));
}
