#include "platform/drawing/RoadView.h"

#include "platform/data/Registry.h"

REGISTER(RoadView)

void RoadView::OnCreated() {
    std::vector<RoadFrame> frames;
    for (const SplineFrame& frame : path->spline.Frames(spacing)) {
        frames.push_back({frame.position, frame.forward, frame.up});
    }
    const bool closed = path->spline.closed;
    if (closed) frames.pop_back();  // the mesh joins its ends itself
    auto mesh = std::make_shared<Mesh>();
    mesh->AddRoad(frames, bands, closed);
    GetComponent<ModelView>()->SetMesh(std::move(mesh));
}
