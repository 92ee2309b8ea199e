/*
 * Measures and draws lines of text and icons from glyph pictures that are painted into one atlas
 * when they are first needed. A text is taken apart character by character; each goes to the text
 * face or the icon font, whose advance moves the pen. Drawing also asks the cache for a picture,
 * by font, character, size and fraction of a pixel. When its area fills up, the cache wipes it and
 * raises its version, and earlier texture places are void from then on. The changed rows tell what
 * the graphics card still has to get.
 */
#include "platform/drawing/Fonts.h"

#include <imgui.h>
#include <stb/stb_truetype.h>

#include <algorithm>
#include <array>
#include <cmath>
#include <cstring>
#include <string>
#include <unordered_map>

#include "platform/assets/Assets.h"
#include "platform/drawing/AtlasRows.h"
#include "platform/log/Log.h"
#include "platform/storage/Files.h"

namespace {
constexpr const char* fontFolder = "/usr/share/fonts/truetype/";
// The index is the value of a `Typeface`, and `iconFile` for the icons. The list of loaders in
// `File` must have the same order and length.
constexpr const char* fontFiles[] = {
    "roboto/unhinted/RobotoTTF/Roboto-Regular.ttf", "roboto/unhinted/RobotoTTF/Roboto-Bold.ttf",
    "roboto/unhinted/RobotoTTF/Roboto-Black.ttf", "roboto/unhinted/RobotoCondensed-Bold.ttf",
    "font-awesome/fontawesome-webfont.ttf"};
constexpr int iconFile = 4;
constexpr int firstIcon = 0xf000, lastIcon = 0xf2e0;

// Roboto's own proportions, as shares of the letter size.
constexpr float ascent = 0.927f, lineHeight = 1.172f;

/// One font file and the advances of its characters.
class FontFile {
public:
    explicit FontFile(const char* name) {
        std::string path = Assets::Folder() + "/fonts/" + name;  // a version for players brings them along
        data = Files::TryRead(path).value_or("");
        if (data.empty()) data = Files::Read(path = std::string(fontFolder) + name).value_or("");
        // stb_truetype keeps a pointer into `data` and copies nothing, so the string must neither
        // change nor move while the font is in use.
        if (data.empty() || !stbtt_InitFont(&info, reinterpret_cast<const unsigned char*>(data.data()), 0)) {
            Log::Error("Font {} is missing: install the packages of packages.txt", path);
            // Empty data marks the font as not loaded; `info` must not be used then, which the
            // callers check with `Loaded`.
            data.clear();
            return;
        }
        perEm = stbtt_ScaleForMappingEmToPixels(&info, 1);
        // Needs `perEm`, so it comes after it. Characters beyond this table are looked up in the
        // font at each call.
        for (size_t i = 0; i < advances.size(); i++) advances[i] = ReadAdvance(static_cast<int>(i));
    }

    bool Loaded() const { return !data.empty(); }
    const std::string& Data() const { return data; }
    /// As a share of the letter size.
    float Advance(int character) const {
        const auto index = static_cast<size_t>(character);
        return index < advances.size() ? advances[index] : ReadAdvance(character);
    }

    stbtt_fontinfo info{};
    float perEm = 0;

private:
    float ReadAdvance(int character) const {
        // Without a font a character still takes half the letter size, so that layouts keep a
        // plausible width.
        if (!Loaded()) return 0.5f;
        int advance = 0;
        stbtt_GetCodepointHMetrics(&info, character, &advance, nullptr);
        return static_cast<float>(advance) * perEm;
    }

