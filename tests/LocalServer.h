/*
 * Answers HTTP requests on a loopback port, on a thread of its own that serves one connection
 * after another: it reads until the request is whole, calls the answer function, writes and
 * closes. The socket listens before the constructor returns, so `url` works at once.
 */
#pragma once
#include <arpa/inet.h>
#include <gtest/gtest.h>
#include <sys/socket.h>
#include <unistd.h>

#include <csignal>
#include <cstdlib>
#include <functional>
#include <string>
#include <thread>
#include <vector>

#include "platform/text/Format.h"

/// A web server on this machine. It answers each request with the text that a function makes of it, and keeps
/// silent where that is empty.
class LocalServer {
public:
    using Answer = std::function<std::string(const std::string& request)>;

    explicit LocalServer(Answer answer) : answer(std::move(answer)) {
        // Clients that honour this variable connect directly, even where a proxy is set.
        setenv("no_proxy", "*", 1);
        // Writing to a client that has hung up would otherwise kill the process.
        signal(SIGPIPE, SIG_IGN);
        sockaddr_in address{.sin_family = AF_INET, .sin_addr = {htonl(INADDR_LOOPBACK)}};
        socklen_t length = sizeof address;
        // The port is left at 0, so the system picks a free one, which `getsockname` reads back
        // for the url.
        bind(listener, reinterpret_cast<sockaddr*>(&address), length);
        listen(listener, 16);
        getsockname(listener, reinterpret_cast<sockaddr*>(&address), &length);
        url = Text::Format("http://127.0.0.1:{0}", ntohs(address.sin_port));
        thread = std::thread(&LocalServer::Run, this);
    }
    ~LocalServer() {
        // Makes the waiting `accept` fail, which ends the thread. The sockets are closed only
        // after the join, when nobody uses them any more.
        shutdown(listener, SHUT_RDWR);
        thread.join();
        close(listener);
        for (int silent : silents) close(silent);
    }

    /// A whole answer. Headers end with "\r\n" each.
    static std::string Reply(std::string_view status, const std::string& body,
                             std::string_view headers = {}) {
        return Text::Format("HTTP/1.1 {0}\r\nContent-Length: {1}\r\n{2}\r\n{3}", status, body.size(), headers,
                            body);
    }

    std::string url;

private:
    static bool IsWhole(const std::string& request) {
        const size_t head = request.find("\r\n\r\n");
        if (head == request.npos) return false;
        constexpr std::string_view name = "\r\nContent-Length: ";
        const size_t length = request.find(name);
        // Without the header, `find` answers `npos`, which is not below `head`, so the body counts
        // as empty. With the head ending at 60 and a length of 5, the request is whole from 69
        // bytes on.
        const size_t body = length < head ? std::stoul(request.substr(length + name.size())) : 0;
        return request.size() >= head + 4 + body;
    }

    void Run() {
        for (int client; (client = accept(listener, nullptr, nullptr)) >= 0;) {
            std::string request;
            char block[4096];
            while (!IsWhole(request)) {
                const ssize_t count = read(client, block, sizeof block);
                if (count <= 0) break;
                request.append(block, count);
            }
            if (!IsWhole(request)) {  // who asked has gone
                close(client);
                continue;
            }
            // Runs on the server's thread, not the test's.
            std::string reply = answer(request);
            if (reply.empty()) {
                // Kept open, so the client goes on waiting instead of seeing the connection end.
                silents.push_back(client);
                continue;
            }
            // Goes right behind the status line, so a reply needs one that ends with "\r\n".
            reply.insert(reply.find("\r\n") + 2, "Connection: close\r\n");
            EXPECT_GT(write(client, reply.data(), reply.size()), 0);
            close(client);
        }
    }

    const Answer answer;
    const int listener = socket(AF_INET, SOCK_STREAM, 0);
    std::vector<int> silents;
    std::thread thread;
};
