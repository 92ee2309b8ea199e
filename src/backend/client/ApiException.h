#pragma once
#include <exception>
#include <stdexcept>
#include <string>

namespace VessikFramework {

template <class Answer = void>
class ApiException;

/// A call that was answered, but not with what it asked for. The answer's text stays out of the message,
/// which is logged: it may hold a player's tokens.
template <>
class ApiException<void> : public std::runtime_error, public std::nested_exception {
public:
    ApiException(const std::string& message, int statusCode)
        : runtime_error(message + "\n\nStatus: " + std::to_string(statusCode) + "\nResponse: \n"),
          StatusCode(statusCode) {}

    const int StatusCode;
};

/// The same with what the service said about it: `ApiException<Status>`.
template <class Answer>
class ApiException : public ApiException<> {
public:
    ApiException(const std::string& message, int statusCode, Answer result)
        : ApiException<>(message, statusCode), Result(std::move(result)) {}

    const Answer Result;
};

/// The status of the answer that an error, or what caused it, is about; 0 when there was none.
int StatusOf(const std::exception_ptr& error);

}  // namespace VessikFramework