    std::string data;
    std::array<float, 0x250> advances{};  // the Latin alphabets
};

template <int index>
const FontFile& Load() {
    // One static for each index: a file is read when it is first asked for, and stays at its
    // address until the program ends.
    static const FontFile file(fontFiles[index]);
    return file;
}

int FileOf(Typeface face, int character) {
    // Icons come from their own font whatever the face, so they can stand in the middle of a text.
    return character >= firstIcon && character <= lastIcon ? iconFile : static_cast<int>(face);
}

const FontFile& File(int index) {
    static constexpr const FontFile& (*files[])() = {Load<0>, Load<1>, Load<2>, Load<3>, Load<iconFile>};
    return files[index]();
}

/// Takes the next character off an UTF-8 text.
int Next(const char*& at, const char* end) {
    const auto lead = static_cast<unsigned char>(*at++);
    if (lead < 0x80) return lead;
    // The lead byte tells how many bytes follow, and the mask keeps its payload. For E2 82 AC two
    // follow: 2, then 0x82, then 0x20AC, the euro sign. A text cut off in the middle of a
    // character ends the loop early, but there must be at least one byte to begin with.
    const int more = lead >= 0xf0 ? 3 : lead >= 0xe0 ? 2 : 1;
    int character = lead & (0x3f >> more);
    for (int i = 0; i < more && at < end; i++) character = character << 6 | (*at++ & 0x3f);
    return character;
}

/// A glyph's picture in the atlas, in pixels from the pen's place.
struct Glyph {
    // With `to` equal to `from` there is nothing to draw, as for a blank.
    ImVec2 from, to, uvFrom, uvTo;
};

/// Packs glyph pictures in rows into one large rectangle of the atlas. It starts over before that is full.
class GlyphCache {
public:
    GlyphCache() {
        atlas.Flags |= ImFontAtlasFlags_NoMouseCursors;
#if IMGUI_VERSION_NUM < 19200
        atlas.TexDesiredWidth = 2048;
#else
        atlas.TexDesiredFormat = ImTextureFormat_Alpha8;
#endif
        // The font and the rectangle must be registered before the texture is fetched, as that
        // builds the atlas and fixes their places.
        AddPanelFont();
        const int area = atlas.AddCustomRectRegular(areaWidth, areaHeight);
        int atlasHeight;
        atlas.GetTexDataAsAlpha8(&texels, &atlasWidth, &atlasHeight);
        ImVec2 from, to;
        atlas.CalcCustomRectUV(atlas.GetCustomRectByIndex(area), &from, &to);
        // ImGui gives the rectangle as shares of the texture; multiplied by its size and rounded,
        // they are whole pixels again.
        areaX = static_cast<int>(std::lround(from.x * static_cast<float>(atlasWidth)));
        areaY = static_cast<int>(std::lround(from.y * static_cast<float>(atlasHeight)));
    }

    const Glyph& Find(int file, int character, int pixels, int phase) {
        // Each part has its own bits: the phase is at most 3, and a character decoded by `Next`
        // has at most 21 bits, which fit below bit 24.
        const uint64_t key = static_cast<uint64_t>(file) << 48 | static_cast<uint64_t>(pixels) << 32 |
                             static_cast<uint64_t>(phase) << 24 | static_cast<uint64_t>(character);
        if (const auto found = glyphs.find(key); found != glyphs.end()) return found->second;
        const Glyph painted =
            Paint(File(file), character, static_cast<float>(pixels), phase);  // may clear all
        // Stored only after painting, or a fresh start within `Paint` would wipe the new entry.
        // The reference holds until the next fresh start.
        return glyphs[key] = painted;
    }

    void MakeRoom() {
        // Above row 1266 of 1900 the area is wiped early, so that otherwise at least 634 rows are
        // left for what comes next.
        if (y > areaHeight * 2 / 3) StartOver();
    }

    ImFontAtlas atlas;
    unsigned version = 0;
    AtlasRows changed;

private:
    static constexpr int areaWidth = 2000, areaHeight = 1900;  // pixels; a large tablet may show half of it

    /// For ImGui's own widgets, which scale it.
    void AddPanelFont() {
        const std::string& file = File(static_cast<int>(Typeface::Regular)).Data();
        if (file.empty()) return void(atlas.AddFontDefault());
        static constexpr ImWchar letters[] = {' ', '~', 0};
        ImFontConfig config;
        // The bytes belong to the `FontFile`; ImGui would otherwise free them along with the
        // atlas.
        config.FontDataOwnedByAtlas = false;
        config.OversampleH = 1;
        atlas.AddFontFromMemoryTTF(const_cast<char*>(file.data()), static_cast<int>(file.size()), 36, &config,
                                   letters);
    }

