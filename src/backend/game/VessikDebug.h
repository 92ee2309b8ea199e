#pragma once

/// The backend's values and actions in the debug console.
namespace VessikDebug {

/// Set to 1, the log tells also what goes well, from the next start on.
constexpr auto LogsEnabledPrefsKey = "VessikLogsEnabled";

void Register();

}  // namespace VessikDebug
