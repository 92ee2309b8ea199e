/*
 * Records shapes, text and portraits as ImGui triangles, given in a rectangle's local units with y
 * upwards. After StartList has picked the canvas's list, Start, an optional Cut, the drawing calls
 * and Finish follow for one graphic after another. An upright, evenly scaled, uncut graphic goes
 * straight into that list. Otherwise it is recorded in a second list, whose triangles Finish cuts
 * and maps to pixels. The drawing calls know only the current list, origin and scale, so they work
 * alike both ways.
 */
#include "platform/ui/Painter.h"

#include <imgui.h>
#include <imgui_internal.h>

#include <algorithm>

#include "platform/drawing/Portraits.h"
#include "platform/input/Input.h"

namespace {
ImVec2 ToIm(glm::vec2 point) { return {point.x, point.y}; }

// Blends the four bytes of a packed colour one by one; adding a half rounds to the nearest. From 0
// to 255 at a share of 0.25 gives 63.75, so 64.
unsigned Mix(unsigned from, unsigned to, float share) {
    unsigned mixed = 0;
    for (int shift = 0; shift < 32; shift += 8) {
        const float a = static_cast<float>(from >> shift & 0xff), b = static_cast<float>(to >> shift & 0xff);
        mixed |= static_cast<unsigned>(a + (b - a) * share + 0.5f) << shift;
    }
    return mixed;
}

/// A triangle with what is left of it after each cut.
struct Shard {
    // A cut adds at most one point to a convex shape, so a triangle has at most five after a
    // wedge's two sides.
    ImDrawVert points[8];
    int count = 0;

    void Cut(const Painter::HalfPlane& side) {
        const auto depth = [&](const ImDrawVert& at) {
            // Negative outside. Only the sign and the ratio of two depths are used, so `inward`
            // need not have length 1.
            return (at.pos.x - side.point.x) * side.inward.x + (at.pos.y - side.point.y) * side.inward.y;
        };
        Shard left;
        for (int i = 0; i < count; i++) {
            const ImDrawVert &from = points[i], &to = points[(i + 1) % count];
            const float a = depth(from), b = depth(to);
            if (a >= 0) left.points[left.count++] = from;
            if ((a >= 0) == (b >= 0)) continue;
            // The signs differ here, so the divisor is not 0. Depths of 3 and -1 put the new point
            // at 0.75 of the way.
            const float share = a / (a - b);
            const auto between = [&](ImVec2 u, ImVec2 v) {
                return ImVec2(u.x + (v.x - u.x) * share, u.y + (v.y - u.y) * share);
            };
            left.points[left.count++] = {between(from.pos, to.pos), between(from.uv, to.uv),
                                         Mix(from.col, to.col, share)};
        }
        *this = left;
    }

    void Draw(ImDrawList& to, const glm::mat3& toScreen, float screenHeight) const {
        if (count < 3) return;
        to.PrimReserve((count - 2) * 3, count);
        // A fan around point 0: five points give three triangles. Indices go first, because
        // PrimWriteVtx moves _VtxCurrentIdx on.
        for (int corner = 2; corner < count; corner++) {
            for (const int point : {0, corner - 1, corner})
                to.PrimWriteIdx(static_cast<ImDrawIdx>(to._VtxCurrentIdx + point));
        }
        for (int corner = 0; corner < count; corner++) {
            const ImDrawVert& point = points[corner];
            const glm::vec3 seen = toScreen * glm::vec3(point.pos.x, point.pos.y, 1);
            to.PrimWriteVtx({seen.x / seen.z, screenHeight - seen.y / seen.z}, point.uv, point.col);
        }
    }
};
}  // namespace

ImDrawListSharedData& Painter::Shared() {
    static ImDrawListSharedData& shared = *[] {
        // Made on first use and never freed, so that lists which point to it cannot outlive it.
        auto* data = new ImDrawListSharedData;
        const ImFontAtlas& atlas = Fonts::Atlas();
        data->TexUvWhitePixel = atlas.TexUvWhitePixel;
        data->TexUvLines = atlas.TexUvLines;
        data->InitialFlags = ImDrawListFlags_AntiAliasedLines | ImDrawListFlags_AntiAliasedFill |
                             ImDrawListFlags_AllowVtxOffset;
        // Reaches below 0 too, since shapes recorded aside around (0, 0) can have negative
        // coordinates.
        data->ClipRectFullscreen = {-1e5f, -1e5f, 1e5f, 1e5f};
        data->SetCircleTessellationMaxError(0.4f);
        data->CircleSegmentCounts[0] = 4;  // ImGui divides by it where a radius is a rounding error above 0
        return data;
    }();
    return shared;
}

