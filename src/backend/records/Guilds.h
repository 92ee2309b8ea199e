/*
 * Holds the messages for guilds: their profiles, members, roles and applications to join. Lists
 * that come in pages carry a Next_cursor, which the matching request also has, so that a caller
 * can pass it on to go further.
 */
#pragma once
#include "backend/records/Accounts.h"
#include "backend/records/Values.h"

namespace VessikFramework {

ENUM(GuildMemberRole, UNSPECIFIED, SUPERADMIN, ADMIN, MEMBER)

struct Guild {
    String Id, Creator_id, Name, Description, Avatar_url;
    Bool Open;
    Int Member_count, Max_member_count;
    String Lang_tag;
    Time Create_time, Update_time;
    String Realm_id;
    FIELDS(Id, Creator_id, Name, Description, Avatar_url, Open, Member_count, Max_member_count, Lang_tag,
           Create_time, Update_time, Realm_id)
};

// Serves both to create a guild and, through the alias below, to change its profile, so a member
// added here enters both messages.
struct CreateGuildRequest {
    String Name, Description, Avatar_url, Lang_tag;
    Bool Open;
    FIELDS(Name, Description, Avatar_url, Lang_tag, Open)
};

using UpdateGuildProfileRequest = CreateGuildRequest;

struct ListGuildsRequest {
    String Name, Next_cursor;
    Int Limit;
    String Lang_tag;
    FIELDS(Name, Next_cursor, Limit, Lang_tag)
};

struct GuildList {
    List<Guild> Guilds;
    // May be missing like any other member, so test it before asking for more.
    String Next_cursor;
    FIELDS(Guilds, Next_cursor)
};

struct GuildMember {
    // Names the user and the guild by id only, whereas GuildUser carries the whole user record and
    // no guild.
    String User_id, Guild_id;
    std::optional<GuildMemberRole> Role;
    Time Joined_at;
    FIELDS(User_id, Guild_id, Role, Joined_at)
};

struct GuildUser {
    // Qualified for the same reason as Device in the accounts: member and type share a name.
    std::optional<VessikFramework::User> User;
    std::optional<GuildMemberRole> Role;
    Time Joined_at;
    FIELDS(User, Role, Joined_at)
};

struct GuildMembersList {
    List<GuildUser> Members;
    FIELDS(Members)
};

struct ChangeGuildRoleBody {
    // The body has no member for the guild or the user, so the caller must name them outside it.
    std::optional<GuildMemberRole> Role;
    FIELDS(Role)
};

struct TransferGuildOwnershipBody {
    String User_id;
    FIELDS(User_id)
};

struct JoinGuildRequest {
    String Guild_id;
    FIELDS(Guild_id)
};

struct LeaveGuildRequest {
    String Guild_id;
    FIELDS(Guild_id)
};

struct KickMembersRequest {
    String Guild_id;
    List<std::string> Member_user_ids;
    FIELDS(Guild_id, Member_user_ids)
};

struct GuildApplication {
    String User_id, Guild_id;
    Time Applied_at;
    FIELDS(User_id, Guild_id, Applied_at)
};

struct ListGuildApplicationsBody {
    String Next_cursor;
    Int Limit;
    FIELDS(Next_cursor, Limit)
};

struct GuildApplicationList {
    List<GuildApplication> Applications;
    String Next_cursor;
    FIELDS(Applications, Next_cursor)
};

}  // namespace VessikFramework
