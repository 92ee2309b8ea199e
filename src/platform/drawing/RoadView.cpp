#include "platform/drawing/RoadView.h"

#include <algorithm>

#include "platform/data/Registry.h"

REGISTER(RoadView)

void RoadView::OnCreated() {
    constexpr float longest = 100;  // metres of a piece, so that only what is seen is drawn
    std::vector<RoadFrame> frames;
    for (const SplineFrame& frame : path->spline.Frames(spacing)) {
        frames.push_back({frame.position, frame.forward, frame.up});
    }
    const bool closed = path->spline.closed;
    if (closed) frames.pop_back();  // the mesh joins its ends itself

    auto* look = GetComponent<ModelView>();
    const auto piece = static_cast<size_t>(std::max(longest / spacing, 1.0f));
    for (size_t from = 0; from < frames.size(); from += piece) {
        auto mesh = std::make_shared<Mesh>();
        mesh->AddRoad(frames, bands, closed, from, from + piece);
        ModelView* view = look;
        if (from > 0) {
            view = &SceneObject::New("Piece", &Object()).AddComponent<ModelView>();
            view->materials = look->materials;
            view->isScenery = look->isScenery;
        }
        view->SetMesh(std::move(mesh));
    }
}
