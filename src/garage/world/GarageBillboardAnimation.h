#pragma once
#include <vector>

#include "platform/drawing/Decal.h"

/// A strip of equal pictures that runs along a wall without end. Others hang still.
class GarageBillboardAnimation : public Component {
public:
    std::vector<Ref<Decal>> pictures;  // side by side, along the right axis of their parent
    std::vector<Ref<Decal>> stills;
    float scrollSpeed = 0.5f;  // pictures per second
    float spacing = 1;         // metres from one to the next
    FIELDS(pictures, stills, scrollSpeed, spacing)

    void Initialize(const AssetRef<Texture>& picture);

private:
    void OnFrame() override;

    float _xOffset = 0;
    bool _initialized = false;
};
