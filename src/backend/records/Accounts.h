/*
 * Holds the messages for signing in by device, Game Center or Play Games, for renewing a session
 * and for reading and changing users. They are plain data: each lists its members in FIELDS, and a
 * member left out there would not be among the declared fields.
 */
#pragma once
#include "backend/records/Values.h"
#include "platform/data/Enum.h"

namespace VessikFramework {

ENUM(DevicePlatform, PLATFORM_UNSPECIFIED, PLATFORM_IOS, PLATFORM_ANDROID)

struct Device {
    String Id;
    std::optional<DevicePlatform> Platform;
    FIELDS(Id, Platform)
};

struct AuthenticateDeviceRequest {
    // The type is qualified because the member bears the same name and would otherwise hide it.
    std::optional<VessikFramework::Device> Device;
    // Has three states: unset is not sent at all, which differs from an explicit false.
    Bool Create;
    FIELDS(Device, Create)
};

struct AccountGameCenter {
    // Even Timestamp_seconds is a text, so a number has to be turned into digits first.
    String Player_id, Bundle_id, Timestamp_seconds, Salt, Signature, Public_key_url;
    FIELDS(Player_id, Bundle_id, Timestamp_seconds, Salt, Signature, Public_key_url)
};

struct AuthenticateGameCenterRequest {
    std::optional<AccountGameCenter> Account;
    Bool Create;
    FIELDS(Account, Create)
};

struct AccountPlayGames {
    String Auth_code;
    FIELDS(Auth_code)
};

struct AuthenticatePlayGamesRequest {
    std::optional<AccountPlayGames> Account;
    Bool Create;
    FIELDS(Account, Create)
};

struct SessionRefreshRequest {
    String Token;
    FIELDS(Token)
};

struct Session {
    Bool Created;
    String Access_token, Refresh_token, User_id;
    FIELDS(Created, Access_token, Refresh_token, User_id)
};

struct User {
    String Id, Username, Display_name, Avatar_url, Google_playgames_id, Apple_gamecenter_id, Realm_id;
    Bool Banned;
    FIELDS(Id, Username, Display_name, Avatar_url, Google_playgames_id, Apple_gamecenter_id, Realm_id, Banned)
};

struct UpdateUserRequest {
    String Username, Display_name;
    FIELDS(Username, Display_name)
};

struct GetUsersRequest {
    // Only the list as a whole can be missing; the ids in it are plain strings.
    List<std::string> Ids;
    FIELDS(Ids)
};

struct GetUsersResponse {
    List<User> Users;
    FIELDS(Users)
};

}  // namespace VessikFramework
