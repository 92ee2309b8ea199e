#pragma once
#include "backend/records/Values.h"
#include "platform/data/Enum.h"

namespace VessikFramework {

/// Why the backend refuses something. In messages it is a number.
ENUM(ErrorReason, ERROR_REASON_UNSPECIFIED, USERNAME_TAKEN = 100, USERNAME_INVALID, GUILD_NAME_INVALID = 200,
     GUILD_FULL, GUILD_NOT_FOUND, GUILD_USER_HAS_GUILD, GUILD_USER_IS_SUPERADMIN, GUILD_NAME_TAKEN,
     GUILD_USER_ALREADY_REQUESTED, GUILD_USER_HAS_NO_GUILD, GUILD_USER_NOT_IN_THIS_GUILD,
     GUILD_TOO_MANY_APPLICATIONS, USER_BANNED = 300, ACCOUNT_DELETING)

struct ErrorInfo {
    std::optional<ErrorReason> Reason;
    FIELDS(Reason)
};

/// The answer to a call that failed.
struct Status {
    Int Code;
    String Message;
    List<ErrorInfo> Details;
    FIELDS(Code, Message, Details)
};

}  // namespace VessikFramework
