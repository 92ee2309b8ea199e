#include "backend/client/VessikClient.h"

#include "backend/client/ApiException.h"
#include "backend/records/Status.h"
#include "platform/data/TypeName.h"
#include "platform/net/Url.h"
#include "platform/text/Letters.h"

namespace VessikFramework {

namespace {

std::string Escape(const std::string& id) {
    // On the way they would fold the path into that of another call.
    if (id == "." || id == "..") throw std::invalid_argument("\"" + id + "\" can't be an identifier");
    return UrlEncode(id);
}

std::string AddressOf(const std::string& base, const ApiCall& call) {
    std::string address = base;
    std::string_view rest = call.path;
    for (const std::optional<std::string>& parameter : call.parameters) {
        const size_t place = rest.find_first_of("{?");
        address += rest.substr(0, place);
        if (rest[place] == '{') {
            address += Escape(*parameter);
            rest.remove_prefix(place + 2);
        } else {
            if (parameter) address += '?' + FormEncode({{rest.substr(place + 1), *parameter}});
            rest = {};
        }
    }
    return address.append(rest);
}

}  // namespace

VessikClient::VessikClient(std::string baseUrl, WebRequestHandler handler)
    : BaseUrl(baseUrl.empty() || baseUrl.ends_with('/') ? baseUrl : baseUrl + '/'), Handler(handler) {}

Task<HttpReply> SendAsync(const VessikClient& client, ApiCall call, CancelToken token) {
    if (call.body == "null") throw std::invalid_argument("There is no body to send");
    HttpRequest request{.method = std::string(call.method),
                        .url = AddressOf(client.BaseUrl, call),
                        .headers = {{"Accept", "application/json"}},
                        .body = std::move(call.body)};
    if (!client.AccessToken.empty())
        request.headers.push_back({"Authorization", "Bearer " + client.AccessToken});
    co_return co_await client.Handler.SendAsync(std::move(request), std::move(token));
}

void ReadAnswer(const HttpReply& reply, const Type& type, void* answer) {
    const bool isSuccess = reply.status == 200;
    Status refusal;
    const Type& expected = isSuccess ? type : typeOf<Status>;
    try {
        const Json content = Text::Trim(reply.body).empty() ? Json() : Json::Parse(reply.body);
        if (content.IsNull()) throw ApiException<>("Response was null which was not expected.", reply.status);
        ReadMessage(content, expected, isSuccess ? answer : &refusal);
    } catch (const JsonError&) {
        std::string name = TypeName(*expected.info);
        if (const size_t colons = name.find("::"); colons != name.npos) name.replace(colons, 2, ".");
        throw ApiException<>("Could not deserialize the response body stream as " + name + ".", reply.status);
    }
    if (!isSuccess) throw ApiException("An unexpected error response.", reply.status, std::move(refusal));
}

}  // namespace VessikFramework
