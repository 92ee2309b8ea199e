#pragma once
#include "core/data/tables/rows/Cards.h"
#include "core/data/tables/rows/Dungeon.h"
#include "core/data/tables/rows/Garages.h"
#include "core/data/tables/rows/Items.h"
#include "core/data/tables/rows/LevelData.h"
#include "core/data/tables/rows/LevelSettings.h"
#include "core/data/tables/rows/LiveEvents.h"
#include "core/data/tables/rows/Perks.h"
#include "core/data/tables/rows/Quests.h"
#include "core/data/tables/rows/Races.h"
#include "core/data/tables/rows/Tunings.h"
#include "core/data/tables/rows/Upgrades.h"
#include "core/data/tables/rows/Vault.h"
#include "platform/assets/Asset.h"

/// All tables in which the game's numbers are designed. Each lies beside this asset in a file of its name,
/// `tables/LevelData.csv`; one without a file is empty. Configuration assets copy from here what they need
/// when they load; the game itself never reads it. Only their source files should include this.
class GameData : public Asset {
public:
    std::vector<::LevelData> LevelData;
    std::vector<::LevelSettings> LevelSettings, LevelSettings_ER_A, LevelSettings_ECO_A, LevelSettings_ECO_B,
        LevelSettings_ID_D, CustomerGarageLevelSettings;
    std::vector<::TuningData> TuningData, TuningData_B, Tunings_ChestTierA, Tunings_ChestTierB;
    std::vector<::CustomizationTierData> CustomizationTierData, CustomizationTierData_B;
    std::vector<::TuningCostData> TuningCostData, TuningCostData_B;
    std::vector<::ArcadeTuningCostData> ArcadeTuningCostData;
    std::vector<::UpgradeData> LevelUpgradeData, EventLevelUpgradeData;
    std::vector<::CarQuestUpgradeData> QuestUpgradeData, QuestUpgradeData_ER_A, QuestUpgradeData_ECO_A,
        QuestUpgradeData_ID_D, CustomerGarageQuests, QuestEventUpgradeData;
    std::vector<::VaultUpgradeData> VaultUpgradeData;
    std::vector<::VaultDescriptionData> VaultDescriptionData;
    std::vector<::VaultUnlockCostData> VaultUnlockData;
    std::vector<::PlayerUpgradeData> PlayerUpgradeData;
    std::vector<::LevelRewardsData> LevelRewardsData, CustomerGarageLevelRewardsData;
    std::vector<::CustomerData> CustomerData;
    std::vector<::TestUpgradeDataRaw> TestUpgradeData;
    std::vector<::PerkBuildData> PerkBuildData;
    std::vector<::PerkLevelData> PerkLevelData;
    std::vector<::PerkEffectData> PerkEffectData;
    std::vector<::PerkManipulationData> PerkManipulationData;
    std::vector<::PerkProgressData> PerkProgressData;
    std::vector<::RaceFunnelData> RaceFunnelData;
    std::vector<::MoneyRaceData> MoneyRaceFunnelData, MoneyRaceFunnelData_A, MoneyRaceFunnelData_B;
    std::vector<::RaceRivalData> RivalFunnelData, ContractGarageRivalFunnelData;
    std::vector<::RivalRaceCompletionRewardData> RivalRaceCompletionRewardData;
    std::vector<::QuestExcelData> QuestExcelData, QuestExcelData_ER_A;
    std::vector<::DriverUpgradeExcelData> DriverUpgradeData;
    std::vector<::DriverUpgradeBaseMultiplierData> DriverUpgradeBaseMultiplierData;
    std::vector<::CardUpgradeExcelData> CardUpgradeData;
    std::vector<::CardUpgradeBaseValueData> CardUpgradeBaseValueData;
    std::vector<::CardDropData> CardDropData;
    std::vector<::CardCollectionData> CardCollectionData;
    std::vector<::SevenDayQuestExcelData> SevenDayQuestData, SevenDayQuestData_B;
    std::vector<::SevenDayPinPointExcelData> SevenDayPinPointData;
    std::vector<::ItemData> ItemData;
    std::vector<::DynamicAttributeData> DynamicAttributeData;
    std::vector<::InventoryItemUpgradeData> InventoryItemUpgradeData;
    std::vector<::StaticAttributesDisplayTextData> StaticAttributesDisplayTextData;
    std::vector<::ItemStartXPValues> ItemStartXPValues;
    std::vector<::LeaderboardEventReward> LeaderboardEventRewards;
    std::vector<::ChallengeEvent> ChallengeEvent;
    std::vector<::ChallengeEventItems> ChallengeEventItems;
    std::vector<::ChallengeEventRewards> ChallengeEventRewards;
    std::vector<::ShopEventItems> ShopEventItems;
    std::vector<::LevelData> WeekendEventLevelData;
    std::vector<::LevelSettings> WeekendEventLevelSettings;
    std::vector<::TuningCostData> EventTuningCostData;
    std::vector<::RaceRivalData> EventRivalFunnelData;
    std::vector<::CustomerGarageData> CustomerGarageData;
    std::vector<::LevelData> DungeonLevelData;
    std::vector<::UpgradeData> DungeonLevelUpgradeData;
    std::vector<::DungeonLevelRewardData> DungeonLevelRewardData;
    std::vector<::DungeonFunnelData> DungeonFunnelData;
    std::vector<::LevelSettings> DungeonLevelSettings;
    std::vector<::TuningCostData> DungeonTuningCostData;
    std::vector<::CarQuestUpgradeData> DungeonQuestUpgradeData;
    std::vector<::DailyMissionItems> DailyMissionItems;
    std::vector<::DailyMissionMapping> DailyMissionMappings;
    std::vector<::DailyMissionPinPointExcelData> DailyMissionPinPointData;
    std::vector<::AutopilotTierUpgradeData> AutopilotTierUpgradeData;
    std::vector<::AutopilotUpgradeConfigData> AutopilotUpgradeConfigData;
    std::vector<::RaceRivalData> CollectionBookRivalFunnelData;
    std::vector<::CollectionBookRewardExcelData> CollectionBookRewardData;
    FIELDS(LevelData, LevelSettings, LevelSettings_ER_A, LevelSettings_ECO_A, LevelSettings_ECO_B,
           LevelSettings_ID_D, CustomerGarageLevelSettings, TuningData, TuningData_B, Tunings_ChestTierA,
           Tunings_ChestTierB, CustomizationTierData, CustomizationTierData_B, TuningCostData,
           TuningCostData_B, ArcadeTuningCostData, LevelUpgradeData, EventLevelUpgradeData, QuestUpgradeData,
           QuestUpgradeData_ER_A, QuestUpgradeData_ECO_A, QuestUpgradeData_ID_D, CustomerGarageQuests,
           QuestEventUpgradeData, VaultUpgradeData, VaultDescriptionData, VaultUnlockData, PlayerUpgradeData,
           LevelRewardsData, CustomerGarageLevelRewardsData, CustomerData, TestUpgradeData, PerkBuildData,
           PerkLevelData, PerkEffectData, PerkManipulationData, PerkProgressData, RaceFunnelData,
           MoneyRaceFunnelData, MoneyRaceFunnelData_A, MoneyRaceFunnelData_B, RivalFunnelData,
           ContractGarageRivalFunnelData, RivalRaceCompletionRewardData, QuestExcelData, QuestExcelData_ER_A,
           DriverUpgradeData, DriverUpgradeBaseMultiplierData, CardUpgradeData, CardUpgradeBaseValueData,
           CardDropData, CardCollectionData, SevenDayQuestData, SevenDayQuestData_B, SevenDayPinPointData,
           ItemData, DynamicAttributeData, InventoryItemUpgradeData, StaticAttributesDisplayTextData,
           ItemStartXPValues, LeaderboardEventRewards, ChallengeEvent, ChallengeEventItems,
           ChallengeEventRewards, ShopEventItems, WeekendEventLevelData, WeekendEventLevelSettings,
           EventTuningCostData, EventRivalFunnelData, CustomerGarageData, DungeonLevelData,
           DungeonLevelUpgradeData, DungeonLevelRewardData, DungeonFunnelData, DungeonLevelSettings,
           DungeonTuningCostData, DungeonQuestUpgradeData, DailyMissionItems, DailyMissionMappings,
           DailyMissionPinPointData, AutopilotTierUpgradeData, AutopilotUpgradeConfigData,
           CollectionBookRivalFunnelData, CollectionBookRewardData)

    /// Where a row of a table stands, for messages: "tables/LevelData.csv:12". For a table itself, its file.
    std::string PlaceOf(const void* where) const;
    /// The file of a row whose table has no column for a field; empty when it has one.
    std::string FileWithout(std::string_view field, const void* row) const;

private:
    struct Table {
        std::string file;
        const void* rows;
        size_t rowSize;
        std::vector<uint32_t> lines;
        std::vector<std::string> columns;
    };
    void Read(const Json& content, DataReader& reader) override;
    std::string FileOf(std::string_view table) const;
    /// A row's table and its index there; none when it is no row.
    std::pair<const Table*, size_t> TableOf(const void* row) const;

    std::vector<Table> tables;
};
