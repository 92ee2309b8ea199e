#pragma once
#include <memory>
#include <optional>
#include <vector>

#include "platform/objects/Component.h"

class dtNavMeshQuery;

/// The ground on which `NavigationAgent`s walk: what the models on and below its object show, but for what is
/// too steep, too narrow or too low.
class NavigationMesh : public Component {
public:
    float agentRadius = 0.4f;  ///< How far from walls they keep, in metres.
    float agentHeight = 1.8f;
    float highestStep = 0.3f;
    float steepestSlope = 40;  ///< In degrees.
    FIELDS(agentRadius, agentHeight, highestStep, steepestSlope)

    /// Makes it anew, when what stands on it has changed. That takes some frames, so that none is long; until
    /// then everybody walks on the old one. Who walks there before there is any gets it at once.
    void Bake();
    bool IsBaked() const { return !next; }

    NavigationMesh();
    ~NavigationMesh() override;

private:
    friend class NavigationAgent;
    class Ground;
    void OnEnabled() override;
    void OnFrame() override;
    void OnDisabled() override;
    /// None when there is nothing to walk on.
    const std::shared_ptr<dtNavMeshQuery>& Query();
    void Continue();

    inline static std::vector<NavigationMesh*> running;
    std::optional<std::shared_ptr<dtNavMeshQuery>> query;  // not before it is made
    std::unique_ptr<Ground> next;                          // while it is being made
};
