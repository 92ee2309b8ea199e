#pragma once
#include "core/hub/PipwhistleRecords.h"
#include "platform/objects/Component.h"
#include "platform/tasks/Task.h"

class IAdMediation;
struct AdInfo;

/// What the maker's services think of a new player, by the worth of the first ad. It is asked once for good.
class UserTags : public Component {
    void OnCreated() override;
    void AdLoaded(const AdInfo& ad);
    Task<> Fetch(double cpm);
    PipwhistleAPI::Parameters GetUserTags();

    Inject<IAdMediation> mediation{this};
    bool isNewPlayer = false;
    bool areShown = false;  // in the debug console
};