Painter::Painter() : aside(std::make_unique<ImDrawList>(&Shared())) {}
Painter::~Painter() = default;

void Painter::StartList(ImDrawList& to) {
    target = &to;
    target->_ResetForNewFrame();
    target->PushTextureID(Fonts::Atlas().TexID);
    target->PushClipRectFullScreen();
    screenHeight = Input::ScreenSize().y;
}

void Painter::Start(const glm::mat3& place, const Area& area, const Area& clip, float newAlpha) {
    toScreen = place;
    alpha = newAlpha;
    // Areas count y upwards, ImGui downwards: on a screen 1000 high, a clip.max.y of 900 becomes
    // an upper edge of 100.
    const ImVec2 upperLeft(clip.min.x, screenHeight - clip.max.y);
    const ImVec2 lowerRight(clip.max.x, screenHeight - clip.min.y);
    const ImVec4& now = target->_ClipRectStack.back();
    if (now.x != upperLeft.x || now.y != upperLeft.y || now.z != lowerRight.x || now.w != lowerRight.y) {
        if (target->_ClipRectStack.Size > 1) target->PopClipRect();
        target->PushClipRect(upperLeft, lowerRight);
    }

    // No turn, the same positive scale both ways and no perspective: then one scale and one origin
    // are enough for Map.
    const bool isUpright = place[0].y == 0 && place[1].x == 0 && place[0].x > 0 && place[0].x == place[1].y &&
                           place[0].z == 0 && place[1].z == 0 && place[2].z == 1;
    if (isUpright) {
        list = target;
        scale = place[0].x;
        origin = {place[2].x, screenHeight - place[2].y};
        return;
    }
    // As many pixels as it has on the screen, so that letters are sharp.
    const auto seen = [&](glm::vec2 local) {
        const glm::vec3 point = toScreen * glm::vec3(local, 1);
        return glm::vec2(point) / point.z;
    };
    const glm::vec2 size = glm::max(area.Size(), glm::vec2(1));
    const glm::vec2 middle = area.Centre();
    const float wide =
        glm::distance(seen(middle - glm::vec2(size.x / 2, 0)), seen(middle + glm::vec2(size.x / 2, 0)));
    const float high =
        glm::distance(seen(middle - glm::vec2(0, size.y / 2)), seen(middle + glm::vec2(0, size.y / 2)));
    // The larger one, so that neither direction is too coarse: 200 by 100 units seen as 100 by 80
    // pixels give 0.8. The lower bound keeps TakeOverAside from dividing by 0.
    scale = std::max({wide / size.x, high / size.y, 0.01f});
    DrawAside();
}

void Painter::DrawAside() {
    // Cut may follow a Start that already came here; what was recorded since then is kept.
    if (list == aside.get()) return;
    list = aside.get();
    list->_ResetForNewFrame();
    list->PushTextureID(Fonts::Atlas().TexID);
    list->PushClipRectFullScreen();
    origin = {0, 0};
}

// Keeps only a view of the wedges, so they must live until Finish. Call it before drawing: what
// went straight into the canvas's list stays uncut.
void Painter::Cut(std::span<const Wedge> newWedges) {
    wedges = newWedges;
    DrawAside();
}

void Painter::TakeOverAside() {
    // Without an inward direction each depth is 0, which Shard::Cut keeps, so nothing is cut off.
    static constexpr Wedge everything{};
    if (wedges.empty()) wedges = {&everything, 1};
    for (const ImDrawCmd& command : aside->CmdBuffer) {
        for (unsigned i = 0; i < command.ElemCount; i += 3) {
            Shard whole;
            for (unsigned corner = 0; corner < 3; corner++) {
                const unsigned index = aside->IdxBuffer[static_cast<int>(command.IdxOffset + i + corner)];
                ImDrawVert point = aside->VtxBuffer[static_cast<int>(command.VtxOffset + index)];
                // Undoes Map, whose origin is (0, 0) here: with scale 2, (20, -40) becomes (10,
                // 20) again.
                point.pos = {point.pos.x / scale, -point.pos.y / scale};
                whole.points[whole.count++] = point;
            }
            for (const Wedge& wedge : wedges) {
                // Each wedge cuts its own copy, so a spot within two wedges is drawn twice.
                Shard shard = whole;
                for (const HalfPlane& side : wedge) shard.Cut(side);
                shard.Draw(*target, toScreen, screenHeight);
            }
        }
    }
}

