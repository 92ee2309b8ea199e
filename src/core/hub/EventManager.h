#pragma once
#include "core/hub/Forward.h"
#include "platform/data/OrderedMap.h"
#include "platform/events/Event.h"
#include "platform/memory/PerGame.h"
#include "platform/objects/Ref.h"

namespace Managers {

PER_GAME_BEGIN

/// Where the parts of the game meet without knowing each other: events that anyone may raise, questions that
/// one part answers while it is enabled (`Provider`), and values that anyone may read.
///
/// A question that nobody answers gives an empty value; factors give 1. What an event passes by pointer or
/// reference belongs to its sender: to use it later, keep a `Ref` of an object and a copy of a record.
class EventManager {
public:
    // Game flow. Screens and races ask for another world; the world builders make it and tell when it stands.

    inline static Event<> LevelIncreased;
    inline static Event<> PreviousCarDestroying;
    inline static Event<> ResetGame;
    inline static Event<> PreStartGame;
    inline static Event<> StartGame;
    inline static Event<> RestartIdleWithSameCar;
    inline static Event<> PauseGame;
    inline static Event<> ResumeGame;
    inline static Event<> CarSoundOff;
    inline static Event<> RestartGame;
    inline static Event<> StartIdleWithNewCar;
    inline static Event<> RemoveCars;
    inline static Event<> FetchAndBuild;
    inline static Event<> BuildRace;
    inline static Event<> FetchAndBuildFromArcade;
    inline static Event<> BuildForIdle;
    inline static Event<> NewLevelStarted;
    inline static Event<> CloseFinishLine;
    inline static Event<> ForceIdleSpeed;
    inline static Event<> EnvironmentInitialized;
    inline static Event<> LoadParameterAssets;

    inline static bool GameStarted = false;
    inline static const LevelData* CurrentLevelData = nullptr;
    inline static bool ShowIdleWelcome = false;

    // Touches and the joystick of the walk-in garage.

    inline static Event<QXButton*> ButtonClicked;
    inline static Event<> PointerDown;
    inline static Event<> PointerUp;
    inline static Event<> PointerClick;
    inline static Event<> PointerScroll;
    inline static Event<glm::vec2> OnJoystickMoved;  // to the right and forward, up to 1 long
    inline static Event<> EnableJoystickForOnboarding;
    inline static Event<> DisableJoystickForOnboarding;

    inline static Provider<bool()> JoystickInputState;

    // The scene loader does what is asked here and tells when it is done.

    inline static Event<SceneType> ChangeScene;
    inline static Event<SceneType> ChangeSceneAdditive;
    inline static Event<SceneType> AdditiveSceneChanged;
    inline static Event<SceneType> UnloadScene;
    inline static Event<const std::vector<SceneType>&> UnloadScenes;
    inline static Event<SceneType> UnloadSceneCompleted;
    inline static Event<SceneType, bool> LoadSceneAdditive;  // which, whether to make it the active scene

    inline static Provider<std::vector<SceneType>()> GetLoadedScenes;

    inline static bool AdditiveSceneLoaded = false;

    // The screen loader shows and hides screens, and keeps which ones are open.

    inline static Event<ScreenType> ChangeScreen;
    inline static Event<UI::Screens::UIScreen*, bool> HideScreen;  // which, whether to destroy it too
    inline static Event<ScreenType> HidePopupScreen;
    inline static Event<> CleanLoadedScreens;
    inline static Event<ScreenType> OnScreenChanged;
    inline static Event<> OpenLoadingScreen;
    inline static Event<ScreenType> CloseLoadingScreen;
    inline static Event<PanelType> OnPanelChanged;
    inline static Event<> TryConnection;
    inline static Event<> OnWelcomeScreenOpened;
    inline static Event<> OnWelcomeScreenClaimed;

    inline static Provider<bool(ScreenType)> IsScreenActive;

    inline static ScreenType RecentMainScreen{};
    inline static ScreenType LastMainScreen{};
    inline static ScreenType RecentPopupScreen{};
    inline static bool Transitioning = false;
    inline static PanelType CurrentPanelType{};
    inline static bool IsWelcomeScreenActive = false;

