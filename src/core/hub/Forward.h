#pragma once
#include <glm/fwd.hpp>
#include <string>
#include <vector>

// What the events of the hub carry, declared only: including the hub costs little, and a change to one of
// these rebuilds only those who use it. Enumerations stand in core/vocabulary/.

class AudioListener;
class Completion;
class RectTransform;
class SceneObject;
struct Camera;
struct TimeSpan;

inline namespace Enums {
enum class CarType;
enum class CarUpgradeCondition_A;
enum class CustomizationType;
enum class LaneType;
enum class LevelMode;
enum class PlayerUpgradeType;
enum class SceneType;
enum class ScreenType;
enum class TutorialType;
}  // namespace Enums

enum class CardTierType;
enum class CardUpgradeType;
enum class CarUpgradeQuestType;
enum class ChestContentType;
enum class ChestType;
enum class DriverUpgradeType;
enum class FeatureType;
enum class InvestorType;
enum class OfferType;
enum class PanelType;
enum class RewardType;
enum class ShopSectionType;
enum class TestUpgradeTypes;

// Records.
struct CardUpgradeData;
struct DriverUpgrade;
struct LevelData;
struct OfferData;
struct RaceRivalData;
struct ShopEventItems;
struct TuningItem;
struct VaultSettings;
struct WeekendEventData;

// Components.
class ArcadeGarageCarPoint;
class BaseTutorial;
class ChestDropInfoParent;
class ClanCarCard;
class ClanCarCardUIItemASimple;
class QXButton;
class TestPerkItem;

namespace ChestSystem {
struct CustomizationCardData;
}
namespace CollectionBook {
enum class CollectionEntryPoint;
}
namespace Customization::Base {
class CustomizationItemBase;
}
namespace Events::Model {
struct BlackMarketDriverItemData;
}
namespace IAP {
struct IAPRewardMap;
}
namespace InventorySystem {
enum class ChestDropType;
enum class ChestType;
class BaseInventoryItem;
}  // namespace InventorySystem
namespace Mechanic::Traffic {
class TrafficSlot;
}
namespace PerkSystem {
enum class EffectType;
class MiniPerk;
struct PerkItem;
}  // namespace PerkSystem
namespace QX::Haptic {
enum class HapticType;
}
namespace Scriptables {
struct DungeonRewardData;
}
namespace Tutorial::Scriptables {
class TutorialDataSO;
}
namespace UI::Dungeon {
enum class GivenRewardType;
}
namespace UI::Screens {
class UIScreen;
}
