/*
 * Builds one model of a person by joining the shapes and recoloured materials of the things he
 * wears onto his own.
 */
#include "core/data/looks/PersonAsset.h"

#include <algorithm>

#include "platform/data/Registry.h"

REGISTER(PersonAsset)

std::vector<Material> PersonAsset::Thing::Materials() const {
    std::vector<Material> materials = model->materials;
    // Surplus colours are ignored, and materials beyond the colours keep their own: two colours on
    // three materials leave the third as it was. The model's own list stays untouched, as this
    // works on a copy.
    for (size_t i = 0; i < std::min(colours.size(), materials.size()); i++) materials[i].colour = colours[i];
    return materials;
}

/// In cars and on pictures nobody sees him below the waist, nor his hands.
void PersonAsset::Read(const Json& content, DataReader& reader) {
    ModelAsset::Read(content, reader);
    for (const Thing& thing : things) {
        if (!thing.model) continue;
        // Slots count within a thing's own materials, so they move up by those already collected.
        // After three materials, slot 1 of the next thing becomes 4.
        const int firstSlot = static_cast<int>(materials.size());
        for (Shape shape : thing.model->shapes) {
            // Materials of shapes left out are still added below, which keeps the slots of the
            // others right.
            if (shape.part == "Hips" || shape.part == "Leg" || shape.part == "Forearm") continue;
            shape.slot += firstSlot;
            shapes.push_back(shape);
        }
        std::ranges::copy(thing.Materials(), std::back_inserter(materials));
    }
}
