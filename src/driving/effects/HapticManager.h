#pragma once
#include "driving/Forward.h"
#include "platform/objects/Component.h"

namespace QX::Haptic {

enum class HapticType;

/// Lets the device answer when any part of the game asks for a pulse, if the player wants that.
class HapticManager : public Component {
public:
    void TriggerDefault() const;  // spare

private:
    void OnCreated() override;
    void OnEnabled() override;
    void Mend();
    void Apply(bool vibrate);
    void OnPulse(HapticType type);
    void ChangeLogState() { logs = !logs; }

    Inject<GenericParameter<bool>> vibration{this, "Vibration"};
    Inject<GenericParameter<bool>> vibrationWasMended{this, "VibrationWasMended"};
    bool hapticsEnabled = false;
    bool logs = false;
};

}  // namespace QX::Haptic