void Painter::Finish() {
    if (list == aside.get()) TakeOverAside();
    wedges = {};
    // Makes the next DrawAside start with an empty list.
    list = nullptr;
}

glm::vec2 Painter::Map(glm::vec2 local) const { return origin + glm::vec2(local.x, -local.y) * scale; }

unsigned Painter::Faded(Colour colour) const { return colour.WithAlpha(colour.a * alpha).Packed(); }

void Painter::Box(const Area& box, float corner, Colour upper, Colour lower) {
    if (box.IsEmpty() || (upper.a <= 0 && lower.a <= 0)) return;
    const glm::vec2 from = Map({box.min.x, box.max.y}), to = Map({box.max.x, box.min.y});
    const glm::vec2 size = box.Size();
    const int first = list->VtxBuffer.Size;
    list->AddRectFilled(ToIm(from), ToIm(to), Faded(upper),
                        std::min({corner, size.x / 2, size.y / 2}) * scale);
    if (upper == lower) return;
    // Changes only the new vertices' colour and keeps their alpha, which holds the soft edge.
    ImGui::ShadeVertsLinearColorGradientKeepAlpha(list, first, list->VtxBuffer.Size, ToIm(from),
                                                  {from.x, to.y}, Faded(upper), Faded(lower));
}

void Painter::Outline(const Area& box, float corner, float width, Colour colour) {
    if (box.IsEmpty() || width <= 0 || colour.a <= 0) return;
    const glm::vec2 size = box.Size();
    const float half = width / 2;
    // The stroke lies around the middle of its path, so going half the width inwards keeps it
    // within the box.
    const glm::vec2 from = Map({box.min.x + half, box.max.y - half}),
                    to = Map({box.max.x - half, box.min.y + half});
    // The path's own radius: a corner of 10 with a width of 4 gives 8.
    const float rounding = std::max(std::min({corner, size.x / 2, size.y / 2}) - half, 0.0f);
    list->AddRect(ToIm(from), ToIm(to), Faded(colour), rounding * scale, 0, width * scale);
}

void Painter::Triangle(const std::array<Corner, 3>& corners) {
    list->PrimReserve(3, 3);
    for (const Corner& corner : corners)
        list->PrimVtx(ToIm(Map(corner.at)), Shared().TexUvWhitePixel, Faded(corner.colour));
}

void Painter::Text(std::string_view text, Typeface face, float size, glm::vec2 topLeft, Colour upper,
                   Colour lower) {
    if ((upper.a <= 0 && lower.a <= 0) || alpha <= 0 || size * scale < 1) return;
    const int first = list->VtxBuffer.Size;
    Fonts::Draw(*list, text, face, size * scale, Map(topLeft), Faded(upper));
    if (upper == lower) return;
    // Of each letter's four corners the upper two come first.
    for (int letter = first; letter < list->VtxBuffer.Size; letter += 4)
        for (const int corner : {2, 3}) list->VtxBuffer[letter + corner].col = Faded(lower);
}

void Painter::Portrait(const std::string& model, const Area& box, Colour colour) {
    const Portraits::Portrait& picture = Portraits::Of(model);
    if (picture.size.x <= 0 || box.IsEmpty() || colour.a * alpha <= 0) return;
    const glm::vec2 room = box.Size() / picture.size;
    // The smaller ratio keeps the proportions: a box of 100 by 50 and a picture of 20 by 20 have
    // ratios 5 and 2.5, so half is 25 each way.
    const glm::vec2 half = picture.size * std::min(room.x, room.y) / 2.0f, middle = box.Centre();
    constexpr glm::vec2 besideGlyphs(1, 0);  // see materials/ui.mat
    list->PrimReserve(6, 4);
    list->PrimRectUV(ToIm(Map(middle + glm::vec2(-half.x, half.y))),
                     ToIm(Map(middle + glm::vec2(half.x, -half.y))), ToIm(picture.from + besideGlyphs),
                     ToIm(picture.to + besideGlyphs), Faded(colour));
}
