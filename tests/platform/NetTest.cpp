/*
 * Runs the HTTP client against small servers on the loopback address, and checks the gzip and URL
 * helpers beside it. Answer picks a canned reply by path, and KeepingServer adds connections that
 * stay open between requests. Most requests go through ReplyTo, which starts a task and expects
 * one frame to finish it. The tests on background work, cancelling and real time hold the task
 * themselves, since they look at it while it is under way.
 */
#include <gtest/gtest.h>

#include <atomic>

#include "LocalServer.h"
#include "platform/app/Frame.h"
#include "platform/net/Gzip.h"
#include "platform/net/Http.h"
#include "platform/net/Url.h"
#include "platform/tasks/Waits.h"
#include "platform/time/Clock.h"

namespace {
/// Answers by the path of the request.
std::string Answer(const std::string& request) {
    const auto reply = LocalServer::Reply;
    // The path stands between the first two blanks: "GET /echo HTTP/1.1" gives "/echo".
    const size_t path = request.find(' ') + 1;
    const std::string name = request.substr(path, request.find(' ', path) - path);
    // The request comes back as the body, so a test can read exactly what was sent. The extra
    // blanks around the header value have to be trimmed by the client.
    if (name == "/echo") return reply("201 Created", request, "X-Kind:  echo \r\n");
    if (name == "/moved") return reply("302 Found", "", "Location: /echo\r\nX-Kind: moved\r\n");
    if (name == "/circle") return reply("302 Found", "", "Location: /circle\r\n");
    if (name == "/file") return reply("302 Found", "", "Location: file:///etc/hostname\r\n");
    if (name == "/packed")
        return reply("200 OK", Gzip::Compress(std::string(50'000, 'a')), "Content-Encoding: gzip\r\n");
    if (name == "/large")
        return reply("200 OK", Gzip::Compress(std::string(8 << 20, 'a')), "content-encoding: GZIP\r\n");
    if (name == "/unpackable") return reply("200 OK", "not packed", "Content-Encoding: gzip\r\n");
    // Promises 100 bytes and delivers 5.
    if (name == "/cut") return "HTTP/1.1 200 OK\r\nContent-Length: 100\r\n\r\nshort";
    if (name == "/silent") return "";
    return reply("404 Not Found", "nothing here", "");
}

// The coroutine keeps its own request, but reply is a reference and must outlive the task. Callers
// therefore declare the reply before the task.
Task<> Ask(HttpRequest request, HttpReply& reply, CancelToken token = {}) {
    reply = co_await Http::Send(request, token);
}

/// The reply to a request, which in virtual time takes one frame.
HttpReply ReplyTo(HttpRequest request) {
    HttpReply reply;
    const Task<> task = Ask(std::move(request), reply);
    // The request is under way but cannot be finished before a frame has run.
    EXPECT_TRUE(task.IsRunning());
    Frame::Run(0.1);
    EXPECT_FALSE(task.IsRunning());
    return reply;
}

/// A web server that keeps its connections, answers each GET, and hangs up on everything else.
class KeepingServer {
public:
    KeepingServer() {
        // Keeps curl from sending loopback requests through a proxy set in the environment.
        setenv("no_proxy", "*", 1);
        // Writing to a connection the client has closed would otherwise end the whole process. Now
        // write returns -1 and Serve leaves its loop.
        signal(SIGPIPE, SIG_IGN);
        // The port is left at 0, so the system picks a free one, and getsockname reads it back for
        // the url.
        sockaddr_in address{.sin_family = AF_INET, .sin_addr = {htonl(INADDR_LOOPBACK)}};
        socklen_t length = sizeof address;
        bind(listener, reinterpret_cast<sockaddr*>(&address), length);
        listen(listener, 16);
        getsockname(listener, reinterpret_cast<sockaddr*>(&address), &length);
        url = Text::Format("http://127.0.0.1:{0}", ntohs(address.sin_port));
        thread = std::thread([this] {
            // The vector lives inside the thread, so leaving the accept loop joins every client
            // before the thread ends.
            std::vector<std::jthread> clients;
            for (int client; (client = accept(listener, nullptr, nullptr)) >= 0;)
                clients.emplace_back([this, client] { Serve(client); });
        });
    }
    ~KeepingServer() {
        // The order matters: shutdown makes the waiting accept fail, which ends the loop, and join
        // then waits for the clients. The listener is closed once no thread uses it.
        shutdown(listener, SHUT_RDWR);
        thread.join();
        close(listener);
    }

    std::string url;
    // Atomic because the client threads count while the test reads.
    std::atomic<int> refused = 0;

private:
    void Serve(int client) {
        const timeval patience{.tv_usec = 500000};  // curl keeps its end open, too
        // After half a second of silence read fails and the loop ends. Without this, the
        // destructor would wait for as long as the client keeps its connection.
        setsockopt(client, SOL_SOCKET, SO_RCVTIMEO, &patience, sizeof patience);
        char block[4096];
        for (ssize_t count; (count = read(client, block, sizeof block)) > 0;) {
            if (!std::string_view(block, count).starts_with("GET")) {
                // Leaving without a reply closes a connection the client believed to be usable,
                // the very case in which a client may be tempted to send again.
                refused++;
                break;
            }
            const std::string reply = LocalServer::Reply("200 OK", "kept");
            if (write(client, reply.data(), reply.size()) < 0) break;
        }
        close(client);
    }

    // Initialised before the constructor body runs, which binds it and starts the thread.
    const int listener = socket(AF_INET, SOCK_STREAM, 0);
    std::thread thread;
};
}  // namespace

TEST(Http, APostIsSentOnce) {
    const KeepingServer server;
    // This first request leaves an open connection behind for the POST to use.
    EXPECT_EQ(ReplyTo({.url = server.url}).body, "kept");
    EXPECT_EQ(ReplyTo({.method = "POST", .url = server.url, .body = "claim"}).error, HttpError::Broken);
    // A silent second try would raise this to 2, and a claim could then be carried out twice.
    EXPECT_EQ(server.refused, 1);
}

TEST(Http, SendsMethodHeadersAndBody) {
    const LocalServer server(Answer);
    const HttpReply reply =
        ReplyTo({.method = "PUT",
                 .url = server.url + "/echo",
                 .headers = {{"Authorization", "Bearer x\r\nEvil: 1"}, {"Content-Type", "text/plain"}},
                 .body = "Hello."});
    EXPECT_TRUE(reply.IsSuccess());
    EXPECT_EQ(reply.status, 201);
    EXPECT_EQ(reply.Header("x-kind"), "echo");
    EXPECT_TRUE(reply.body.starts_with("PUT /echo HTTP/1.1\r\n")) << reply.body;
    EXPECT_TRUE(reply.body.ends_with("\r\n\r\nHello.")) << reply.body;
    // The header value is cut at its line break, so the text after it cannot become a header of
    // its own.
    EXPECT_NE(reply.body.find("Authorization: Bearer x\r\n"), std::string::npos);
    EXPECT_EQ(reply.body.find("Evil"), std::string::npos);
}

TEST(Http, FollowsRedirectsWithinBounds) {
    const LocalServer server(Answer);
    const HttpReply moved = ReplyTo({.method = "POST", .url = server.url + "/moved", .body = "Hello."});
    // After a 302 the POST goes on as a GET.
    EXPECT_TRUE(moved.body.starts_with("GET /echo")) << moved.body;
    // Both replies carry this header. The one from the last reply counts.
    EXPECT_EQ(moved.Header("X-Kind"), "echo");
    EXPECT_EQ(ReplyTo({.url = server.url + "/circle"}).error, HttpError::Broken);
    EXPECT_EQ(ReplyTo({.url = server.url + "/file"}).error, HttpError::BadAddress);
}

TEST(Http, TellsWhatWentWrong) {
    const LocalServer server(Answer);
    const HttpReply missing = ReplyTo({.url = server.url + "/other"});
    // A 404 is a complete reply: error stays None and the body can be read, but IsSuccess is
    // false.
    EXPECT_EQ(missing.error, HttpError::None);
    EXPECT_FALSE(missing.IsSuccess());
    EXPECT_EQ(missing.body, "nothing here");
    EXPECT_EQ(missing.Problem(), "status 404");

    EXPECT_EQ(ReplyTo({.url = server.url + "/packed"}).body.size(), 50'000u);
    // The limit applies to the unpacked size: 50,000 bytes are refused at 49,999, however small
    // they were on the wire.
    EXPECT_EQ(ReplyTo({.url = server.url + "/packed", .mostBytes = 49'999}).error, HttpError::TooLarge);
    EXPECT_EQ(ReplyTo({.url = server.url + "/unpackable"}).error, HttpError::Broken);
    EXPECT_EQ(ReplyTo({.url = server.url + "/cut"}).error, HttpError::Broken);
    EXPECT_EQ(ReplyTo({.url = server.url + "/silent", .timeout = 0.05}).error, HttpError::TimedOut);
    EXPECT_EQ(ReplyTo({.url = "http://127.0.0.1:1/"}).Problem(), "NoConnection");
    EXPECT_EQ(ReplyTo({.url = "file:///etc/hostname"}).error, HttpError::BadAddress);
    EXPECT_EQ(ReplyTo({.url = ""}).error, HttpError::BadAddress);
}

TEST(Http, GoesOnInTheBackground) {
    const LocalServer server(Answer);
    HttpReply reply;
    const Task<> task = Ask({.url = server.url + "/echo"}, reply);
    // Rest finishes the request without a call to Frame::Run.
    Frame::Rest();
    EXPECT_FALSE(task.IsRunning());
    EXPECT_TRUE(reply.IsSuccess());
}

TEST(Http, CancellingBreaksTheRequestOff) {
    const LocalServer server(Answer);
    HttpReply reply;
    CancelSource source;
    const Task<> task = Ask({.url = server.url + "/silent", .timeout = 1000}, reply, source.Token());
    source.Cancel();
    // Cancelling ends the task at once, with no frame in between.
    EXPECT_FALSE(task.IsRunning());
    Frame::Run(0.1);  // would wait for the reply
}

TEST(Http, FramesOfTheWindowDoNotWait) {
    const LocalServer server(Answer);
    // From here on a frame returns while requests are still open, so the test has to run frames
    // until the reply is there.
    Http::UseRealTime();
    HttpReply slow, quick;
    const Task<> waiting = Ask({.url = server.url + "/silent", .timeout = 1000}, slow);
    const Task<> answered = Ask({.url = server.url + "/echo"}, quick);
    while (answered.IsRunning()) Frame::Run(0.001);
    EXPECT_TRUE(quick.IsSuccess());
    EXPECT_TRUE(waiting.IsRunning());

    HttpReply large;
    const Task<> unpacked = Ask({.url = server.url + "/large"}, large);
    int frames = 0;
    for (; unpacked.IsRunning(); frames++) Frame::Run(0.001);
    EXPECT_EQ(large.body.size(), 8 << 20);
    EXPECT_GT(frames, 10);  // each does its part of the work
    // The silent request would otherwise stay open until its timeout of 1000 seconds.
    Tasks::CancelAll();
    EXPECT_FALSE(waiting.IsRunning());
}

TEST(Http, SendsAddressesAsBuiltAndRedirectsOnlyWhenAllowed) {
    const LocalServer server(Answer);
    // The path has to arrive as written, and Answer knows no such name. Shortened to "/moved", it
    // would have been redirected and ended with 201.
    EXPECT_EQ(ReplyTo({.url = server.url + "/echo/../moved"}).status, 404);
    // With no redirects allowed, the 302 itself is the reply and not an error.
    EXPECT_EQ(ReplyTo({.url = server.url + "/moved", .mostRedirects = 0}).Problem(), "status 302");
}

TEST(Gzip, RoundTripWithinBounds) {
    const std::string text = std::string(100'000, 'a') + "b";
    const std::string data = Gzip::Compress(text);
    EXPECT_LT(data.size(), 1000u);
    EXPECT_EQ(Gzip::Decompress(data, text.size()), text);
    // The bound is inclusive: the exact size passes above, and one byte less gives no text at all
    // instead of a shortened one.
    EXPECT_FALSE(Gzip::Decompress(data, text.size() - 1));
    EXPECT_FALSE(Gzip::Decompress(data.substr(0, data.size() / 2), text.size()));
    EXPECT_FALSE(Gzip::Decompress("plain", 100));
    // An empty text is a result, distinct from the missing one that a failure gives.
    EXPECT_EQ(Gzip::Decompress(Gzip::Compress(""), 0), "");
}

TEST(Url, Encoding) {
    // Encoding goes byte by byte, so é, two bytes in UTF-8, becomes %C3%A9.
    EXPECT_EQ(UrlEncode("a b/é~1"), "a%20b%2F%C3%A9~1");
    for (const char* open : {"http://example.com/", "http://127.0.0.1.example.com/", "ftp://localhost/",
                             "http://localhost@example.com/", "", "/path"}) {
        EXPECT_FALSE(IsPrivate(open)) << open;
    }
    for (const char* closed : {"https://example.com/", "http://localhost:8080/a", "HTTP://127.0.0.1:1"}) {
        EXPECT_TRUE(IsPrivate(closed)) << closed;
    }
    // The & inside a value is escaped so that it does not separate fields, and an empty value
    // keeps its equals sign.
    EXPECT_EQ(FormEncode({{"a", "1&2"}, {"b", ""}}), "a=1%262&b=");
}
