/*
 * Fills the debug console with actions and read-outs once the component starts. A static table
 * pairs each action's name with a function that receives the component, and `OnStarted` registers
 * the entries that suit the build. Some actions go straight to the static event hubs, others
 * through the injected services and parameters. The read-outs are handed over as functions, so
 * their values are fetched when those are called. Apart from the console, `OnFrame` watches the
 * touches, but only after the auto drive action has been used.
 */
#include <DeveloperBuild.h>

#include "core/data/items/BaseInventoryItem.h"
#include "core/data/tables/rows/Races.h"
#include "core/hub/ChallengeEventManagers.h"
#include "core/hub/InventoryEventManager.h"
#include "core/hub/PipwhistleAPI.h"
#include "core/hub/QuestEventManager.h"
#include "core/hub/events/Currencies.h"
#include "core/hub/events/DeveloperTools.h"
#include "core/hub/events/Dungeon.h"
#include "core/hub/events/Fuel.h"
#include "core/hub/events/Offers.h"
#include "core/hub/events/OpenScreens.h"
#include "core/hub/events/Races.h"
#include "core/hub/events/Screens.h"
#include "core/hub/events/Sounds.h"
#include "core/hub/events/Tuning.h"
#include "core/interfaces/IChestManager.h"
#include "core/interfaces/ICollectionBookFunnel.h"
#include "core/interfaces/ICurrentLevelProvider.h"
#include "core/interfaces/IGameSettingsProvider.h"
#include "core/interfaces/IGearSettingsProvider.h"
#include "core/interfaces/IRaceFunnelDataProvider.h"
#include "core/interfaces/IRivalFunnelDataProvider.h"
#include "core/parameters/GenericParameter.h"
#include "core/save/SaveSystem.h"
#include "core/vocabulary/Chests.h"
#include "core/vocabulary/Items.h"
#include "core/vocabulary/Screens.h"
#include "platform/data/Registry.h"
#include "platform/injection/Inject.h"
#include "platform/input/Input.h"
#include "platform/log/Log.h"
#include "platform/objects/Component.h"
#include "platform/partners/ICrashReports.h"
#include "platform/random/Random.h"
#include "platform/storage/Preferences.h"
#include "platform/tasks/Waits.h"
#include "platform/text/NumberFormat.h"

namespace Hub = Managers::EventManager;
using InventoryHub = InventorySystem::InventoryEventManager;

/// What the debug console offers to do to the player's progress, and what it tells of the car and of
/// advertisements.
class DebugConsoleOptions final : public Component {
private:
    // `run` is a plain function pointer, so the lambdas in the table can't capture anything; they
    // reach the component through their argument.
    struct Action {
        const char* name;
        void (*run)(DebugConsoleOptions& options);
        bool isForDevelopers = false;  // players' consoles go without it
    };
    // Defined below the class. As the initializer of a static member, it may still use the private
    // members.
    static const Action actions[];

    void OnStarted() override;
    void OnFrame() override {
        constexpr size_t fingers = 3;  // that let the car go on by itself, once it has done so
        // Testing the parameter first keeps the start from being repeated on every frame while the
        // fingers stay down.
        if (_autoMode && Input::Touches().size() >= fingers && !autoDrive->Value()) StartAutoDrive();
    }

    static void ClearData();
    void ChangeAutoDriveState();
    // Shared by the console action and the touch with three fingers, so both raise the same two
    // parameters. Nothing in this class lowers `releaseInputRequest` again.
    void StartAutoDrive() {
        autoDrive->SetValue(true);
        releaseInputRequest->SetValue(true);
    }
    void WinNextRace();
    void WinNextRivalRace();
    // The `debugger` source keeps these chests apart from those earned in play.
    void AddChest(ChestType type) { chestManager->AddChest(type, ChestDropType::debugger, false); }
    Task<> CompleteAllTunings();
    Task<> FetchAuthToken();
    void UnlockContractGarage();
    void AddDriverItem();
    void ShowAdConfig() const;