    // Driving, traffic and the camera of the car.

    inline static Event<LaneType> SetInitialPlayerLane;
    inline static Event<> UpdatePlayerPath;
    inline static Event<> UpdatePlayerDrift;
    inline static Event<> PlayerOffsetUpdated;
    inline static Event<> CalculateReachableSpeed;
    inline static Event<> OnReachableTopSpeedChanged;
    inline static Event<> OnFuelRefilled;
    inline static Event<> StartFuelRefillProcess;
    inline static Event<> AdjustCameraPosition;
    // The new farthest slot ahead, if there is one, and the one just passed.
    inline static Event<Mechanic::Traffic::TrafficSlot*, Mechanic::Traffic::TrafficSlot*> OnFrontStackUpdated;
    inline static Event<> AddNpcToTraffic;
    inline static Event<> OnGearShiftUp;
    inline static Event<bool> OnCarBrake;  // whether it begins
    inline static Event<Mechanic::Traffic::TrafficSlot*> OnOvertake;
    // Engine speed afterwards from 0 to 1, seconds, whether it is instant.
    inline static Event<float, float, bool> OnGearShifting;
    inline static Event<> StopAllCars;
    inline static Event<> ResetCarSpeed;
    inline static Event<float> UpdateCarSpeedOnMouseUp;  // km/h
    inline static Event<int, float> MaxSpeedChanged;     // day of the challenge, km/h
    inline static Event<> NPCSpeedReset;
    inline static Event<> NPCReadyToPublishSpeed;
    inline static Event<float> NPCSpeedPublished;

    inline static Provider<SceneObject*()> GetSteeringWheelTarget;

    // The currency manager owns every balance: others ask it to add or take, and check the balance first.
    // While a display is blocked its number stands still.

    inline static Event<double> AddSoftCurrency;
    inline static Event<double> RemoveSoftCurrency;
    inline static Event<> OnSoftCurrencyChanged;
    inline static Event<double> AddHardCurrency;
    inline static Event<double> RemoveHardCurrency;
    inline static Event<> OnHardCurrencyChanged;
    inline static Event<double> AddWrench;
    inline static Event<double> RemoveWrench;
    inline static Event<> OnWrenchCountChanged;
    inline static Event<double> AddUpgradeCurrency;
    inline static Event<double> RemoveUpgradeCurrency;
    inline static Event<> OnUpgradeCurrencyChanged;
    inline static Event<double> AddPitStopCurrency;
    inline static Event<double> RemovePitStopCurrency;
    inline static Event<double> AddRaceEventCurrency;
    inline static Event<double> RemoveRaceEventCurrency;
    inline static Event<bool> BlockSoftCurrencyDisplay;
    inline static Event<bool> BlockHardCurrencyDisplay;
    inline static Event<bool> BlockWrenchCurrencyDisplay;
    inline static Event<bool> BlockChestCurrencyDisplay;
    inline static Event<bool> BlockUpgradeCurrencyDisplay;
    inline static Event<bool> BlockBlackMarketCurrencyDisplay;
    inline static Event<bool> BlockDriverChestAmountDisplay;
    inline static Event<bool> BlockCustomizationChestAmountDisplay;
    inline static Event<double> AddDriverToken;
    inline static Event<double> RemoveDriverToken;
    inline static Event<> OnDriverTokenChanged;
    inline static Event<bool> BlockDriverTokenDisplay;
    inline static Event<double> AddDungeonKey;
    inline static Event<double> SetDungeonKey;
    inline static Event<double> RemoveDungeonKey;
    inline static Event<> OnDungeonKeyAmountChanged;
    inline static Event<double> AddDungeonKeyShop;
    inline static Event<double> RemoveDungeonKeyShop;
    inline static Event<> OnDungeonKeyShopAmountChanged;
    inline static Event<double> SpendDungeonKey;
    inline static Event<> UpdateCurrencyDisplays;
    // Text, from, to, whether an item of the driver raised it; then whether it is for an overtake.
    inline static Event<const std::string&, SceneObject*, SceneObject*, bool> ShowCurrencyGain;
    inline static Event<const std::string&, SceneObject*, SceneObject*, bool, bool> ShowIncomeCurrencyGain;
    inline static Event<const std::string&, SceneObject*, SceneObject*> ShowMoneyRacePointsGain;
    inline static Event<float> DisplayMoneyRacePoints;
    inline static Event<RewardType, double> CurrencyFlyRequested;
    inline static Event<RewardType> CurrencyFlyCompleted;

