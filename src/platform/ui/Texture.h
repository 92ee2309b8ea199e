#pragma once
#include "platform/assets/Asset.h"
#include "platform/ui/Sprite.h"

/// A picture that is asked for by key: `{ "type": "Texture", "picture": "circle #FFFFFF fa-star #C4161C" }`.
class Texture : public Asset {
public:
    Sprite picture;
    std::string text;  // on the picture, as a number plate has it
    Colour textColour{0, 0, 0};
    FIELDS(picture, text, textColour)
};
