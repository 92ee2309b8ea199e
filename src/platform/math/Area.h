/*
 * An upright rectangle kept as two corners, where nothing forces `min` below `max`.
 */
#pragma once
#include <glm/common.hpp>
#include <glm/vec2.hpp>
#include <span>

/// A rectangle; y is up.
struct Area {
    glm::vec2 min{0};
    glm::vec2 max{0};

    glm::vec2 Size() const { return max - min; }
    glm::vec2 Centre() const { return (min + max) / 2.0f; }
    bool IsEmpty() const { return max.x <= min.x || max.y <= min.y; }
    /// The left and lower edges belong to it.
    bool Contains(glm::vec2 point) const {
        return point.x >= min.x && point.y >= min.y && point.x < max.x && point.y < max.y;
    }
    // Needs at least one point, as the first one seeds both corners. A single point gives an empty
    // area.
    static Area Around(std::span<const glm::vec2> points) {
        Area area{points[0], points[0]};
        for (const glm::vec2 point : points) {
            area.min = glm::min(area.min, point);
            area.max = glm::max(area.max, point);
        }
        return area;
    }
    // Areas that lie apart give a `min` beyond `max`, which counts as empty: 0 to 1 within 2 to 3
    // becomes 2 to 1.
    Area Within(const Area& other) const { return {glm::max(min, other.min), glm::min(max, other.max)}; }
    bool operator==(const Area&) const = default;
};
