#include "platform/window/AtlasTexture.h"

#include <cstring>

#include "platform/window/Filament.h"

using filament::Texture;

AtlasTexture::~AtlasTexture() {
    if (texture) engine.destroy(texture);
}

Texture* AtlasTexture::Get() {
    const Pixels now = read();
    if (version == now.version) return texture;
    version = now.version;
    const auto width = static_cast<uint32_t>(now.width), height = static_cast<uint32_t>(now.height);
    if (!texture)
        texture = Texture::Builder()
                      .width(width)
                      .height(height)
                      .levels(now.isColoured ? 4 : 1)
                      .format(now.isColoured ? Texture::InternalFormat::RGBA8 : Texture::InternalFormat::R8)
                      .build(engine);
    // They are read later, when the next frame may already write to the atlas.
    const size_t size = size_t{width} * height * (now.isColoured ? 4 : 1);
    auto* copy = new char[size];
    std::memcpy(copy, now.data, size);
    texture->setImage(
        engine, 0,
        {copy, size, now.isColoured ? Texture::Format::RGBA : Texture::Format::R, Texture::Type::UBYTE,
         [](void* read, size_t, void*) { delete[] static_cast<char*>(read); }});
    if (now.isColoured) texture->generateMipmaps(engine);
    return texture;
}