    inline static Provider<double()> GetSoftCurrency;
    inline static Provider<double()> GetHardCurrency;
    inline static Provider<double()> GetWrenchCount;
    inline static Provider<double()> GetUpgradeCurrency;
    inline static Provider<double()> GetPitStopCurrency;
    inline static Provider<double()> GetRaceEventCurrency;
    inline static Provider<double()> GetDriverToken;
    inline static Provider<double()> GetDungeonKeyAmount;
    inline static Provider<double()> GetDungeonKeyShopAmount;
    inline static Provider<double()> GetTotalDungeonKeyAmount;

    // Upgrades of the car, the player and the vault, and what they add to the income.

    inline static Event<> OnUpgradeQuestCompleted;
    inline static Event<CarUpgradeQuestType, int> PublishUpgradeQuestLevel;    // which, its new level
    inline static Event<CarUpgradeCondition_A, int> UpgradeButtonFreeUpgrade;  // which, how many levels
    inline static Event<> OnVaultUnlocked;
    inline static Event<const VaultSettings*> OnVaultUpgraded;
    inline static Event<> OnVaultTypeUpgraded;
    inline static Event<> OnPlayerUpgraded;
    inline static Event<PlayerUpgradeType> OnPlayerUpgradedWithType;
    inline static Event<> OnChestUpgraded;
    inline static Event<> OnUpgraded;
    inline static Event<CarUpgradeCondition_A> OnUpgradedWithType;

    inline static float StaminaUpgradeIncomeMultiplier = 0;
    inline static float TopSpeedUpgradeIncomeMultiplier = 0;
    inline static float AccelerationUpgradeIncomeMultiplier = 0;
    inline static double ShiftButtonIncome = 0;
    inline static double OvertakeButtonIncome = 0;
    inline static double DriftButtonIncome = 0;
    inline static CarUpgradeCondition_A UpgradeType{};
    inline static int UpgradeAmount = 0;

    // Upgrades and items of the driver.

    inline static Event<> OnDriverChestButtonShow;
    inline static Event<const Events::Model::BlackMarketDriverItemData*, const ShopEventItems*>
        ShowDriverItemInfo;
    inline static Event<> DailyDriverBagGranted;
    inline static Event<> DriverUpgradeProcessStarted;
    inline static Event<const DriverUpgrade*> DriverUpgradeProcessCompleted;
    inline static Event<> OnInventoryOpened;

    inline static Provider<const DriverUpgrade*(int)> GetDriverUpgradeByLevel;
    inline static Provider<const DriverUpgrade*()> GetCurrentDriverUpgrade;
    inline static Provider<float(DriverUpgradeType)> GetDriverUpgradeMultiplier{1};
    inline static Provider<bool()> IsDriverUpgradeAvailable;

    // Races, and the collection book of rival cars.

    inline static Event<float> RaceStarted;  // metres to go
    inline static Event<> RaceLaunched;
    inline static Event<> CompleteSelectedCarOneRace;
    inline static Event<> NewCollectionBookCarUnlocked;
    inline static Event<const LevelData*> SetCurrentLevelDataForRace;
    inline static Event<> OnRacePopupScreenClosed;
    inline static Event<> RivalRaceCompleted;
    inline static Event<> RivalRaceBossCompleted;
    inline static Event<float> MoneyRaceHighscoreBeaten;  // the new one
    inline static Event<> MoneyRaceCompleted;
    inline static Event<> TimeAgainstCompleted;
    inline static Event<> EnterRivalRace;

