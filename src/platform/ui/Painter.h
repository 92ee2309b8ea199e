#pragma once
#include <array>
#include <glm/mat3x3.hpp>
#include <memory>
#include <span>
#include <string>
#include <string_view>

#include "platform/drawing/Colour.h"
#include "platform/drawing/Fonts.h"
#include "platform/math/Area.h"

struct ImDrawList;
struct ImDrawListSharedData;

/// What graphics draw themselves with: shapes and text in a rectangle's own units, turned, scaled and faded
/// as it shows on the screen.
class Painter {
public:
    Painter();
    ~Painter();

    /// All on one side of a line.
    struct HalfPlane {
        glm::vec2 point;
        glm::vec2 inward;
    };
    /// What lies within both half-planes.
    using Wedge = std::array<HalfPlane, 2>;

    void StartList(ImDrawList& to);
    /// Everything until `Finish` is drawn so: local points to pixels, faded, and cut off outside of `clip`.
    void Start(const glm::mat3& toScreen, const Area& area, const Area& clip, float alpha);
    /// From here to `Finish` only what lies within one of the wedges is drawn.
    void Cut(std::span<const Wedge> wedges);
    void Finish();
    /// How much of what is drawn now shows.
    float Alpha() const { return alpha; }

    void Box(const Area& box, float corner, Colour upper, Colour lower);
    void Outline(const Area& box, float corner, float width, Colour colour);
    struct Corner {
        glm::vec2 at;
        Colour colour;
    };
    /// Its colours run into each other.
    void Triangle(const std::array<Corner, 3>& corners);
    void Text(std::string_view text, Typeface face, float size, glm::vec2 topLeft, Colour colour) {
        Text(text, face, size, topLeft, colour, colour);
    }
    /// From the upper to the lower edge of each letter.
    void Text(std::string_view text, Typeface face, float size, glm::vec2 topLeft, Colour upper,
              Colour lower);

    /// A model's portrait, as large as it fits.
    void Portrait(const std::string& model, const Area& box, Colour colour);

    static ImDrawListSharedData& Shared();

private:
    void DrawAside();
    /// Cuts and turns what was drawn there, and draws it.
    void TakeOverAside();
    glm::vec2 Map(glm::vec2 local) const;
    unsigned Faded(Colour colour) const;

    ImDrawList* target = nullptr;       // the canvas's list
    std::unique_ptr<ImDrawList> aside;  // what has to be turned or cut before it goes there
    ImDrawList* list = nullptr;         // one of the two
    glm::mat3 toScreen{1};
    glm::vec2 origin{0};  // where the local (0, 0) is recorded
    float scale = 1;
    float alpha = 1;
    float screenHeight = 0;
    std::span<const Wedge> wedges;
};
