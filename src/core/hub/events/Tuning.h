#pragma once
#include "platform/events/Event.h"
#include "platform/memory/PerGame.h"

struct TuningItem;

namespace Customization::Base {
class CustomizationItemBase;
}  // namespace Customization::Base

/// What a car wears: customization and tuning.
namespace Managers::EventManager {

PER_GAME_BEGIN

// An item, and whether tuning asks for it.
inline Event<Customization::Base::CustomizationItemBase*, bool> ApplyCustomization;
inline Event<Customization::Base::CustomizationItemBase*> CustomizationButtonClicked;
inline Event<Customization::Base::CustomizationItemBase*> CustomizationAppliedQuest;
inline Event<Customization::Base::CustomizationItemBase*> OnCustomizationApplied;
inline Event<> ResetPreviews;
inline Event<> TuningsLoaded;  // spare
inline Event<TuningItem*> ApplyTuning;
inline Event<> TuningSaved;                 // a step is the player's, and counts
inline Event<TuningItem*> OnTuningApplied;  // and a moment later the car shows it
inline Event<> HideTuningButtons;
inline Event<> TuningActionCompleted;
inline Event<> CompleteTuning;

inline bool ApplyingTuning = false;
inline bool IsTuningCameraResetted = true;
inline bool SkipTuningAnimation = false;

PER_GAME_END

}  // namespace Managers::EventManager
