#pragma once
#include <glm/vec2.hpp>
#include <vector>

#include "platform/ui/Graphic.h"

/// Sparks that burst out of a point, and fall. They are seen on its rectangle and a little around it. Lengths
/// are units of the canvas.
class Sparks final : public Graphic {
public:
    Sparks() : Graphic(0) { raycastTarget = false; }

    glm::vec2 speed{500, 1500};  // a second, at least and at most
    glm::vec2 life{0.4f, 1};     // seconds
    glm::vec2 size{10, 24};
    float gravity = 1600;  // speed that they gain downward each second
    FIELDS_AFTER(Graphic, speed, life, size, gravity)

    /// In the graphic's own colour, whatever it has later.
    void Burst(int count, glm::vec2 from = {0, 0});

private:
    struct Spark {
        glm::vec2 position, velocity;
        float size, age, life;
        Colour colour;
    };

    void OnFrame() override;
    void OnDisabled() override;
    void Paint(Painter& painter) const override;

    std::vector<Spark> sparks;
};
