#pragma once
#include <optional>
#include <string>
#include <variant>

#include "backend/client/ApiException.h"
#include "backend/records/Status.h"

namespace VessikFramework {

/// Why a call failed, for callers that show it to the player in words of their own.
struct VessikError {
    ErrorReason Reason{};
    std::string Message;

    static VessikError FromApi(const ApiException<Status>& error, std::string message) {
        const auto& details = error.Result.Details;
        const bool hasReason = details && !details->empty() && details->front().Reason;
        return {hasReason ? *details->front().Reason : ErrorReason{}, std::move(message)};
    }
    static VessikError FromApi(const ApiException<>&, std::string message) {
        return {{}, std::move(message)};
    }
    static VessikError FromMessage(std::string message) { return {{}, std::move(message)}; }  // spare
};

/// What came of a call, in place of an error that is thrown. `ApiResult<>` has no data.
template <class T = std::monostate>
struct ApiResult {
    T Data{};
    std::optional<VessikError> Error;

    static ApiResult Ok(T data = {}) { return {std::move(data), {}}; }  // spare
    static ApiResult Fail(VessikError error) { return {{}, std::move(error)}; }
    static ApiResult FromException(const auto& error, std::string message) {  // spare
        return Fail(VessikError::FromApi(error, std::move(message)));
    }
    bool IsSuccess() const { return !Error; }
};

}  // namespace VessikFramework
