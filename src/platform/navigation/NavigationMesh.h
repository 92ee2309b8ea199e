#pragma once
#include <memory>

#include "platform/objects/Component.h"

class dtNavMeshQuery;

/// The ground on which `NavigationAgent`s walk: what the models on and below its object show, but for what is
/// too steep, too narrow or too low. It is made when it starts.
class NavigationMesh : public Component {
public:
    float agentRadius = 0.4f;  ///< How far from walls they keep, in metres.
    float agentHeight = 1.8f;
    float highestStep = 0.3f;
    float steepestSlope = 40;  ///< In degrees.
    FIELDS(agentRadius, agentHeight, highestStep, steepestSlope)

    /// Makes it anew, when what stands on it has changed.
    void Bake();

private:
    friend class NavigationAgent;
    void OnEnabled() override;
    void OnStarted() override { Bake(); }
    void OnDisabled() override;

    inline static std::vector<NavigationMesh*> running;
    std::shared_ptr<dtNavMeshQuery> query;  // none while there is no ground
};
