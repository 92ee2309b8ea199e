#pragma once
#include <string>

#include "platform/events/Event.h"
#include "platform/memory/PerGame.h"

class SceneObject;
enum class RewardType;

/// The currency manager owns every balance: others ask it to add or take, and check the balance first.
/// While a display is blocked its number stands still.
namespace Managers::EventManager {

PER_GAME_BEGIN

inline Event<double> AddSoftCurrency;
inline Event<double> RemoveSoftCurrency;
inline Event<> OnSoftCurrencyChanged;
inline Event<double> AddHardCurrency;
inline Event<double> RemoveHardCurrency;
inline Event<> OnHardCurrencyChanged;
inline Event<double> AddWrench;
inline Event<double> RemoveWrench;
inline Event<> OnWrenchCountChanged;
// Those of the hall, which last for all cars.
inline Event<double> AddArcadeWrench;
inline Event<double> RemoveArcadeWrench;
inline Event<double> AddUpgradeCurrency;
inline Event<double> RemoveUpgradeCurrency;
inline Event<> OnUpgradeCurrencyChanged;
inline Event<double> AddPitStopCurrency;
inline Event<double> RemovePitStopCurrency;  // spare
inline Event<double> AddRaceEventCurrency;
inline Event<double> RemoveRaceEventCurrency;  // spare
inline Event<bool> BlockSoftCurrencyDisplay;
inline Event<bool> BlockHardCurrencyDisplay;
inline Event<bool> BlockWrenchCurrencyDisplay;
inline Event<bool> BlockArcadeWrenchDisplay;
inline Event<bool> BlockChestCurrencyDisplay;
inline Event<bool> BlockUpgradeCurrencyDisplay;
inline Event<bool> BlockBlackMarketCurrencyDisplay;
inline Event<bool> BlockDriverChestAmountDisplay;
inline Event<bool> BlockCustomizationChestAmountDisplay;
inline Event<double> AddDriverToken;
inline Event<double> RemoveDriverToken;
inline Event<> OnDriverTokenChanged;
inline Event<bool> BlockDriverTokenDisplay;
inline Event<double> AddDungeonKey;
inline Event<double> SetDungeonKey;
inline Event<double> RemoveDungeonKey;
inline Event<> OnDungeonKeyAmountChanged;  // spare
inline Event<double> AddDungeonKeyShop;    // spare
inline Event<double> RemoveDungeonKeyShop;
inline Event<> OnDungeonKeyShopAmountChanged;  // spare
inline Event<double> SpendDungeonKey;
inline Event<> UpdateCurrencyDisplays;
// Text, from, to, whether an item of the driver raised it; then whether it is for an overtake.
inline Event<const std::string&, SceneObject*, SceneObject*, bool> ShowCurrencyGain;
inline Event<const std::string&, SceneObject*, SceneObject*, bool, bool> ShowIncomeCurrencyGain;
inline Event<const std::string&, SceneObject*, SceneObject*> ShowMoneyRacePointsGain;
inline Event<float> DisplayMoneyRacePoints;
inline Event<RewardType, double> CurrencyFlyRequested;
inline Event<RewardType> CurrencyFlyCompleted;  // spare
inline int FlyingRewards = 0;                   // on their way to a counter now

inline Provider<double()> GetSoftCurrency;
inline Provider<double()> GetHardCurrency;
inline Provider<double()> GetWrenchCount;
inline Provider<double()> GetArcadeWrenchCount;
inline Provider<double()> GetUpgradeCurrency;
inline Provider<double()> GetPitStopCurrency;
inline Provider<double()> GetRaceEventCurrency;
inline Provider<double()> GetDriverToken;
inline Provider<double()> GetDungeonKeyAmount;      // spare
inline Provider<double()> GetDungeonKeyShopAmount;  // spare
inline Provider<double()> GetTotalDungeonKeyAmount;

PER_GAME_END

}  // namespace Managers::EventManager
