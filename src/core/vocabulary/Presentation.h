#pragma once
#include "platform/data/Enum.h"

inline namespace Enums {

/// What the road leads through.
ENUM(EnvironmentType, Default, Tokyo, Dubai, America, Germany, Idle_1, Idle_2, Idle_3)

/// What an environment adds to the road. Devices of medium quality and above show it.
ENUM(EnvironmentPropType, None, FrontLight, RainFast, Sand, Sakura, RainSlow)

/// The sounds of the user interface.
ENUM(SoundType, Button, BackButton, Achieved, CardFlip, Countdown, Locked, PowerUp, Counter, Spray, Success,
     SwitchSound, TabClick, Tick, Tuning, Tutorial, Upgrade, None, InventoryTabClick, InventoryClosePanel,
     InventoryItemClick, InventoryEquipItem, ChestDrop, ChestShake, ChestOpen, CardSuspense, CardRare,
     CardEpic, CardLegendary, Grinder, ImpactWrench, Clank, Fanfare, Glass, Exhaust, Neon, Step, Gate)

}  // namespace Enums

/// Sprites that are asked for by kind.
ENUM(UISpriteType, None, DisableButton, ChallengeEventDisableButton, Reflex, Awareness, Wildcard)

/// The easing functions that content can choose.
ENUM(EaseType, EaseOutCubic, EaseInCubic, EaseInOutCubic, EaseInQuad, EaseOutQuad, EaseInOutQuad,
     EaseOutQuart, EaseInQuart)

namespace Utilities {

/// How much the device can draw.
ENUM(QualityLevel, Low, LowMid, Medium, MidHigh, High)

}  // namespace Utilities
