#pragma once
#include "core/parameters/GenericParameter.h"
#include "core/util/Singleton.h"
#include "platform/data/Enum.h"
#include "platform/tasks/Task.h"

namespace RaceMechanics::Scripts {

namespace Extensions {
enum class HapticType;
ENUM(Platform, IOS, AND, BOTH)
}  // namespace Extensions

namespace Managers {

/// Lets the phone vibrate for the race scene.
class HapticManager : public Extensions::Singleton<HapticManager> {
public:
    Extensions::Platform hapticPlatform = Extensions::Platform::BOTH;
    bool isEnabled = true;
    FIELDS(hapticPlatform, isEnabled)

    virtual void TriggerDefault() const;
    virtual void TriggerVibrate() const;
    virtual void TriggerSelection() const;
    virtual void TriggerSuccess() const;
    virtual void TriggerWarning() const;
    virtual void TriggerFailure() const;
    virtual void TriggerLightImpact() const;
    virtual void TriggerMediumImpact() const;
    virtual void TriggerHeavyImpact() const;
    /// Again and again, every `time` seconds, until `StopHaptic`.
    virtual void PlayContinuousHaptic(Extensions::HapticType type, float time);  // spare
    virtual void StopHaptic();                                                   // spare

    /// Only impacts.
    void TriggerHaptic(Extensions::HapticType type) const;

    /// What this device remembers.
    static int HapticEnabled();                 // spare
    static void SetHapticEnabled(int enabled);  // spare

private:
    void OnCreated() override;
    void OnEnabled() override;
    void OnHapticPulse(Extensions::HapticType type) const;
    void Trigger(Extensions::HapticType type) const;
    Task<> Repeat(Extensions::HapticType type, float time, CancelToken token);

    InjectOptional<GenericParameter<bool>> vibration{this, "Vibration"};
    CancelSource _pattern;
    bool stopHaptic = true;  // no pattern runs
};

}  // namespace Managers
}  // namespace RaceMechanics::Scripts
