/*
 * Mirrors an atlas in main memory to a texture, sending only the rows that changed since the last
 * call. `Get` asks the `read` function for the present state, builds a new texture if the height
 * differs, and uploads a copy of the rows. A pointer from an earlier call is invalid once the
 * texture has been replaced, so callers need the one returned last.
 */
#include "platform/window/AtlasTexture.h"

#include <algorithm>
#include <cstring>
#include <utility>

#include "platform/drawing/AtlasRows.h"
#include "platform/window/Filament.h"

using filament::Texture;

AtlasTexture::~AtlasTexture() {
    if (texture) engine.destroy(texture);
}

Texture* AtlasTexture::Get() {
    const Pixels now = read();
    const auto width = static_cast<uint32_t>(now.width);
    if (now.height != height) {
        height = now.height;
        Texture* old = std::exchange(texture, Texture::Builder()
                                                  .width(width)
                                                  .height(static_cast<uint32_t>(height))
                                                  .levels(now.isColoured ? 4 : 1)
                                                  .format(now.isColoured ? Texture::InternalFormat::RGBA8
                                                                         : Texture::InternalFormat::R8)
                                                  .build(engine));
        if (old) engine.destroy(old);
        // A new texture is empty, so the rows in use are sent in full.
        now.changed = {0, now.used};
    }
    // `changed` refers to the atlas's own record. Emptying it here means the next call sees only
    // later changes.
    const AtlasRows rows = std::exchange(now.changed, {});
    const auto first = static_cast<uint32_t>(rows.from);
    // Rows past the used part are left out: 40 to 60 with 50 in use sends 10.
    const uint32_t count = static_cast<uint32_t>(std::min(rows.to, now.used)) - first;
    if (count == 0) return texture;
    const size_t row = size_t{width} * (now.isColoured ? 4 : 1), size = count * row;
    auto* copy = new char[size];  // read later, when the next frame may already write to the atlas
    for (uint32_t i = 0; i < count; i++)
        std::memcpy(copy + i * row, now.row(static_cast<int>(first + i)), row);
    texture->setImage(
        engine, 0, 0, first, width, count,
        {copy, size, now.isColoured ? Texture::Format::RGBA : Texture::Format::R, Texture::Type::UBYTE,
         [](void* read, size_t, void*) { delete[] static_cast<char*>(read); }});
    // The smaller levels come from the first one, so they have to follow each upload.
    if (now.isColoured) texture->generateMipmaps(engine);
    return texture;
}
