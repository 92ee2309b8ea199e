#pragma once
#include "platform/time/DateTime.h"
#include "quests/daily/DailyMissionDataSo.h"

namespace DailyMission {

/// What is kept of the daily missions. The cloud save follows all of it.
class SaveSystem {
public:
    static void SaveMissionPool(const DailyMissionPool& pool);
    static DailyMissionPool LoadMissionPool();

    static void SavePinPointDatas(const std::vector<SevenDayChallenge::PinPointConfig>& pinPoints);
    static void LoadPinPointDatas(std::vector<SevenDayChallenge::PinPointConfig>& pinPoints);

    // No date where none was saved, or one that can't be read.

    static void SaveLastRefreshDate(DateTime date);
    static DateTime LoadLastRefreshDate();
    static void SaveMissionStartDate(DateTime date);
    static DateTime LoadMissionStartDate();
    static void SaveLastWeekStartDate(DateTime date);
    static DateTime LoadLastWeekStartDate();

    static void SaveCollectedXp(int xp);
    static int LoadCollectedXp();
    static void SaveMissionStarted(bool started);
    static bool LoadMissionStarted();

    static void ResetData();
};

}  // namespace DailyMission
