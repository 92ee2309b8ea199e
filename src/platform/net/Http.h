#pragma once
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "platform/data/Enum.h"
#include "platform/tasks/Wait.h"

struct HttpHeader {
    std::string name, value;
};

struct HttpRequest {
    std::string method = "GET";
    std::string url;  // http or https; sent as it is, also with ".." in it
    std::vector<HttpHeader> headers;
    std::string body;
    double timeout = 30;          // real seconds until the reply must be complete
    size_t mostBytes = 16 << 20;  // of the reply's body, unpacked
    int mostRedirects = 5;        // with 0, a redirect is the reply itself
};

/// What kept a reply from arriving whole.
ENUM(HttpError, None, BadAddress, NoConnection, CertificateRefused, TimedOut, TooLarge, Broken)

struct HttpReply {
    /// A complete reply with a status of 200 to 299.
    bool IsSuccess() const { return error == HttpError::None && status / 100 == 2; }
    /// Why it is none, for the log: "TimedOut", "status 404".
    std::string Problem() const;
    /// The value of a header, whose name may be in capital or small letters; empty when there is none.
    std::string_view Header(std::string_view name) const;

    HttpError error = HttpError::None;
    int status = 0;
    std::vector<HttpHeader> headers;
    std::string body;
};

/// A request under way. It ends with the wait: a cancelled one is broken off.
class HttpWait : public Wait {
public:
    HttpWait(HttpRequest request, CancelToken token);
    ~HttpWait();
    HttpReply await_resume();

private:
    bool Enqueue(TaskPromise& task) override;
    bool IsOver() override;
    std::unique_ptr<struct HttpTransfer> transfer;
};

/// Requests, each from a task: `HttpReply reply = co_await Http::Send({.url = address}, token);`
namespace Http {
/// Sends the request and waits for the reply. All that can go wrong is told by the reply.
inline HttpWait Send(HttpRequest request, CancelToken token = {}) {
    return {std::move(request), std::move(token)};
}

/// Moves all requests on, once a frame, and the tasks whose reply is there. In virtual time, where a thousand
/// frames pass before a server can answer, the frame waits here until each reply is complete or its time is
/// up. So a request takes one frame, whatever the machine, and time-outs mean the same as in the window.
void Poll();
/// For the window: frames take real time, and none waits for a reply.
void UseRealTime();
}  // namespace Http
