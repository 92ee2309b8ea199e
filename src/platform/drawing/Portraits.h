#pragma once
#include <cstdint>
#include <glm/vec2.hpp>
#include <string>

struct AtlasRows;

/// Pictures of models for the user interface. Each is drawn once, by the processor, into an atlas of their
/// own: from a little above, and from the side on which the model is long.
namespace Portraits {
struct Portrait {
    glm::vec2 from{0}, to{0};  // upper left and lower right, as shares of the atlas
    glm::vec2 size{0};         // in pixels
};
/// Of a `ModelAsset`. Without a size, after an error, when there is none. Colours behind its key,
/// "cars/L001#C4161C", take the place of those of its first materials. "driver/gloves/Mittens~" leaves out
/// the other one of a pair.
const Portrait& Of(const std::string& model);
/// How many new ones may still be drawn. Those beyond have no size as yet, and come when they are asked for
/// again. Without a call, as many as one likes.
void Allow(int count);
/// Counts when somebody should ask for his portraits again.
unsigned Version();

constexpr int atlasWidth = 2048, atlasHeight = 2048;
/// Red, green, blue and opacity, by which the colours are multiplied already.
const uint32_t* AtlasRow(int row);
int RowsInUse();
AtlasRows& ChangedRows();
}  // namespace Portraits
