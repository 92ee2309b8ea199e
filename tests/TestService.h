#pragma once
#include <algorithm>
#include <chrono>
#include <map>
#include <mutex>
#include <string>
#include <vector>

#include "LocalServer.h"
#include "platform/net/Gzip.h"
#include "platform/text/Letters.h"

/// A web service on this machine that answers as a test tells it to, also late, cut off or never:
///
///     TestService service;
///     service.On("POST /login", {{.body = R"({"token":"a"})"}});
///     service.On("PUT /save", {{.status = 503, .body = "<html>"}, {}});  // is out of order once
///     ...
///     EXPECT_EQ(service.Bodies("PUT /save").size(), 2);
class TestService {
public:
    struct Answer {
        int status = 200;
        std::string body = "{}";
        std::string headers;  // each with its "\r\n"
        double delay = 0;     // real seconds
        bool isCut = false;   // breaks off before its end
        bool isSilent = false;
    };
    struct Request {
        std::string route;  // "PUT /save?slot=1"
        std::string head;
        std::string body;  // unpacked

        /// All values of a header, each with a comma behind it.
        std::string Header(std::string_view name) const {
            std::string values;
            const std::string lines = Text::ToLower(head), start = Text::ToLower(name) + ": ";
            for (size_t line = lines.find("\r\n"); line != lines.npos; line = lines.find("\r\n", line + 2)) {
                if (lines.compare(line + 2, start.size(), start) != 0) continue;
                const size_t value = line + 2 + start.size();
                values += head.substr(value, head.find("\r\n", value) - value) + ",";
            }
            return values;
        }
    };

    /// What a route answers from now on, one after the other; the last one stays. "" stands for all routes
    /// that are not told; without it they answer 404.
    void On(const std::string& route, std::vector<Answer> answers) {
        Decide(route, [answers = std::move(answers), next = size_t(0)](const Request&) mutable {
            return answers[std::min(next++, answers.size() - 1)];
        });
    }
    /// The same by what is asked. The function runs on the service's own thread.
    void Decide(const std::string& route, std::function<Answer(const Request&)> answer) {
        const std::lock_guard lock(mutex);
        routes[route] = std::move(answer);
    }

    /// All that came so far, or what came to one route.
    std::vector<Request> Requests(std::string_view route = {}) const {
        const std::lock_guard lock(mutex);
        std::vector<Request> found;
        for (const Request& request : requests) {
            if (route.empty() || request.route == route) found.push_back(request);
        }
        return found;
    }
    std::vector<std::string> Bodies(std::string_view route) const {
        std::vector<std::string> bodies;
        for (const Request& request : Requests(route)) bodies.push_back(request.body);
        return bodies;
    }

private:
    std::string Handle(const std::string& text) {
        const Answer answer = Next(Read(text));
        if (answer.isSilent) return "";
        std::this_thread::sleep_for(std::chrono::duration<double>(answer.delay));
        const std::string reply =
            LocalServer::Reply(std::to_string(answer.status), answer.body, answer.headers);
        return answer.isCut ? reply.substr(0, reply.size() - 1) : reply;
    }

    static Request Read(const std::string& text) {
        const size_t end = text.find("\r\n\r\n");
        Request request{text.substr(0, text.find(" HTTP/")), text.substr(0, end + 2), text.substr(end + 4)};
        if (request.Header("Content-Encoding") == "gzip,")
            request.body = Gzip::Decompress(request.body, 64 << 20).value_or("damaged");
        return request;
    }

    Answer Next(Request request) {
        const std::lock_guard lock(mutex);
        requests.push_back(std::move(request));
        auto route = routes.find(requests.back().route);
        if (route == routes.end()) route = routes.find("");
        return route == routes.end() ? Answer{.status = 404} : route->second(requests.back());
    }

    mutable std::mutex mutex;  // the server has a thread of its own
    std::map<std::string, std::function<Answer(const Request&)>> routes;
    std::vector<Request> requests;
    const LocalServer server{[this](const std::string& text) { return Handle(text); }};

public:
    const std::string& url = server.url;
};
