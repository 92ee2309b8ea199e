#include "platform/window/GlyphTexture.h"

#include <imgui.h>

#include "platform/drawing/Fonts.h"
#include "platform/window/Filament.h"

using filament::Texture;

GlyphTexture::~GlyphTexture() {
    if (texture) engine.destroy(texture);
}

Texture* GlyphTexture::Get() {
    if (version == Fonts::AtlasVersion()) return texture;
    version = Fonts::AtlasVersion();
    unsigned char* pixels;
    int width, height;
    Fonts::Atlas().GetTexDataAsAlpha8(&pixels, &width, &height);
    if (!texture)
        texture = Texture::Builder()
                      .width(static_cast<uint32_t>(width))
                      .height(static_cast<uint32_t>(height))
                      .levels(1)
                      .format(Texture::InternalFormat::R8)
                      .build(engine);
    // The atlas lives as long as the program, so its pixels may be read later.
    texture->setImage(
        engine, 0, {pixels, static_cast<size_t>(width * height), Texture::Format::R, Texture::Type::UBYTE});
    return texture;
}
