#pragma once
#include <stdexcept>

#include "platform/net/Http.h"
#include "platform/tasks/Task.h"

namespace VessikFramework {

/// A call that was not answered at all.
struct RequestError : std::runtime_error {
    using runtime_error::runtime_error;
};

/// Carries the client's requests to the backend.
class WebRequestHandler {
public:
    static constexpr size_t GzipThresholdBytes = 4096;  // from here on, bodies are packed

    /// In seconds, for each request.
    explicit WebRequestHandler(int timeout) : timeout(timeout) {}

    /// Whatever the status, an answer is an answer. Throws a `RequestError` when there is none.
    Task<HttpReply> SendAsync(HttpRequest request, CancelToken token) const;

private:
    const int timeout;
};

}  // namespace VessikFramework
