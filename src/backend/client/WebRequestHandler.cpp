/*
 * Completes a request with timeout, headers and packing, sends it, and throws only if no answer
 * came; a 500 is returned like a 200.
 */
#include "backend/client/WebRequestHandler.h"

#include "platform/net/Gzip.h"
#include "platform/net/Url.h"
#include "platform/tasks/Task.h"

using namespace VessikFramework;

Task<HttpReply> WebRequestHandler::SendAsync(HttpRequest request, CancelToken token) const {
    // Tokens and saves go with it.
    if (!IsPrivate(request.url)) throw RequestError("The backend needs an https address");
    request.timeout = timeout;
    // The access token in the headers must not follow a redirect to another address.
    request.mostRedirects = 0;
    request.headers.insert(request.headers.end(),
                           {{"Content-Type", "application/json"}, {"User-Agent", "VessikFramework"}});
    // A body of 4095 bytes goes as it is, one of 4096 is packed and marked so.
    if (request.body.size() >= GzipThresholdBytes) {
        request.body = Gzip::Compress(request.body);
        request.headers.push_back({"Content-Encoding", "gzip"});
    }
    HttpReply reply = co_await Http::Send(std::move(request), std::move(token));
    if (reply.error != HttpError::None) throw RequestError(reply.Problem());
    co_return reply;
}
