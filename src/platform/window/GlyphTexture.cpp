/*
 * Uploads the whole glyph atlas as a texture of one byte per pixel whenever the version of the
 * atlas differs from the one sent last. The texture is made at the first upload and reused
 * afterwards, so between changes `Get` costs only a comparison.
 */
#include "platform/window/GlyphTexture.h"

#include <imgui.h>

#include <cstring>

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
    // They are read later, when the next frame may already write to the atlas.
    const auto size = static_cast<size_t>(width * height);
    // Filament owns the copy from `setImage` on and calls the function below to free it once it
    // has been read.
    auto* copy = new unsigned char[size];
    std::memcpy(copy, pixels, size);
    texture->setImage(engine, 0,
                      {copy, size, Texture::Format::R, Texture::Type::UBYTE,
                       [](void* read, size_t, void*) { delete[] static_cast<unsigned char*>(read); }});
    return texture;
}
