#include "platform/drawing/RoadView.h"

#include <algorithm>

#include "platform/data/Registry.h"
#include "platform/drawing/SceneryMesh.h"

REGISTER(RoadView)

void RoadView::OnCreated() {
    constexpr float longest = 100;  // metres of a piece, so that only what is seen is drawn
    std::vector<RoadFrame> frames;
    for (const SplineFrame& frame : path->spline.Frames(spacing)) {
        frames.push_back({frame.position, frame.forward, frame.up});
    }
    const bool closed = path->spline.closed;
    if (closed) frames.pop_back();  // the mesh joins its ends itself

    auto& look = Need<ModelView>();
    const auto length = static_cast<size_t>(std::max(longest / std::max(spacing, 0.1f), 1.0f));
    for (size_t from = 0; from < frames.size(); from += length) {
        SceneryMesh piece(look.materials);
        piece.AddRoad(frames, bands, closed, from, from + length);
        piece.ShowBy(from > 0 ? SceneObject::New("Piece", &Object()).AddComponent<ModelView>() : look);
    }
}
