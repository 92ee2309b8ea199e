#pragma once
#include "platform/objects/Component.h"
#include "platform/tasks/Task.h"

class IAdMediation;
class IEventSender;

/// Keeps the maker's analytics informed of the device and the player: who, where, which variants.
class OmbraMetadata : public Component {
public:
    /// Tells all of it, and again after every change.
    void Begin();
    void SetAbGroups(const std::string& primary, const std::string& secondary);

private:
    void Send();
    Task<> TakeMediationCountry();
    Task<> LookUpCountry();

    Inject<IEventSender> sender{this};
    Inject<IAdMediation> mediation{this};

    std::string abGroup = "unassigned", abGroup_02 = "unassigned";
    bool isCountryApiRoutineActive = false;
};
