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
    // A new letter changes a few rows of megabytes.
    const size_t row = size_t{width} * (now.isColoured ? 4 : 1);
    const auto* pixels = static_cast<const char*>(now.data);
    const auto isShown = [&](uint32_t y) { return std::memcmp(&shown[y * row], pixels + y * row, row) == 0; };
    uint32_t first = 0, end = height;
    if (shown.empty()) {
        shown.resize(row * height);
    } else {
        while (first < end && isShown(first)) first++;
        while (first < end && isShown(end - 1)) end--;
        if (first == end) return texture;
    }
    const size_t size = (end - first) * row;
    std::memcpy(&shown[first * row], pixels + first * row, size);
    auto* copy = new char[size];  // read later, when the next frame may already write to the atlas
    std::memcpy(copy, pixels + first * row, size);
    texture->setImage(
        engine, 0, 0, first, width, end - first,
        {copy, size, now.isColoured ? Texture::Format::RGBA : Texture::Format::R, Texture::Type::UBYTE,
         [](void* read, size_t, void*) { delete[] static_cast<char*>(read); }});
    if (now.isColoured) texture->generateMipmaps(engine);
    return texture;
}