    inline static Provider<ClanCarCard*()> GetSelectedCarCard;
    inline static Provider<int()> GetCarRating;
    inline static Provider<ClanCarCardUIItemASimple*()> GetAvailableRaceCard;

    inline static bool LoadCustomerGarageAfterRivalRace = false;
    inline static bool RaceStart = false;
    inline static bool RaceLaunch = false;
    inline static const RaceRivalData* CollectionBookCurrentRivalRaceData = nullptr;
    inline static CollectionBook::CollectionEntryPoint CollectionBookCurrentEntryPoint{};
    inline static int CollectionBookCurrentLevelId = 0;
    inline static const LevelData* CachedLevelData = nullptr;
    inline static bool LoadIdleWithTransitionAfterRace = false;
    static OrderedMap<InventorySystem::ChestType, int> RaceDriverChestRewards;
    inline static bool IsAnyRacePanelActive = false;
    inline static bool HighlightAfterRivalRace = false;
    inline static bool ComingBackFromRivalRace = false;

    // Garages, customization and tuning.

    // An item, and whether tuning asks for it.
    inline static Event<Customization::Base::CustomizationItemBase*, bool> ApplyCustomization;
    inline static Event<Customization::Base::CustomizationItemBase*> CustomizationButtonClicked;
    inline static Event<Customization::Base::CustomizationItemBase*> CustomizationAppliedQuest;
    inline static Event<Customization::Base::CustomizationItemBase*> OnCustomizationApplied;
    inline static Event<> GarageButtonNotificationChanged;
    inline static Event<> ResetPreviews;
    inline static Event<> TuningsLoaded;
    inline static Event<TuningItem*> ApplyTuning;
    inline static Event<TuningItem*> OnTuningApplied;
    inline static Event<> HideTuningButtons;
    inline static Event<> TuningActionCompleted;
    inline static Event<> CompleteTuning;
    inline static Event<> OnGarageOpened;
    inline static Event<> OnGarageOpenedForNewDivision;
    inline static Event<> NewGarageUnlockedYet;
    inline static Event<> OnGarageClosed;
    inline static Event<CustomizationType> OnGarageTabButtonClicked;
    inline static Event<> OnGarageButtonClicked;
    inline static Event<> OnOrderMapOpened;
    inline static Event<> OnOrderMapClosed;
    inline static Event<> ActivateOrderMapAcceptButton;
    inline static Event<> GarageFrontOpened;
    inline static Event<> GarageFrontClosed;
    inline static Event<> ActivateTruckAnimation;
    inline static Event<> OnArcadeCustomizationPanelClosed;
    inline static Event<> OnArcadeTuningPanelClosed;
    inline static Event<const LevelData*> ActivateArcadeTuning;
    inline static Event<const LevelData*> ActivateCustomization;
    inline static Event<CustomizationType, Completion&> MoveArcadeTuningCamera;  // to finish on arrival
    inline static Event<const LevelData*> NewCarSelected;
    inline static Event<int> NewCarSelectedID;  // level id
    inline static Event<const LevelData*> CarDeselected;
    inline static Event<> CheckGarageWelcomeReward;
    inline static Event<ArcadeGarageCarPoint*> GarageSlotUnlocked;
    inline static Event<const LevelData*, int> ActivateDriveButton;  // car, level id
    inline static Event<> DeactivateDriveButton;
    inline static Event<> ShowDriveButton;
    inline static Event<bool> SetDriveButtonActivity;
    inline static Event<bool> SetDriveInfoMessageActivity;
    inline static Event<> NewGarageUnlocked;
    inline static Event<> NewCarUnlocked;
    inline static Event<float> SetCameraMoveSpeed;
    inline static Event<float> SetCameraDamping;
    inline static Event<ArcadeGarageCarPoint*> OnCarSelectButtonClicked;
    inline static Event<ArcadeGarageCarPoint*> OnGarageCarUnlockScreenOpened;
    inline static Event<glm::vec3, float> FocusCameraOn;  // where, zoom
    // Where, zoom, and what to finish on arrival.
    inline static Event<glm::vec3, float, Completion&> FocusCameraOnWithAction;
    inline static Event<glm::vec3, float> MoveCameraTo;  // where, zoom
    inline static Event<> OnGarageAreaOpened;
    inline static Event<bool> SetBaseButtonActive;
    inline static Event<bool> SetAreaInfoDisplayVisibility;
    inline static Event<> ChangeToNextCar;
    inline static Event<> ChangeToPreviousCar;
    inline static Event<const LevelData*> ChangeCarTo;
    inline static Event<> ChangeCarToUnlock;
    inline static Event<> CreateNewPlayerCarToUnlock;
    inline static Event<> CanUnlockCurrentCar;
    inline static Event<> CustomerGarageChangeCarToUnlock;
    inline static Event<> CurrentCarUnlocked;