    unsigned char* Pixel(int x, int y) { return texels + (areaY + y) * atlasWidth + areaX + x; }
    void StartOver() {
        glyphs.clear();
        x = y = rowHeight = 0;
        version++;
        changed.Add(areaY, areaY + areaHeight);
        // Old pixels have to go, as new pictures do not cover the gaps between them and would show
        // remains at their edges.
        for (int row = 0; row < areaHeight; row++) std::memset(Pixel(0, row), 0, areaWidth);
    }

    Glyph Paint(const FontFile& file, int character, float pixels, int phase) {
        Glyph glyph{};
        if (!file.Loaded()) return glyph;
        // The phase counts quarters of a pixel, by which the outline is shifted to the right
        // before it is painted.
        const float scale = pixels * file.perEm, shift = static_cast<float>(phase) / 4;
        int left, top, right, bottom;
        stbtt_GetCodepointBitmapBoxSubpixel(&file.info, character, scale, scale, shift, 0, &left, &top,
                                            &right, &bottom);
        const int width = right - left, height = bottom - top;
        if (width <= 0 || height <= 0) return glyph;

        // Pictures keep one empty pixel between them, so that smoothing does not mix in a
        // neighbour. At x = 1980 a width of 25 needs 2006 of 2000 pixels, so a new row begins
        // below the tallest picture of this one. `rowHeight` may be reset only after `y` has used
        // it.
        if (x + width + 1 > areaWidth) x = 0, y += rowHeight + 1, rowHeight = 0;
        // A third of the atlas in one frame: then `Ui` draws again what it has drawn earlier in it.
        if (y + height + 1 > areaHeight) StartOver();
        const int atX = areaX + x, atY = areaY + y;
        stbtt_MakeCodepointBitmapSubpixel(&file.info, Pixel(x, y), width, height, atlasWidth, scale, scale,
                                          shift, 0, character);
        x += width + 1;
        rowHeight = std::max(rowHeight, height);
        changed.Add(atY, atY + height);

        auto point = [](int a, int b) { return ImVec2(static_cast<float>(a), static_cast<float>(b)); };
        const ImVec2 uv = atlas.TexUvScale;
        glyph.from = point(left, top), glyph.to = point(right, bottom);
        glyph.uvFrom = {static_cast<float>(atX) * uv.x, static_cast<float>(atY) * uv.y};
        glyph.uvTo = {static_cast<float>(atX + width) * uv.x, static_cast<float>(atY + height) * uv.y};
        return glyph;
    }

    std::unordered_map<uint64_t, Glyph> glyphs;
    unsigned char* texels;  // of the whole atlas
    int atlasWidth;
    int areaX, areaY;
    int x = 0, y = 0, rowHeight = 0;
};

GlyphCache& Cache() {
    static GlyphCache cache;
    return cache;
}
}  // namespace

// Adds up advances alone, without painting anything, so measuring cannot wipe the atlas. At size 1
// the width is a share of the letter size.
glm::vec2 Fonts::Measure(std::string_view line, Typeface face, float size) {
    float width = 0;
    for (const char *at = line.data(), *end = at + line.size(); at < end;) {
        const int character = Next(at, end);
        width += File(FileOf(face, character)).Advance(character);
    }
    return {width * size, LineHeight(size)};
}

float Fonts::LineHeight(float size) { return size * lineHeight; }

bool Fonts::HasLetter(std::string_view text) {
    const char* at = text.data();
    const FontFile& file = File(static_cast<int>(Typeface::Regular));
    // Looks at the first character only, so the text must not be empty. Without a font it says
    // yes, as nothing can be found out.
    return !file.Loaded() || stbtt_FindGlyphIndex(&file.info, Next(at, at + text.size())) != 0;
}

