#pragma once
#include <exception>
#include <stdexcept>
#include <string>

#include "platform/net/Http.h"

namespace VessikFramework {

template <class Answer = void>
class ApiException;

/// A call that was answered, but not with what it asked for.
template <>
class ApiException<void> : public std::runtime_error, public std::nested_exception {
public:
    ApiException(const std::string& message, const HttpReply& reply)
        : runtime_error(message + "\n\nStatus: " + std::to_string(reply.status) + "\nResponse: \n" +
                        reply.body.substr(0, 512)),
          StatusCode(reply.status),
          Response(reply.body),
          Headers(reply.headers) {}

    const int StatusCode;
    const std::string Response;             // spare; empty unless the client reads answers as texts
    const std::vector<HttpHeader> Headers;  // spare

    friend std::string ToText(const ApiException& error) {  // spare
        return "HTTP Response: \n\n" + error.Response + "\n\n" + error.what();
    }
};

/// The same with what the service said about it: `ApiException<Status>`.
template <class Answer>
class ApiException : public ApiException<> {
public:
    ApiException(const std::string& message, const HttpReply& reply, Answer result)
        : ApiException<>(message, reply), Result(std::move(result)) {}

    const Answer Result;
};

/// The status of the answer that an error, or what caused it, is about; 0 when there was none.
int StatusOf(const std::exception_ptr& error);

}  // namespace VessikFramework