    inline static Provider<SceneObject*()> GetPlayerStandPoint;
    inline static Provider<Camera*()> GetGarageMainCamera;

    inline static bool ApplyingTuning = false;
    inline static bool IsTuningCameraResetted = true;
    inline static bool SkipTuningAnimation = false;
    inline static bool IsGarageOpened = false;
    inline static bool DeliverCarsOpened = false;
    inline static bool IsNewDivisonsFirstLevelSet = false;
    inline static bool GarageScreenOpenedForUnlock = false;
    inline static bool CustomerGarageOpenedForUnlock = false;
    inline static bool LeavedCustomerGarage = false;
    inline static bool OrderMapOpenedForInspect = false;
    inline static bool StartOrderOpened = false;
    inline static bool TruckArrived = false;
    inline static bool CarUnlockedYet = false;
    inline static Ref<ArcadeGarageCarPoint> SelectedCarPoint;
    inline static bool IsGarageTutorialRunning = false;
    inline static bool GarageOpenedForUnlock = false;
    inline static bool GiveLevelRewards = false;

    // Chests with car parts.

    inline static Event<> OnChestRewardGranted;
    inline static Event<ChestType> OnChestAdded;
    inline static Event<const std::vector<ChestSystem::CustomizationCardData>&> OnChestOpened;
    inline static Event<ChestType> OnChestOpeningCompleted;
    // Where the cards are, and what they hold.
    inline static Event<const std::vector<RectTransform*>&, ChestContentType> OnChestClaimed;
    inline static Event<ChestContentType> OnClaimAnimationCompleted;
    inline static Event<> DoubleChestTriggerAnimationCompleted;
    inline static Event<> DoubleStateChangedAnimationCompleted;
    inline static Event<> ChestQueueFinished;
    inline static Event<> ShowChestOffer;
    inline static Event<> ChestPreOpenPanelClosed;
    inline static Event<ChestType, bool> ChestFlyCompleted;  // which, whether it was the last
    inline static Event<> ChestCountChanged;
    inline static Event<ChestDropInfoParent*> ChestInfoClicked;
    inline static Event<SceneObject*> DropChest;

    inline static Provider<bool(InventorySystem::ChestType, InventorySystem::ChestDropType)>
        GetDriverChestManipulationStatus;
    inline static Provider<bool(ChestType)> GetCustomizationChestManipulationStatus;
    inline static Provider<bool()> IsFirstChestOpened;
    inline static Provider<int()> StackChestCount;

    inline static bool ChestOfferPopUpStatus = false;
    inline static bool ChestOpenedPopUpStatus = false;

    // The cards of the boost station. What a card is worth: `GetCardEffectValue` and its kin.

    inline static Event<CardUpgradeType> LevelUpCardUpgrade;
    inline static Event<const std::vector<CardUpgradeData*>&> CardUnlockRequested;
    inline static Event<CardUpgradeData*> CardUpgradeLevelUpCompleted;
    inline static Event<CardUpgradeData*> CardUpgradeInfoPanelRequested;
    inline static Event<> CardUpgradeStatsPanelRequested;
    inline static Event<int> UnlockCards;  // how many to draw
    inline static Event<const std::vector<CardUpgradeData*>&> CardUnlockCompleted;
    inline static Event<> OnCardUnlocked;
    inline static Event<> OnCardUpgraded;
    inline static Event<> TotalUnlockedCardCountChanged;
    inline static Event<bool> AnimatedCardUnlocked;  // whether the rest is skipped

