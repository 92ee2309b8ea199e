#pragma once
#include <vector>

#include "platform/drawing/Camera.h"
#include "platform/objects/Component.h"

/// Sees the scene from where its object stands. Of those that run, the one with the highest priority shows,
/// and of equals the newest. What a camera of the kind `isOver` sees is drawn over that, whatever stands in
/// front of it; they come in the order of their priority, seven at most.
class CameraView : public Component {
public:
    /// From top to bottom, in degrees. Where the screen is narrower than 9:16 it shows more above and below,
    /// and not less at the sides.
    float fieldOfView = 60;
    float nearest = 0.2f;
    float farthest = 1000;
    /// Metres. What is farther away has simpler shapes, on a weak device sooner.
    float detailDistance = 1000;
    float rush = 0;        ///< How much the picture's edges streak, up to 1.
    Ref<SceneObject> car;  ///< Goes as fast as the camera, and doesn't streak.
    int priority = 0;
    bool isOver = false;
    float orthographic = 0;   ///< Metres from top to bottom, without perspective; 0: with it.
    std::vector<int> layers;  ///< Of the objects that it sees; none named: all.
    FIELDS(fieldOfView, nearest, farthest, detailDistance, priority, isOver, orthographic, layers)

    /// None while no camera runs.
    static CameraView* Current();
    Camera AsCamera() const;

private:
    void OnEnabled() override;
    void OnDisabled() override;
};
