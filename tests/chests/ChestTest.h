/*
 * Sets up the chest tests: it chooses a variant of the experiment, plays the game to the road and
 * gives short ways to the queue, the chest tables and the settings that tests change.
 */
#pragma once
#include "GameTest.h"
#include "chests/ChestTables.h"
#include "core/data/settings/GameSetttingsSO.h"
#include "core/hub/events/OpenScreens.h"
#include "core/interfaces/IChestManager.h"
#include "core/interfaces/IFeatureDataProvider.h"
#include "core/interfaces/IGameSettingsProvider.h"
#include "core/vocabulary/Screens.h"
#include "core/vocabulary/Tutorials.h"
#include "publishing/RemoteValues.h"

namespace Hub = Managers::EventManager;
using ChestSystem::ChestBase;
using ChestSystem::IChestManager;

/// Plays in a variant of the chest experiment.
struct ChestTest : GameTest {
    explicit ChestTest(const char* variant = "CHESTTIER_DEF") {
        // Set before the game plays to the road, so that the variant is in place from there on.
        Get<PipwhistleRemoteConfigs>().baseConfigs = {{"chestTierAb", variant}};
        PlayToTheRoad();
        Play(0.1);
    }
    static IChestManager& Queue() { return Get<IChestManager>(); }
    static const ChestBase& Chest(ChestType type) {
        // The chest is dereferenced unchecked, so the collection must hold the type.
        return *Get<ChestSystem::ChestCollectionSO>().GetChest(ChestContentType::Customization, type);
    }
    static void OpenGarage() { Get<Interfaces::IFeatureDataProvider>().FeatureUnlocked(FeatureType::Garage); }
    static void LetChestsStack(bool stack = true) {
        // The cast of a reference throws std::bad_cast for a provider of another class, so a test
        // cannot go on with the setting unchanged.
        dynamic_cast<Scriptables::GameSetttingsSO&>(Get<Interfaces::IGameSettingsProvider>())
            .customizationChestStack = stack;
    }
    static bool IsOffered() { return Hub::RecentPopupScreen == ScreenType::ChestOfferPopup; }
};
