#include "core/data/looks/PersonAsset.h"

#include <algorithm>

#include "platform/data/Registry.h"

REGISTER(PersonAsset)

/// In cars and on pictures nobody sees him below the waist.
void PersonAsset::Read(const Json& content, DataReader& reader) {
    ModelAsset::Read(content, reader);
    for (const Thing& thing : things) {
        if (!thing.model) continue;
        const int firstSlot = static_cast<int>(materials.size());
        for (Shape shape : thing.model->shapes) {
            if (shape.part == "Hips" || shape.part == "Leg") continue;
            shape.slot += firstSlot;
            shapes.push_back(shape);
        }
        for (size_t i = 0; i < thing.model->materials.size(); i++) {
            materials.push_back(thing.model->materials[i]);
            if (i < thing.colours.size()) materials.back().colour = thing.colours[i];
        }
    }
}
