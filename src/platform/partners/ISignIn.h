#pragma once
#include <string>

#include "platform/data/Enum.h"
#include "platform/data/Fields.h"
#include "platform/tasks/Task.h"

struct SignInSettings {
    std::string appId;
    std::string webClientId;
    FIELDS(appId, webClientId)
};

ENUM(SignInStatus, Success, Error, Cancelled)

/// Signs the player in with the device's account for games.
class ISignIn {
public:
    virtual ~ISignIn() = default;
    virtual SignInSettings Settings() const = 0;
    virtual void Activate() = 0;
    virtual Task<SignInStatus> SignIn() = 0;
    /// A code with which our server can ask who the player is. It serves once, and is empty when there is
    /// none.
    virtual Task<std::string> GetServerCode() = 0;
};