    // The current level of each card.
    inline static Provider<const OrderedMap<CardUpgradeType, CardUpgradeData*>*()> GetCardUpgrades;
    inline static Provider<float(CardUpgradeType)> GetCardEffectValue;
    inline static Provider<float(CardUpgradeType)> GetCardExactEffectValue;
    inline static Provider<std::string(CardUpgradeType)> GetCardEffectSign;
    inline static Provider<bool(const std::string&)> IsCardEffectSignSideLeft;
    inline static Provider<float(CardUpgradeType)> GetCardUpgradeMultiplier{1};
    inline static Provider<float(CardUpgradeType)> GetNextCardUpgradeMultiplier{1};
    inline static Provider<bool(CardUpgradeType)> CardUpgradeMaxed;
    inline static Provider<bool(int)> CanOpenCards;
    inline static Provider<bool()> IsCardRewardsUpdated;
    inline static Provider<int()> GetCollectionLevel;
    inline static Provider<int()> GetCollectionProgress;
    inline static Provider<int()> GetLatestCollectionLevel;
    inline static Provider<int()> GetLatestCollectionProgress;
    inline static Provider<int()> GetTotalUnlockedCardCount;
    inline static Provider<bool(CardUpgradeType)> IsCardUnlocked;
    inline static Provider<int(CardTierType)> GetUnlockedCardCoutByTier;
    inline static Provider<int()> GetHighestCardLevel;

    // Live events of the week and the weekend.

    inline static Event<> RewardedWatched;
    inline static Event<> ResetChallengeEventData;
    inline static Event<> EventPopupInitialized;
    inline static Event<> EventCompleted;
    inline static Event<> EventInitialized;
    inline static Event<> EventPopupCanvasActivated;
    inline static Event<const WeekendEventData*> NotifyEventProgressUpdated;
    inline static Event<> BuildWeekendEvent;
    inline static Event<> ExitWeekendEvent;
    inline static Event<> UtcMidnightReached;
    inline static Event<> OnEventPopupClosed;

    inline static bool WeekendEventLoaded = false;

    // Purchases, and the rewards of a won race: paid by `GiveReward`, then shown by `ShowReward` one after
    // another.

    inline static Event<> TimerProductPurchased;
    inline static Event<> OnAnyPurchaseCompleted;
    inline static Event<> CloseShopLoadingScreen;
    inline static Event<bool> OnPurchaseStatePublished;  // whether it went well
    inline static Event<const IAP::IAPRewardMap*> GiveReward;
    inline static Event<const IAP::IAPRewardMap*, bool> ShowReward;  // which, whether it is the last
    inline static Event<> RewardProcessCompleted;

    static ShopSectionType ShopSection;

    // Investors, offers for watching an ad, timed boosts and earnings while the player was away.

    inline static Event<> OnInvestorScreenOpened;
    inline static Event<> OnInvestorScreenClosed;
    inline static Event<> OnInvestorOfferAccepted;
    inline static Event<> CalcucalteInvestorOffer;
    inline static Event<float> TotalBoostMultiplierChanged;
    inline static Event<> IncomeBoostStatusChanged;
    inline static Event<InvestorType> ShowInvestorOffer;
    inline static Event<InvestorType, bool> HideInvestorOffer;  // whose, whether at once
    inline static Event<> InvestorShown;
    inline static Event<> InvestorHid;
    // Whose, and what is left of it from 1 to 0.
    inline static Event<InvestorType, float> InvestorDurationPublished;
    inline static Event<InvestorType> InvestorOfferClicked;
    inline static Event<InvestorType> InvestorOfferAccepted;
    inline static Event<InvestorType> ShowInvestorCounter;
    inline static Event<InvestorType, bool> HideInvestorCounter;               // whose, whether at once
    inline static Event<InvestorType, TimeSpan> InvestorCounterTimePublished;  // whose, how much is left
    inline static Event<> OfflineEarningRewardClaimed;
    inline static Event<> TriggerOfflineEarningMaxTime;
    inline static Event<const OfferData*> RewardedOfferRequested;
    inline static Event<OfferType> RewardedInfoRequested;
    inline static Event<> RewardedInfoDenied;
    inline static Event<const OfferData*> RewardedCounterRequested;
    inline static Event<const OfferData*> RewardedOfferClaimed;
    inline static Event<OfferType> RewardedOfferExpired;
    inline static Event<OfferType> RewardedOfferCounterExpired;
    inline static Event<> ClearAllOffers;
    // Which, seconds left, of how many.
    inline static Event<OfferType, float, float> RewardedOfferTimePublished;
    inline static Event<OfferType, TimeSpan> RewardedCounterTimePublished;  // which, how much is left
    inline static Event<OfferType> RewardedEffectActivated;
    inline static Event<> RewardedEffectStatusChanged;

