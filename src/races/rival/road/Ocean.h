/*
 * A singleton that covers the length of the track with copies of its tile and can raise or lower
 * them together.
 */
#pragma once
#include "core/util/Singleton.h"
#include "platform/assets/Template.h"
#include "platform/tasks/Task.h"

namespace RaceMechanics::Scripts::Roads {

/// The sea along the road.
class Ocean : public Extensions::Singleton<Ocean> {
public:
    AssetRef<Template> tile;
    FIELDS(tile)

    void SetHeight(float height) const;

private:
    void OnStarted() override;
    Task<> Fill();
};

}  // namespace RaceMechanics::Scripts::Roads