    Inject<Interfaces::IGameSettingsProvider> gameSettings{this};
    Inject<Interfaces::IGearSettingsProvider> gearSettings{this};
    Inject<Race::RaceFunnel::Interface::IRaceFunnelDataProvider> raceFunnel{this};
    Inject<Race::RivalFunnel::Interface::IRivalFunnelDataProvider> rivalFunnel{this};
    // May be absent, so the actions that use it test the pointer first.
    InjectOptional<CollectionBook::ICollectionBookFunnel> collectionBook{this};
    Inject<ICrashReports> crashReports{this};
    Inject<Random> random{this};
    Inject<GenericParameter<bool>> autoDrive{this, "AutoDrive"};
    Inject<GenericParameter<bool>> releaseInputRequest{this, "ReleaseInputRequest"};
    Inject<Interfaces::ICurrentLevelProvider> currentLevel{this};
    Inject<GenericParameter<int>> lastSelectedActiveCarID{this, "LastSelectedActiveCarID"};
    Inject<GenericParameter<int>> reachedMaxLevelID{this, "ReachedMaxLevelID"};
    Inject<GenericParameter<double>> merchantCurrency{this, "MerchantCurrency"};
    Inject<ChestSystem::IChestManager> chestManager{this};
    // Set by the first use of the auto drive action and never cleared here. Until then touches
    // have no effect on auto drive.
    bool _autoMode = false;
    // What the toggle last asked for, not what the test area reports. It starts as false, so the
    // first press sends true.
    bool _showsFuelTest = false;
};
REGISTER(DebugConsoleOptions)

