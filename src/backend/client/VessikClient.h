/*
 * Offers each backend call as a member that is called like a function. The arguments are collected
 * in an ApiCall, where strings and times fill the path's placeholders in order and a described
 * record becomes the body. SendAsync then adds the address and the token, and ReadAnswer fills the
 * declared answer type or throws. Address and token are read anew for each call, so a change
 * applies to later calls. A call refers to the client without owning it, so the client has to
 * outlive it.
 */
#pragma once
#include "backend/client/Operation.h"
#include "backend/client/WebRequestHandler.h"
#include "backend/records/Accounts.h"
#include "backend/records/Guilds.h"
#include "backend/records/Leaderboards.h"
#include "backend/records/Notifications.h"
#include "backend/records/Rpc.h"
#include "backend/records/Storage.h"

namespace VessikFramework {

/// All that the backend can do. Answers without a record of their own are any JSON value. Nothing is tried
/// twice and nothing logged: that is up to the caller.
class VessikClient {
public:
    VessikClient(std::string url, WebRequestHandler handler);
    // Each operation holds a pointer to its client, so those of a copy would go on using the
    // address and token of the client they were copied from. This rules out moving, too.
    VessikClient(const VessikClient&) = delete;

    const std::string& BaseUrl() const { return baseUrl; }
    /// It gets a slash at its end if it has none.
    void SetBaseUrl(std::string url);
    const WebRequestHandler Handler;
    /// Of the player who is signed in; empty before.
    std::string AccessToken;
    /// Whether errors tell the answer's text, and so does the log, where it may show a player's tokens.
    bool ReadResponseAsString = false;  // spare

    using Id = std::string;

    // The player's account.

    Delete<Json()> DeleteAccountAsync{this, "v1/account"};
    // Paths are kept as views, so they have to be literals or other text that outlives the client.
    // They begin without a slash because the base URL ends with one.
    Post<Session(AuthenticateDeviceRequest)> AuthenticateDeviceAsync{this, "v1/account/authenticate/device"};
    Post<Session(AuthenticateGameCenterRequest)> AuthenticateGameCenterAsync{
        this, "v1/account/authenticate/gamecenter"};
    Post<Session(AuthenticatePlayGamesRequest)> AuthenticatePlayGamesAsync{
        this, "v1/account/authenticate/playgames"};
    Get<GuildMember()> GetGuildMembershipAsync{this, "v1/account/guild-membership"};
    // A Json answer still has to hold something: ReadAnswer throws on an empty body or null, so an
    // empty object is the least that counts as success.
    Post<Json(AccountGameCenter)> LinkGameCenterAsync{this, "v1/account/link/gamecenter"};
    Post<Json(AccountPlayGames)> LinkPlayGamesAsync{this, "v1/account/link/playgames"};
    // Reading and changing the profile share one address; only the method tells them apart.
    Get<User()> GetProfileAsync{this, "v1/account/profile"};
    Put<User(UpdateUserRequest)> UpdateProfileAsync{this, "v1/account/profile"};
    // If the client still has an access token, it goes along in the header here as with any other
    // call.
    Post<Session(SessionRefreshRequest)> SessionRefreshAsync{this, "v1/account/session/refresh"};
    Post<Json(AccountGameCenter)> UnlinkGameCenterAsync{this, "v1/account/unlink/gamecenter"};
    Post<Json(AccountPlayGames)> UnlinkPlayGamesAsync{this, "v1/account/unlink/playgames"};

    // Guilds.

