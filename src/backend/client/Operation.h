#pragma once
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "platform/data/Json.h"
#include "platform/data/Records.h"
#include "platform/net/Http.h"
#include "platform/tasks/Task.h"
#include "platform/time/DateTime.h"

namespace VessikFramework {

class VessikClient;

/// A call on its way into a request.
struct ApiCall {
    std::string_view method, path;
    std::vector<std::optional<std::string>> parameters{};
    std::string body{};

    void Add(std::string parameter) { parameters.emplace_back(std::move(parameter)); }
    void Add(std::optional<std::string> parameter) { parameters.push_back(std::move(parameter)); }
    void Add(std::optional<DateTime> time) {
        parameters.push_back(time ? std::optional(time->Format("yyyy-MM-ddTHH:mm:ss")) : std::nullopt);
    }
    template <IsDescribed Record>
    void Add(const Record& record) {
        body = WriteMessage(record);
    }
};

struct ApiReply : HttpReply {
    bool isText = false;  // errors tell it
};

/// Throws a `RequestError` when nobody answers.
Task<ApiReply> SendAsync(const VessikClient& client, ApiCall call, CancelToken token);
/// Throws `ApiException<Status>` when the backend refused, and `ApiException<>` when its answer makes no
/// sense.
void ReadAnswer(const ApiReply& reply, const Type& type, void* answer);

ENUM(Method, GET, POST, PUT, DELETE)

/// One thing that the backend can do: `Post<Session(AuthenticateDeviceRequest)>`. It is called like a method,
/// also with a cancel token behind the rest: `co_await client.GetLeaderboardAsync("weekly")`.
template <Method method, class Call>
class Operation;

template <Method method, class Answer, class... Args>
class Operation<method, Answer(Args...)> {
public:
    /// The path tells where the parameters go: "v1/guilds/{}/members/{}/role", "v1/guild?guild_id".
    Operation(const VessikClient* client, std::string_view path) : client(client), path(path) {}

    Task<Answer> operator()(const Args&... args, CancelToken cancellationToken = {}) const {
        ApiCall call{NameOf(method), path};
        (call.Add(args), ...);
        return Run(SendAsync(*client, std::move(call), std::move(cancellationToken)));
    }

private:
    static Task<Answer> Run(Task<ApiReply> call) {
        Answer answer{};
        ReadAnswer(co_await call, typeOf<Answer>, &answer);
        co_return answer;
    }

    const VessikClient* const client;
    const std::string_view path;
};

template <class Call>
using Get = const Operation<Method::GET, Call>;
template <class Call>
using Post = const Operation<Method::POST, Call>;
template <class Call>
using Put = const Operation<Method::PUT, Call>;
template <class Call>
using Delete = const Operation<Method::DELETE, Call>;

}  // namespace VessikFramework
