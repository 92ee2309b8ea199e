#pragma once
#include <vector>

#include "platform/drawing/ModelView.h"
#include "platform/motion/SplinePath.h"

/// Lays a road along a path, for the model view on its object to show.
class RoadView : public Component {
public:
    Ref<SplinePath> path;
    std::vector<RoadBand> bands;  ///< Its cross-section.
    float spacing = 3;            ///< Metres between two places at which it bends.
    FIELDS(path, bands, spacing)

private:
    void OnCreated() override;
};