    inline static Provider<float(InvestorType)> GetInvestorPosY;
    inline static Provider<float()> GetIncomeBoostDuration;  // minutes
    inline static Provider<float()> GetIncomeBoostMultiplier{1};
    inline static Provider<TimeSpan()> GetOfflineEarningTime;
    inline static Provider<double()> GetOfflineEarningReward;
    inline static Provider<float()> GetOfflineEarningMultiplier{1};
    inline static Provider<TimeSpan()> GetOfflineEarningTimeLimit;
    inline static Provider<bool()> OffersPaused;
    inline static Provider<bool(OfferType)> GetOfferStatus;
    inline static Provider<float(OfferType)> GetOfferEffect{1};
    inline static Provider<bool(OfferType)> IsOfferActive;
    inline static Provider<TimeSpan(OfferType)> GetRemainingCounterTime;
    inline static Provider<int(OfferType)> GetRemainingOfferTime;  // seconds
    inline static Provider<int(OfferType)> GetOfferDuration;       // seconds
    inline static Provider<bool()> IsAnyOfferActive;

    inline static float IncomeBoostMultiplier = 0;
    inline static int InvestorIndex = 0;

    // Tutorials and the features that they unlock.

    inline static Event<TutorialType> TriggerTutorial;
    inline static Event<Tutorial::Scriptables::TutorialDataSO*> OnTutorialTriggered;
    inline static Event<TutorialType> CompleteTutorial;
    inline static Event<> ShowNextTutorialMessage;
    inline static Event<BaseTutorial*, bool> SetAvailableTutorials;  // which, whether it comes or goes
    // Which, and the step of its chat.
    inline static Event<Tutorial::Scriptables::TutorialDataSO*, int> HighlightButton;
    inline static Event<TutorialType> CompleteSpesificTutorial;
    inline static Event<TutorialType> OnSpesificTutorialCompleted;
    inline static Event<const std::string&> ShowLockedButtonInfo;
    inline static Event<Tutorial::Scriptables::TutorialDataSO*> OnTutorialCompleted;
    inline static Event<> TutorialScreenClosed;
    inline static Event<> VaultScreenActivatedForOnboarding;
    inline static Event<bool> SetTutorialHandActive;
    inline static Event<bool> SetCameraTutorialLock;
    inline static Event<FeatureType> FeatureUnlocked;

    inline static Provider<BaseTutorial*(TutorialType)> GetTutorial;
    inline static Provider<bool(TutorialType)> IsTutorialCompleted;
    inline static Provider<BaseTutorial*()> GetActiveTutorial;

    inline static bool IsTutorialRunning = false;
    inline static bool IsLevelRewardsScreenActive = false;

    // Perks, which help for one run.

    inline static Event<PerkSystem::PerkItem*> PerkSelected;
    inline static Event<PerkSystem::PerkItem*> ApplyPerk;
    inline static Event<PerkSystem::PerkItem*> ApplyPerkTest;
    inline static Event<> PerksReady;
    inline static Event<> PerksInitialized;
    inline static Event<PerkSystem::EffectType, bool> ApplyEffect;  // which, whether it ends
    inline static Event<PerkSystem::MiniPerk*> MiniPerkSelected;

