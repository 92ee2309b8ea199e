#pragma once
#include "platform/events/Event.h"
#include "platform/memory/PerGame.h"
#include "platform/objects/Component.h"

namespace QuillmereGDK::Optimizers {

/// Two levels of quality, by the device's memory alone: for a scene that is played without the game's own
/// quality controller.
class AndroidOptimizer : public Component {
public:
    PER_GAME inline static Event<bool> OnQualityChanged;
    PER_GAME inline static Provider<bool()> IsHighQuality;

    void ApplyAutoQuality();
    void SetHighEndQuality() { QualityUpdated(true); }  // spare
    void SetLowQuality() { QualityUpdated(false); }     // spare

private:
    void OnCreated() override { ApplyAutoQuality(); }
    void OnEnabled() override;
    void QualityUpdated(bool isHigh);
    bool GetHighQuality() { return _highQuality; }

    bool _highQuality = true;
};

}  // namespace QuillmereGDK::Optimizers
