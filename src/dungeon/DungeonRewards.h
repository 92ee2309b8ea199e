#pragma once
#include "core/interfaces/IDungeonDataProvider.h"
#include "core/vocabulary/Rewards.h"

/// Gives the player what the current level pays, and shows it.
void OpenDungeonRewards(const Interfaces::IDungeonDataProvider& dungeonData,
                        UI::Dungeon::GivenRewardType type);

/// Back to the road, whose screens differ from the dungeon's.
void LeaveDungeon();