const DebugConsoleOptions::Action DebugConsoleOptions::actions[] = {
    {"Clear Data", [](auto&) { ClearData(); }},
    {"Add Soft Currency", [](auto&) { Hub::AddSoftCurrency(1e19); }},
    {"Reset Soft Currency", [](auto&) { Hub::RemoveSoftCurrency(Hub::GetSoftCurrency()); }},
    {"Add Hard Currency", [](auto&) { Hub::AddHardCurrency(100'000); }},
    {"Reset Hard Currency", [](auto&) { Hub::RemoveHardCurrency(Hub::GetHardCurrency()); }},
    {"Add Wrench", [](auto&) { Hub::AddWrench(1000); }},
    {"Add Upgrade Currency", [](auto&) { Hub::AddUpgradeCurrency(1'000'000); }},
    {"Add Merchant Currency", [](auto& options) { options.merchantCurrency->Add(1'000'000); }},
    {"Add Driver Token", [](auto&) { Hub::AddDriverToken(99'999'999); }},
    {"Reset Driver Token", [](auto&) { Hub::RemoveDriverToken(Hub::GetDriverToken()); }},
    {"Change Haptic Log State", [](auto&) { Hub::ChangeHapticLogState(); }},
    {"Crash Analytics Auth Token", [](auto& options) { options.FetchAuthToken().Forget(); }},
    {"Change Auto Drive State", [](auto& options) { options.ChangeAutoDriveState(); }, true},
    {"Next Race", [](auto& options) { options.WinNextRace(); }},
    {"Next Rival Race", [](auto& options) { options.WinNextRivalRace(); }},
    {"Chest Pop Up", [](auto&) { Hub::ChangeScreen(ScreenType::ChestOfferPopup); }},
    {"Complete Quests", [](auto&) { QuestSystem::QuestEventManager::CompleteQuests(); }},
    {"Next Dungeon Level", [](auto&) { Hub::NextDungeonLevel(); }},
    {"Toggle Energy System Test Area",
     [](auto& options) { Hub::ToggleEnergySystemTestArea(options._showsFuelTest = !options._showsFuelTest); },
     true},
    {"Complete All Tunings", [](auto& options) { options.CompleteAllTunings().Forget(); }},
    {"Unlock Contract Garage", [](auto& options) { options.UnlockContractGarage(); }},
    {"Add All Driver Items", [](auto&) { InventoryHub::AddAllItems(); }},
    {"Add Driver Item To Open Tab", [](auto& options) { options.AddDriverItem(); }},
    {"Unlock Driver Tabs",
     [](auto&) {
         using enum InventorySystem::ItemType;
         // The hat and outfit tabs aren't in this list, so the action leaves them as they are.
         for (const auto tab : {AccessoriesTab, GlovesTab, ShoesTab, CharmsTab}) InventoryHub::UnlockTab(tab);
     }},
    {"Unlock All Cards", [](auto&) { Hub::UnlockAllCards(); }},
    {"Trigger Offline Earning (Max Time)", [](auto&) { Hub::TriggerOfflineEarningMaxTime(); }, true},
    {"Complete All Daily Mission Quests", [](auto&) { DailyMission::EventManager::CompleteAllQuests(); }},
    {"Collection: Toggle Unlock All Cars",
     [](auto& options) {
         // Flips the book's own flag instead of keeping a copy here; without a book the press does
         // nothing.
         if (auto* book = options.collectionBook.Get())
             book->SetTestUnlockAllCars(!book->TestUnlockAllCars());
     }},
    {"Collection: Toggle All Races Completed",
     [](auto& options) {
         if (auto* book = options.collectionBook.Get())
             book->SetTestAllRacesCompleted(!book->TestAllRacesCompleted());
     }},
    {"Collection: Complete Selected Car Race", [](auto&) { Hub::CompleteSelectedCarOneRace(); }},
    {"Trigger Freeze Stamina",
     [](auto&) {
         InventoryHub::ForceTriggerStaticAttribute(InventorySystem::StaticAttributeType::FreezeStamina);
     }},
    {"Add Common Car Chest", [](auto& options) { options.AddChest(ChestType::COMMON); }},
    {"Add Rare Car Chest", [](auto& options) { options.AddChest(ChestType::RARE); }},
    {"Add Epic Car Chest", [](auto& options) { options.AddChest(ChestType::EPIC); }},
    {"Add Legendary Car Chest", [](auto& options) { options.AddChest(ChestType::LEGENDARY); }},
    {"Disable Tutorial", [](auto& options) { options.gameSettings->DisableTutorial(); }},  // or enable it
};

// Registers every action that the build allows, then the text about the gears and those about
// advertisements.
void DebugConsoleOptions::OnStarted() {
    for (const auto& [name, run, isForDevelopers] : actions)
        if (DEVELOPER_BUILD || !isForDevelopers)
            Hub::AddOrUpdateMethodToDebugConsole(
                name,
                [options = Ref(this), run = run] {
                    // The console keeps this function, possibly for longer than the component
                    // lives. The reference is therefore tested at each press, and an empty one
                    // makes the press do nothing.
                    if (options) run(*options);
                },
                "Default");
    // Passing a function instead of a finished text means that the gear set is read when the
    // function is called, not as it was at the start.
    PipwhistleAPI::AddDebugInfo(
        "Car", [settings = gearSettings.Get()] { return settings->GetGearBox().DebugGearSet(); }, "");
    ShowAdConfig();
}

// Wipes the stored preferences but resets no values that are already loaded, which is why the
// message asks for a new start.
void DebugConsoleOptions::ClearData() {
    Preferences::Wipe();
    Log::Info("All progress is deleted. Start the game again.");
}

Task<> DebugConsoleOptions::FetchAuthToken() {
    const std::string token = co_await crashReports->GetAuthToken();
    // Only the arrival is logged, never the token itself. An empty token leaves no message.
    if (!token.empty()) Log::Info("Crash analytics: an auth token was received");
}

// Switches auto drive over and, whichever way it goes, arms the touch with three fingers. If auto
// drive is on, this turns it off, and three fingers can then bring it back.
void DebugConsoleOptions::ChangeAutoDriveState() {
    _autoMode = true;
    if (autoDrive->Value())
        autoDrive->SetValue(false);
    else
        StartAutoDrive();
}

void DebugConsoleOptions::WinNextRace() {
    // A null pointer means that no race is available, and then nothing is marked. Otherwise the
    // race is completed on behalf of the current level.
    if (const RaceFunnelData* race = raceFunnel->GetAvailableFunnelData())
        race->MarkAsCompleted(currentLevel->GetCurrentLevelID());
}

void DebugConsoleOptions::WinNextRivalRace() {
    // The win is announced only if `MarkAsWon` returns true, so a refused one causes no event.
    if (rivalFunnel->MarkAsWon(rivalFunnel->GetAvailableFunnelData())) Hub::RivalRaceCompleted();
}

// The console action doesn't wait for this task: the press returns at the first wait and the
// tuning is completed some frames later.
Task<> DebugConsoleOptions::CompleteAllTunings() {
    Hub::OnPanelChanged(PanelType::Tuning);
    // Leaves the tuning panel a few frames to react to the change before the completion is sent.
    // Without the pause both would happen in the same frame.
    co_await Frames(3);
    Hub::CompleteTuning();
}

/// It opens after the last car.
void DebugConsoleOptions::UnlockContractGarage() {
    constexpr int lastLevel = 24;
    // The reached level and the selected car are set to the same number, so the selection doesn't
    // lag behind the progress.
    reachedMaxLevelID->SetValue(lastLevel);
    lastSelectedActiveCarID->SetValue(lastLevel);
    // Saving comes last, when both new values are in place.
    Managers::SaveSystem::SaveCommonParameterAssets();
}

/// Whichever. On the road, where none is open, it is a hat.
void DebugConsoleOptions::AddDriverItem() {
    const InventorySystem::ItemType tab = InventoryHub::GetCurrentTab();
    const auto items = InventoryHub::GetBaseItems(tab);
    // A tab without items has nothing to pick from, so the random choice is made only from a
    // filled list. `AddItem` takes the tab and the item's number separately.
    if (!items.empty()) InventoryHub::AddItem(tab, random->Pick(items)->SpecificItemType.value);
}

void DebugConsoleOptions::ShowAdConfig() const {
    using Settings = Interfaces::IGameSettingsProvider;
    // Puts every read-out of this method under the same heading.
    const auto show = [](const char* name, const std::function<std::string()>& value) {
        PipwhistleAPI::AddDebugInfo(name, value, "Ad Config");
    };
    // Pointers to the getters let one lambda serve all seven rows, and let it recognise a row by
    // its getter. A new row needs a const getter without arguments that returns a float.
    constexpr std::pair<const char*, float (Settings::*)() const> times[] = {
        {"Ad Interval (Active)", &Settings::GetAdInterval},
        {"Ad Interval Android", &Settings::GetAdIntervalAndroid},
        {"Ad Interval iOS", &Settings::GetAdIntervalIOS},
        {"Race Ad Interval", &Settings::GetRaceAdInterval},
        {"Chest Offer Popup Time (Active)", &Settings::GetChestOfferPopupTime},
        {"Chest Offer Popup Time Android", &Settings::GetChestOfferPopupTimeAndroid},
        {"Chest Offer Popup Time iOS", &Settings::GetChestOfferPopupTimeIOS},
    };
    for (const auto& [name, time] : times)
        show(name, [settings = gameSettings.Get(), time = time] {
            // Only the row of the race interval can be blocked. For the others the comparison
            // fails first and the settings aren't asked about blocking.
            const bool isBlocked =
                time == &Settings::GetRaceAdInterval && settings->IsRaceInterstitialBlocked();
            // While race ads are blocked, "Race Ad Interval" shows "Blocked" and "Ad Interval
            // (Active)" still shows its number. The check runs on each call, so the text follows
            // the settings.
            return isBlocked ? "Blocked" : ToText((settings->*time)());
        });
    // Stands outside the table because the time comes from a static function and not from a getter
    // of the settings.
    show("Seconds After Last Ad", [] { return ToText(PipwhistleAPI::SecondsAfterLastAd()); });
}
