#pragma once
#include <algorithm>
#include <cmath>

#include "platform/ui/RectTransform.h"
#include "platform/ui/ScrollView.h"

/// Where a list has to stand so that one of its rows is in the middle, as far as it can be: 1 is its top.
inline float PositionToCentre(const ScrollView& list, const RectTransform& row) {
    const float view = list.View().Height();
    const float hidden = list.content->Height() - view;
    const float above = std::abs(row.AnchoredPosition().y) - view / 2;
    return hidden > 0 ? 1 - std::clamp(above / hidden, 0.f, 1.f) : 1;
}