void Fonts::Draw(ImDrawList& list, std::string_view line, Typeface face, float size, glm::vec2 topLeft,
                 unsigned colour) {
    // The pen stands on the baseline, on a whole pixel: at size 20 and top 10, 28.54 becomes 29.
    glm::vec2 pen(topLeft.x, std::round(topLeft.y + ascent * size));
    // Small letters keep to quarters of a pixel, so that their gaps are even; large ones to whole pixels.
    // Above 64 pixels one picture serves several sizes, and above 256 all.
    const int pixels =
        static_cast<int>(size <= 64 ? std::lround(size) : std::min(std::ceil(size / 16) * 16, 256.0f));
    // Size 70 uses the picture for 80, drawn at 0.875 of its size; size 300 uses the one for 256,
    // enlarged by 1.17.
    const float stretch = size <= 64 ? 1 : size / static_cast<float>(pixels);
    const float steps = pixels <= 32 ? 4 : 1;
    for (const char *at = line.data(), *end = at + line.size(); at < end;) {
        const int character = Next(at, end);
        const int file = FileOf(face, character);
        // With four steps a pen at 10.3 goes to 10.25: whole pixel 10, phase 1. With one step the
        // phase is always 0, which saves pictures of the larger sizes.
        const float place = std::round(pen.x * steps) / steps, whole = std::floor(place);
        const Glyph glyph = Cache().Find(file, character, pixels, static_cast<int>((place - whole) * 4));
        // The pen keeps its exact place, so rounding does not add up along the line. It moves
        // before blanks are skipped, or spaces would have no width.
        pen.x += File(file).Advance(character) * size;
        if (glyph.to.x <= glyph.from.x) continue;
        list.PrimReserve(6, 4);
        list.PrimRectUV({whole + glyph.from.x * stretch, pen.y + glyph.from.y * stretch},
                        {whole + glyph.to.x * stretch, pen.y + glyph.to.y * stretch}, glyph.uvFrom,
                        glyph.uvTo, colour);
    }
}

Fonts::AtlasPlace Fonts::PlaceOfIcon(std::string_view name) {
    constexpr int pixels = 96;  // sharp enough for what is seen from some metres
    const std::string_view text = Icon(name);
    // An unknown icon yields an empty place in the atlas.
    if (text.empty()) return {};
    const char* at = text.data();
    const Glyph& glyph = Cache().Find(iconFile, Next(at, at + text.size()), pixels, 0);
    return {{glyph.uvFrom.x, glyph.uvFrom.y}, {glyph.uvTo.x, glyph.uvTo.y}};
}

const std::vector<Fonts::Letter>& Fonts::Spell(std::string_view line, Typeface face) {
    constexpr int pixels = 96;
    // Reused by each call, so the result holds only until the next one.
    static std::vector<Letter> letters;
    letters.clear();
    float pen = 0;
    for (const char *at = line.data(), *end = at + line.size(); at < end;) {
        const int character = Next(at, end), file = FileOf(face, character);
        const Glyph glyph = Cache().Find(file, character, pixels, 0);
        // Dividing by the painted size gives shares of the letter size. Bitmaps count downward
        // from the baseline and the scene upward, so top and bottom change places and signs.
        if (glyph.to.x > glyph.from.x)
            letters.push_back({{pen + glyph.from.x / pixels, -glyph.to.y / pixels},
                               {pen + glyph.to.x / pixels, -glyph.from.y / pixels},
                               {{glyph.uvFrom.x, glyph.uvFrom.y}, {glyph.uvTo.x, glyph.uvTo.y}}});
        pen += File(file).Advance(character);
    }
    return letters;
}

ImFontAtlas& Fonts::Atlas() { return Cache().atlas; }

void Fonts::MakeRoom() { Cache().MakeRoom(); }

unsigned Fonts::Version() { return Cache().version; }
AtlasRows& Fonts::ChangedRows() { return Cache().changed; }
