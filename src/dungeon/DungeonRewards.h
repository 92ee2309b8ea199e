#pragma once
#include "core/interfaces/IDungeonDataProvider.h"
#include "core/vocabulary/Rewards.h"

/// Gives the player what the current level pays, and shows it.
void OpenDungeonRewards(const Interfaces::IDungeonDataProvider& dungeonData,
                        UI::Dungeon::GivenRewardType type);

/// The driver has the things of a run before he claims them. From then on the level is done, whatever ends
/// the game.
void NoteRewardsGiven();
/// The next level opens, and a key is spent. Does nothing without such rewards.
void CompleteRewardedLevel(Interfaces::IDungeonDataProvider& dungeonData);

/// Back to the road, whose screens differ from the dungeon's.
void LeaveDungeon();