    inline static Provider<std::vector<PerkSystem::PerkItem*>*()> GetEquippedPerks;

    // The panel of quests.

    inline static Event<> QuestPanelActivityChanged;

    inline static bool QuestPanelActivity = true;

    /// A car that is complete opens its races in the collection book. Told again and again while it is
    /// current.
    inline static Event<CollectionBook::CollectionEntryPoint, int> UnlockCollectionLevel;

    // The dungeon, a timed mode of its own.

    inline static Event<> BuildDungeon;
    inline static Event<> ExitDungeon;
    inline static Event<> DungeonLevelCompleted;
    inline static Event<> DungeonLevelStarted;
    inline static Event<const std::vector<const InventorySystem::BaseInventoryItem*>&,
                        UI::Dungeon::GivenRewardType>
        OpenDungeonRewards;
    /// Gives the player what a level pays, and tells what it was.
    inline static Provider<std::vector<const InventorySystem::BaseInventoryItem*>(
        const Scriptables::DungeonRewardData&)>
        OpenDungeonChest;
    inline static Event<> ChangeDungeonMaxLevel;
    inline static Event<> NextDungeonLevel;

    inline static Provider<float()> GetRemainingDungeonDuration;  // seconds

    inline static bool DungeonModeActive = false;
    inline static bool CompletedLastDungeonLevel = false;

    // Sound and haptics.

    inline static Event<bool> MuteStatusChanged;
    inline static Event<QX::Haptic::HapticType> HapticPulse;
    inline static Event<> ChangeHapticLogState;

    inline static Provider<AudioListener*()> GetAudioListener;

    // Fuel segments, which refill with time.

    inline static Event<bool> ToggleEnergySystemTestArea;
    inline static Event<> OfflineTimeAddedToEnergySystem;
    inline static Event<double> RuntimeTimeAdjusted;  // seconds

    // The formula car, a boost for watching an ad.

    inline static Event<> OnFinishNonFormulaRewardedTimers;
    inline static Event<bool> FormulaSoundStatusChange;
    inline static Event<bool> FormulaStatusChanged;
    inline static Event<> FreshBuildForF1;
    inline static Event<> DisableF1Car;
    inline static Event<> EnableF1Car;

    inline static bool FormulaActive = false;

    // Tools of developers.

    inline static Event<> InitializeTestMode;
    inline static Event<TestUpgradeTypes, double> PublishTestUpgradeCost;
    inline static Event<TestUpgradeTypes> ApplyTestUpgrade;
    inline static Event<> OpenDebugConsole;
    // Row, perk, whether it loses a level.
    inline static Event<TestPerkItem*, PerkSystem::PerkItem*, bool> PerkTestItemSelected;
    inline static Event<> UnlockAllCars;
    inline static Event<> UnlockAllCards;

    inline static bool PerkTestModeRemoveState = false;

    /// Remembers for good that a garage tab has announced something new.
    static void NotifyTab(CustomizationType tab, int levelId, CarType car, LevelMode mode,
                          int customerGarageId);
    static bool IsTabNotifiedOnce(CustomizationType tab, int levelId, CarType car, LevelMode mode,
                                  int customerGarageId);
    /// Remembers for good that the garage button has announced something new.
    static void NotifyGarageButton(int levelId, LevelMode mode);

    /// Whether the player has ever opened a chest with car parts.
    static bool FirstChestOpened();
    static void SetFirstChestOpened(bool opened);

    /// What the three upgrades of the car multiply the income by.
    static float GetUpgradeButtonsIncomeMultiplier();

    static void PublishRuntimeTimeAdjusted(double seconds) { RuntimeTimeAdjusted(seconds); }
    static void FinishNonFormulaRewardedTimers() { OnFinishNonFormulaRewardedTimers(); }
    static void ChangeFormulaSoundStatus(bool status) { FormulaSoundStatusChange(status); }
    static void FormulaStatusChange(bool status) { FormulaStatusChanged(status); }
};

PER_GAME_END

}  // namespace Managers
