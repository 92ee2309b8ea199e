/*
 * Sends requests to a TestService through Http::Send and checks the replies as well as what the
 * service recorded. Replies queued with On are used up in order, after which the route answers
 * 200.
 */
#include "TestService.h"

#include <gtest/gtest.h>

#include "platform/app/Frame.h"
#include "platform/net/Http.h"
#include "platform/tasks/Task.h"

namespace {
Task<> Ask(HttpRequest request, HttpReply& reply) { reply = co_await Http::Send(request); }

HttpReply ReplyTo(HttpRequest request) {
    HttpReply reply;
    // The task writes to the local reply by reference, so the one frame run here must bring the
    // answer before it is returned.
    Ask(std::move(request), reply).Forget();
    Frame::Run(0.1);
    return reply;
}
}  // namespace

TEST(TestService, AnswersInTurnAndKeepsWhatCame) {
    TestService service;
    service.On("PUT /save", {{.status = 503, .body = "later"}, {.isCut = true}, {.headers = "X: 1\r\n"}});
    const std::string body(100'000, 'a');
    const HttpRequest save{.method = "PUT",
                           .url = service.url + "/save",
                           .headers = {{"Content-Encoding", "gzip"}},
                           .body = Gzip::Compress(body)};
    EXPECT_EQ(ReplyTo(save).body, "later");
    EXPECT_EQ(ReplyTo(save).error, HttpError::Broken);
    EXPECT_EQ(ReplyTo(save).Header("X"), "1");
    EXPECT_EQ(ReplyTo(save).status, 200);
    // The bodies were sent gzipped and are kept unpacked, that of the cut exchange included.
    EXPECT_EQ(service.Bodies("PUT /save"), std::vector(4, body));
    EXPECT_EQ(ReplyTo({.url = service.url + "/save?a"}).status, 404);
    EXPECT_EQ(service.Requests().back().route, "GET /save?a");
    EXPECT_EQ(service.Requests().back().Header("accept"), "*/*,");
}
