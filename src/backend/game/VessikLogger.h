#pragma once
#include <exception>
#include <string>
#include <string_view>

/// The backend's voice in the log.
namespace VessikLogger {

/// Whether it tells also what went well.
inline bool Enabled = false;

void Log(std::string_view message);
void Warn(std::string_view message);
/// For a catch block, with `std::current_exception()`. Answers the description, for who wants to keep it.
std::string Warn(std::string_view op, const std::exception_ptr& exception);

/// "kind=http type=ApiException status=401 code=16 ...": in fields, so that logs can be searched by them.
std::string Format(const std::exception_ptr& exception);

}  // namespace VessikLogger
