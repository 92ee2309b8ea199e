#pragma once
#include "platform/data/Enum.h"

/// The live events: three of the week, then the four of the weekend.
ENUM(EventTypes, None, Challenge, Milestone, BlackMarket, TokyoStreets, GermanAutobahn, DubaiDeserts,
     AmericanCountryside)

ENUM(EventCategory, None, Weekend, InWeek)

/// What the event button shows.
ENUM(EventStateType, Disable, Ready, InProgress, Complete)

ENUM(EventDifficulty, Normal = 1, Hard, Extreme, Impossible)

/// Of the challenges of an event and of daily missions.
ENUM(ChallengeDifficultyType, Easy, Normal, Hard, Expert)
