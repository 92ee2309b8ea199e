/*
 * Holds the messages for leaderboards: their definitions, the records of players and of guilds,
 * and the rewards. Requests come in two shapes, one that pages through a board with a cursor and
 * one that asks for the surroundings of an owner or guild and has no cursor. Period_end appears in
 * records, requests and rewards alike.
 */
#pragma once
#include "backend/records/Values.h"
#include "platform/data/Enum.h"

namespace VessikFramework {

ENUM(LeaderboardSortOrder, LEADERBOARD_SORT_ORDER_ASC, LEADERBOARD_SORT_ORDER_DESC)

ENUM(LeaderboardOperator, LEADERBOARD_OPERATOR_BEST, LEADERBOARD_OPERATOR_SET, LEADERBOARD_OPERATOR_INCREMENT,
     LEADERBOARD_OPERATOR_DECREMENT)

struct LeaderboardRewardTier {
    // These are numbers, while Rank in a record is a text, so convert before comparing the two.
    Int Rank_from, Rank_to;
    String Payload;
    FIELDS(Rank_from, Rank_to, Payload)
};

struct Leaderboard {
    String Id, Realm_id;
    Bool Authoritative;
    // Written out in full because the short names in Values.h cover only texts, flags, numbers,
    // times and lists.
    std::optional<LeaderboardSortOrder> Sort_order;
    std::optional<LeaderboardOperator> Operator;
    String Reset_schedule, Metadata;
    Time Create_time, Next_reset;
    List<LeaderboardRewardTier> Reward_tiers;
    FIELDS(Id, Realm_id, Authoritative, Sort_order, Operator, Reset_schedule, Metadata, Create_time,
           Next_reset, Reward_tiers)
};

struct ListRealmLeaderboardsRequest {
    String Cursor;
    Int Limit;
    FIELDS(Cursor, Limit)
};

struct LeaderboardList {
    List<Leaderboard> Leaderboards;
    String Next_cursor;
    FIELDS(Leaderboards, Next_cursor)
};

// Scores and ranks are whole numbers, but come and go as texts.

struct LeaderboardRecord {
    // Convert scores before ordering them: as texts, "9" would come after "10".
    String Leaderboard_id, Owner_id, Username, Display_name, Avatar_url, Score, Subscore;
    Int Num_score;
    String Rank, Metadata;
    Time Period_end;
    FIELDS(Leaderboard_id, Owner_id, Username, Display_name, Avatar_url, Score, Subscore, Num_score, Rank,
           Metadata, Period_end)
};

struct WriteLeaderboardRecordBody {
    // The scores are texts here too, so a caller formats the whole number before setting it.
    String Score, Subscore, Metadata;
    FIELDS(Score, Subscore, Metadata)
};

struct ListLeaderboardRecordsBody {
    Int Limit;
    String Cursor;
    // A list of no owners and a missing list are different values; only the missing one is left
    // out of the message.
    List<std::string> Owner_ids;
    Time Period_end;
    FIELDS(Limit, Cursor, Owner_ids, Period_end)
};

struct ListLeaderboardRecordsAroundOwnerBody {
    String Owner_id;
    Int Limit;
    Time Period_end;
    FIELDS(Owner_id, Limit, Period_end)
};

struct LeaderboardRecordList {
    // Two separate lists, and either can be missing without the other, so check each before
    // reading it.
    List<LeaderboardRecord> Records, Owner_records;
    String Next_cursor;
    FIELDS(Records, Owner_records, Next_cursor)
};

struct LeaderboardGuildRecord {
    String Leaderboard_id, Guild_id, Name, Display_name, Avatar_url, Score, Subscore;
    Int Member_count;
    String Rank;
    Time Period_end;
    // A whole player record inside the guild's, with its own Score and Rank; do not mix them up
    // with those of the guild.
    std::optional<LeaderboardRecord> Top_member;
    FIELDS(Leaderboard_id, Guild_id, Name, Display_name, Avatar_url, Score, Subscore, Member_count, Rank,
           Period_end, Top_member)
};

struct ListLeaderboardGuildsBody {
    Int Limit;
    String Cursor;
    List<std::string> Guild_ids;
    Time Period_end;
    FIELDS(Limit, Cursor, Guild_ids, Period_end)
};

struct ListLeaderboardGuildsAroundBody {
    String Guild_id;
    Int Limit;
    Time Period_end;
    FIELDS(Guild_id, Limit, Period_end)
};

struct LeaderboardGuildList {
    // Separate lists, as in LeaderboardRecordList, but of guild records.
    List<LeaderboardGuildRecord> Records, Guild_records;
    String Next_cursor;
    FIELDS(Records, Guild_records, Next_cursor)
};

struct LeaderboardReward {
    String Leaderboard_id, Owner_id, Rank, Score, Subscore, Payload;
    // Claimed_at is optional like the rest, so test that it is there before reading the time.
    Time Period_end, Claimed_at;
    FIELDS(Leaderboard_id, Owner_id, Rank, Score, Subscore, Payload, Period_end, Claimed_at)
};

struct ListLeaderboardRewardsRequest {
    Int Limit;
    String Cursor;
    FIELDS(Limit, Cursor)
};

struct LeaderboardRewardList {
    List<LeaderboardReward> Rewards;
    String Next_cursor;
    FIELDS(Rewards, Next_cursor)
};

struct ClaimLeaderboardRewardBody {
    Time Period_end;
    FIELDS(Period_end)
};

}  // namespace VessikFramework
