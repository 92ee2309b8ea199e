#pragma once
#include <vector>

#include "platform/drawing/SoftView.h"

/// Leaves a band behind wherever its object goes, flat on the object's right and forward axes: tyre marks.
class TrailView : public SoftView {
public:
    float width = 0.2f;  ///< Metres.
    float life = 3;      ///< Seconds until it has faded.
    Colour colour;
    bool emitting = false;
    FIELDS(width, life, colour, emitting)

    void Clear() { points.clear(); }

private:
    struct Point {
        glm::vec3 left, right;
        double born;
        Colour colour;
        bool begins;  // no band leads to it
    };

    void OnDisabled() override;
    void Draw(SoftQuads& quads) override;

    std::vector<Point> points;
    bool wasEmitting = false;
};
