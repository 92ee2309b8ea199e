#pragma once
#include <string>

#include "driving/Forward.h"
#include "platform/objects/Component.h"

/// Cherry blossoms in the air. Places on the road let them begin and end, by their tags.
class SakuraProps : public Component {
public:
    std::string _fxOnTag = "JapanFxOn";
    std::string _fxOffTag = "JapanFxOff";
    FIELDS(_fxOnTag, _fxOffTag)

    /// The car has come to one of those places.
    void OnTriggerEnter(const SceneObject& place);

private:
    void OnCreated() override;

    Inject<Interfaces::IGameSettingsProvider> gameSettings{this};
    Inject<GenericParameter<bool>> raceActive{this, "RaceActive"};
};
