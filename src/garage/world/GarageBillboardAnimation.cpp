/*
 * Scrolls a row of decals in a loop. Initialize gives them all one picture, and until then OnFrame
 * does nothing.
 */
#include "garage/world/GarageBillboardAnimation.h"

#include <algorithm>
#include <cmath>

#include "platform/data/Registry.h"
#include "platform/time/Clock.h"

REGISTER(GarageBillboardAnimation)

void GarageBillboardAnimation::Initialize(const AssetRef<Texture>& picture) {
    for (const Ref<Decal> place : pictures) place->texture = picture;
    for (const Ref<Decal> place : stills) place->texture = picture;
    _initialized = true;
}

void GarageBillboardAnimation::OnFrame() {
    if (!_initialized) return;
    const auto count = static_cast<float>(pictures.size());
    _xOffset = std::fmod(_xOffset + scrollSpeed * Clock::Delta(), count);
    for (size_t i = 0; i < pictures.size(); i++) {
        // With 4 pictures and an offset of 1.5, picture 3 is at 4.5 - 4 = 0.5: 1.5 spacings left
        // of the middle and half faded.
        const float along = std::fmod(static_cast<float>(i) + _xOffset, count);
        pictures[i]->Place().SetLocalPosition({(along - count / 2) * spacing, 0, 0});
        // They come and go at the ends.
        pictures[i]->tint.a = std::min({along, count - along, 1.0f});
    }
}
