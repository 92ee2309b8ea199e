/*
 * Turns an ApiCall into an HTTP request, and the reply into a filled record or an exception. An
 * Operation passes its call to SendAsync, which builds the address and headers, and then hands the
 * reply to ReadAnswer. What ReadAnswer throws carries the status that StatusOf looks for later.
 */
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

// Each parameter takes the next placeholder from the left, so there must be one for each.
// "v1/guilds/{}/members/{}/role" with "g1" and "m2" ends as v1/guilds/g1/members/m2/role. A
// "?name" has to come last, as it uses up the rest of the path; without a value it is dropped
// altogether.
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

VessikClient::VessikClient(std::string url, WebRequestHandler handler) : Handler(handler) {
    SetBaseUrl(std::move(url));
}

void VessikClient::SetBaseUrl(std::string url) {
    if (!url.empty() && !url.ends_with('/')) url += '/';
    baseUrl = std::move(url);
}

Task<ApiReply> SendAsync(const VessikClient& client, ApiCall call, CancelToken token) {
    if (call.body == "null") throw std::invalid_argument("There is no body to send");
    HttpRequest request{.method = std::string(call.method),
                        .url = AddressOf(client.BaseUrl(), call),
                        .headers = {{"Accept", "application/json"}},
                        .body = std::move(call.body)};
    if (!client.AccessToken.empty())
        request.headers.push_back({"Authorization", "Bearer " + client.AccessToken});
    // Read before the wait, so the reply is treated by the setting that held when it was asked
    // for.
    const bool isText = client.ReadResponseAsString;
    co_return ApiReply{co_await client.Handler.SendAsync(std::move(request), std::move(token)), isText};
}

void ReadAnswer(const ApiReply& reply, const Type& type, void* answer) {
    // Any other status, even 201 or 204, is read as a Status and ends in an exception.
    const bool isSuccess = reply.status == 200;
    // Leaves the body out of errors unless the client reads answers as texts; status and headers
    // stay.
    const auto told = [&reply] {
        HttpReply copy = reply;
        if (!reply.isText) copy.body.clear();
        return copy;
    };
    Status refusal;
    const Type& expected = isSuccess ? type : typeOf<Status>;
    try {
        // A blank body counts as null and throws, even with status 200.
        const Json content = Text::Trim(reply.body).empty() ? Json() : Json::Parse(reply.body);
        if (content.IsNull()) throw ApiException<>("Response was null which was not expected.", told());
        ReadMessage(content, expected, isSuccess ? answer : &refusal);
    } catch (const JsonError&) {
        std::string name = TypeName(*expected.info);
        if (const size_t colons = name.find("::"); colons != name.npos) name.replace(colons, 2, ".");
        const std::string form = reply.isText ? "string" : "stream";
        throw ApiException<>("Could not deserialize the response body " + form + " as " + name + ".", told());
    }
    // The third argument makes this an ApiException<Status>, which handlers for ApiException<>
    // catch as well.
    if (!isSuccess) throw ApiException("An unexpected error response.", told(), std::move(refusal));
}

}  // namespace VessikFramework