    Get<Guild(std::optional<Id>)> GetGuildAsync{this, "v1/guild?guild_id"};
    Post<Guild(CreateGuildRequest)> CreateGuildAsync{this, "v1/guilds"};
    // The argument becomes the whole body. SendAsync throws when it is written as null, while an
    // empty object passes.
    Post<GuildApplicationList(Json)> ListUserGuildApplicationsAsync{this, "v1/guilds/applications"};
    Post<Json(JoinGuildRequest)> JoinGuildAsync{this, "v1/guilds/join"};
    Post<Json(KickMembersRequest)> KickGuildMembersAsync{this, "v1/guilds/kick"};
    Post<Json(LeaveGuildRequest)> LeaveGuildAsync{this, "v1/guilds/leave"};
    Post<GuildList(ListGuildsRequest)> ListGuildsAsync{this, "v1/guilds/list"};
    Put<Guild(UpdateGuildProfileRequest)> UpdateGuildProfileAsync{this, "v1/guilds/profile"};
    // Both ids are plain strings, so the compiler doesn't notice when they are swapped: the guild
    // comes first, then the application. "g1" and "a2" give v1/guilds/g1/applications/a2/accept,
    // and the time follows as the query, to the second and without a zone.
    Post<Json(Id, Id, Time)> AcceptGuildApplicationAsync{
        this, "v1/guilds/{}/applications/{}/accept?application.applied_at"};
    Post<Json(Id, Id, Time)> RejectGuildApplicationAsync{
        this, "v1/guilds/{}/applications/{}/reject?application.applied_at"};
    Delete<Json(Id)> DeleteGuildAsync{this, "v1/guilds/{}"};
    Post<GuildApplicationList(Id, ListGuildApplicationsBody)> ListGuildApplicationsAsync{
        this, "v1/guilds/{}/applications"};
    Post<GuildMembersList(Id)> ListGuildMembersAsync{this, "v1/guilds/{}/members"};
    // With "g1", "m2" and a body, this posts the body to v1/guilds/g1/members/m2/role. The record
    // takes no placeholder.
    Post<Json(Id, Id, ChangeGuildRoleBody)> ChangeGuildRoleAsync{this, "v1/guilds/{}/members/{}/role"};
    Post<Json(Id, TransferGuildOwnershipBody)> TransferGuildOwnershipAsync{this,
                                                                           "v1/guilds/{}/ownership/transfer"};

    // Leaderboards.

    Post<LeaderboardList(ListRealmLeaderboardsRequest)> ListLeaderboardsAsync{this, "v1/leaderboards/list"};
    Post<LeaderboardRewardList(ListLeaderboardRewardsRequest)> ListLeaderboardRewardsAsync{
        this, "v1/leaderboards/rewards"};
    Get<Leaderboard(Id)> GetLeaderboardAsync{this, "v1/leaderboards/{}"};
    Post<LeaderboardRecord(Id, WriteLeaderboardRecordBody)> WriteLeaderboardRecordAsync{this,
                                                                                        "v1/leaderboards/{}"};
    Post<LeaderboardRecordList(Id, ListLeaderboardRecordsAroundOwnerBody)>
        ListLeaderboardRecordsAroundOwnerAsync{this, "v1/leaderboards/{}/around"};
    Post<LeaderboardGuildList(Id, ListLeaderboardGuildsBody)> ListLeaderboardGuildsAsync{
        this, "v1/leaderboards/{}/guilds"};
    Post<LeaderboardGuildList(Id, ListLeaderboardGuildsAroundBody)> ListLeaderboardGuildsAroundAsync{
        this, "v1/leaderboards/{}/guilds/around"};
    // Names the leaderboard only. Nothing in the call but the access token tells whose record is
    // meant.
    Delete<Json(Id)> DeleteLeaderboardRecordAsync{this, "v1/leaderboards/{}/records"};
    Post<LeaderboardRecordList(Id, ListLeaderboardRecordsBody)> ListLeaderboardRecordsAsync{
        this, "v1/leaderboards/{}/records"};
    Post<LeaderboardReward(Id, ClaimLeaderboardRewardBody)> ClaimLeaderboardRewardAsync{
        this, "v1/leaderboards/{}/rewards/claim"};

    // Notifications, procedures, stored objects, other players.

    Put<Json(DeleteNotificationsRequest)> DeleteNotificationsAsync{this, "v1/notifications/delete"};
    Post<NotificationList(GetNotificationsRequest)> GetNotificationsAsync{this, "v1/notifications/get"};
    Post<NotificationList(ListNotificationsRequest)> ListNotificationsAsync{this, "v1/notifications/list"};
    // The id is escaped into the path; "." and ".." end in an invalid_argument.
    Post<RPCResponse(Id, CallRPCBody)> CallRPCAsync{this, "v1/rpc/{}"};
    // POST reads and PUT writes at this address, so changing the alias would turn one into the
    // other.
    Post<ReadStorageObjectsResponse(ReadStorageObjectsRequest)> ReadStorageObjectsAsync{this, "v1/storage"};
    Put<WriteStorageObjectsResponse(WriteStorageObjectsRequest)> WriteStorageObjectsAsync{this, "v1/storage"};
    // A PUT, since what to delete is told in the body and not in the path.
    Put<Json(DeleteStorageObjectsRequest)> DeleteStorageObjectsAsync{this, "v1/storage/delete"};
    Post<ListStorageObjectsResponse(ListStorageObjectsRequest)> ListStorageObjectsAsync{this,
                                                                                        "v1/storage/list"};
    Post<GetUsersResponse(GetUsersRequest)> GetUsersAsync{this, "v1/users"};

private:
    // Empty, or with a slash at its end: AddressOf appends paths to it without adding one.
    std::string baseUrl;
};

}  // namespace VessikFramework
