#pragma once
#include <string>

#include "driving/Forward.h"
#include "platform/physics/Collider.h"

/// Cherry blossoms in the air. Places on the road let them begin and end, by their tags.
class SakuraProps : public Component, public TriggerHandler {
public:
    std::string _fxOnTag = "JapanFxOn";
    std::string _fxOffTag = "JapanFxOff";
    FIELDS(_fxOnTag, _fxOffTag)

private:
    void OnStarted() override;
    void OnTriggerEnter(Collider& place) override;

    Inject<Interfaces::IGameSettingsProvider> gameSettings{this};
    Inject<GenericParameter<bool>> raceActive{this, "RaceActive"};
};
