/*
 * Turns the parameter ids that analytics events list into the texts which the game's parameters
 * have at that moment. Lookups go through the private Find, which gets a name for the id and asks
 * the root container for the parameter of that name. Nothing is cached, so a call sees the values
 * of its own time. The installer binds the asset and then has it check its lists once.
 */
#include "core/data/analytics/AnalyticsContainer.h"

#include "core/parameters/ParameterAsset.h"
#include "platform/assets/BindAsset.h"
#include "platform/data/Registry.h"
#include "platform/injection/Installer.h"
#include "platform/log/Log.h"

using QuillmereSDK::ParameterSystem::ParameterAsset;

REGISTER(AnalyticsContainer)

INSTALLER(AnalyticsInstaller) {
    BindAsset<AnalyticsContainer>(container, "AnalyticsContainer");
    // Comes after the binding, without which there would be nothing to find. Parameters that
    // aren't in the root container by now are logged as lacking.
    if (const auto* events = container.Find<AnalyticsContainer>()) events->Check();
}

// A name listed in the asset wins over the enum's own. Here `container` is that map of names, and
// Container::Root() is where the objects are.
ParameterAsset* AnalyticsContainer::Find(AnalyticsParameterEnum id) const {
    const std::string* name = container.Find(id);
    return Container::Root().Find<ParameterAsset>(name ? std::string_view(*name) : NameOf(id));
}

AnalyticsContainer::Texts AnalyticsContainer::GetParametersForEvent(AnalyticsEventTypeEnum event) const {
    Texts values;
    for (const AnalyticsParameterEnum id : eventParametersMap.Get(event)) {
        // An id without a parameter is left out, so the result can be shorter than the event's
        // list.
        if (const ParameterAsset* parameter = Find(id)) values[NameOf(id)] = parameter->GetAsString();
    }
    return values;
}

std::string AnalyticsContainer::Get(AnalyticsParameterEnum id) const {
    const ParameterAsset* parameter = Find(id);
    return parameter ? parameter->GetAsString() : "";
}

void AnalyticsContainer::Set(AnalyticsParameterEnum id, std::string_view value) const {
    if (ParameterAsset* parameter = Find(id)) parameter->SetFromString(value);
}

AnalyticsContainer::Texts AnalyticsContainer::GetSnapshot() const {
    Texts values;
    // Goes through the enum and not through the events' lists, so parameters that no event tells
    // are here too.
    for (const auto& member : EnumNamesOf(AnalyticsParameterEnum{}).members) {
        if (const ParameterAsset* parameter = Find(static_cast<AnalyticsParameterEnum>(member.value)))
            values[member.name] = parameter->GetAsString();
    }
    return values;
}

void AnalyticsContainer::Check() const {
    for (const auto& [event, ids] : eventParametersMap) {
        for (const AnalyticsParameterEnum id : ids) {
            // A parameter that two events list is logged twice, once with each event's name.
            if (!Find(id))
                Log::Error("AnalyticsContainer.json: {} tells {}, for which there is no parameter",
                           NameOf(event), NameOf(id));
        }
    }
}
