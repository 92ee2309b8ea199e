#include "platform/net/Http.h"

#include <curl/curl.h>

#include "platform/net/Gzip.h"
#include "platform/tasks/Waits.h"
#include "platform/text/Format.h"
#include "platform/text/Letters.h"

struct HttpTransfer {
    explicit HttpTransfer(HttpRequest request) : request(std::move(request)) {}
    ~HttpTransfer();
    void Start();
    /// Takes what curl says of the end.
    void Finish(CURLcode result);
    /// Whether the reply is whole. A packed one is unpacked a little with each call.
    bool IsOver();

    HttpRequest request;
    HttpReply reply;

private:
    bool finished = false;
    std::optional<Gzip::Unpacker> unpacker;
    CURL* easy = nullptr;
    curl_slist* headers = nullptr;
};

namespace {
constexpr size_t unpackedPerFrame = 512 << 10;  // takes about a millisecond

bool realTime = false;
int transfers = 0;  // under way

CURLM* Multi() {
    static CURLM* const multi = (curl_global_init(CURL_GLOBAL_DEFAULT), curl_multi_init());
    return multi;
}

size_t OnHeader(const char* data, size_t, size_t size, HttpTransfer* transfer) {
    const std::string_view line(data, size);
    const size_t colon = line.find(':');
    if (line.starts_with("HTTP/")) {
        transfer->reply.headers.clear();  // those before were of a redirect
    } else if (colon != line.npos) {
        transfer->reply.headers.push_back(
            {std::string(line.substr(0, colon)), std::string(Text::Trim(line.substr(colon + 1)))});
    }
    return size;
}

size_t OnBody(const char* data, size_t, size_t size, HttpTransfer* transfer) {
    std::string& body = transfer->reply.body;
    if (size > transfer->request.mostBytes - body.size()) {
        transfer->reply.error = HttpError::TooLarge;
        return CURL_WRITEFUNC_ERROR;
    }
    body.append(data, size);
    return size;
}

HttpError ErrorFor(CURLcode code) {
    switch (code) {
        case CURLE_OK:
            return HttpError::None;
        case CURLE_URL_MALFORMAT:
        case CURLE_UNSUPPORTED_PROTOCOL:
            return HttpError::BadAddress;
        case CURLE_COULDNT_RESOLVE_HOST:
        case CURLE_COULDNT_RESOLVE_PROXY:
        case CURLE_COULDNT_CONNECT:
            return HttpError::NoConnection;
        case CURLE_PEER_FAILED_VERIFICATION:
            return HttpError::CertificateRefused;
        case CURLE_OPERATION_TIMEDOUT:
            return HttpError::TimedOut;
        default:
            return HttpError::Broken;
    }
}

}  // namespace

void HttpTransfer::Start() {
    easy = curl_easy_init();
    const auto set = [this](CURLoption option, auto value) { curl_easy_setopt(easy, option, value); };
    set(CURLOPT_PRIVATE, this);
    set(CURLOPT_URL, request.url.c_str());
    set(CURLOPT_PATH_AS_IS, 1L);
    set(CURLOPT_PROTOCOLS_STR, "http,https");
    // The headers may hold secrets, which a plain connection would show to everybody on the way.
    set(CURLOPT_REDIR_PROTOCOLS_STR,
        Text::ToLower(request.url).starts_with("https:") ? "https" : "http,https");
    set(CURLOPT_FOLLOWLOCATION, request.mostRedirects > 0 ? 1L : 0L);
    set(CURLOPT_MAXREDIRS, static_cast<long>(request.mostRedirects));
    set(CURLOPT_TIMEOUT_MS, static_cast<long>(request.timeout * 1000));
    set(CURLOPT_NOSIGNAL, 1L);
    set(CURLOPT_QUICK_EXIT, 1L);  // or a frame waits for the name server of a request that is over
    // Certificates come from one file: only then curl keeps them, and doesn't read them for each connection.
    set(CURLOPT_CAPATH, static_cast<const char*>(nullptr));
    set(CURLOPT_HEADERFUNCTION, OnHeader);
    set(CURLOPT_HEADERDATA, this);
    set(CURLOPT_WRITEFUNCTION, OnBody);
    set(CURLOPT_WRITEDATA, this);

    if (request.method == "HEAD") {
        set(CURLOPT_NOBODY, 1L);
    } else if (request.method == "POST" || !request.body.empty()) {
        set(CURLOPT_POSTFIELDSIZE_LARGE, static_cast<curl_off_t>(request.body.size()));
        set(CURLOPT_POSTFIELDS, request.body.c_str());
    }
    // When a kept connection closes unanswered, curl sends the request again, though the server may have
    // acted on the first. What must not happen twice gets a connection of its own.
    if (request.method == "POST" || request.method == "PATCH") set(CURLOPT_FRESH_CONNECT, 1L);
    // Named outright, a method would outlive a redirect that turns a POST into a GET.
    if (request.method != "POST" && request.method != "HEAD")
        set(CURLOPT_CUSTOMREQUEST, request.method.c_str());

    headers = curl_slist_append(nullptr, "Expect:");  // no asking before a large body
    headers = curl_slist_append(headers, "Accept-Encoding: gzip");
    for (const HttpHeader& header : request.headers) {
        const std::string line = header.name + (header.value.empty() ? ";" : ": " + header.value);
        headers = curl_slist_append(headers, line.substr(0, line.find_first_of("\r\n")).c_str());
    }
    set(CURLOPT_HTTPHEADER, headers);
    curl_multi_add_handle(Multi(), easy);
    transfers++;
    int running = 0;
    curl_multi_perform(Multi(), &running);  // at once: it may be the last thing before a pause
}

void HttpTransfer::Finish(CURLcode result) {
    long status = 0;
    curl_easy_getinfo(easy, CURLINFO_RESPONSE_CODE, &status);
    reply.status = static_cast<int>(status);
    if (reply.error == HttpError::None) reply.error = ErrorFor(result);
    const bool isPacked = Text::ToLower(reply.Header("Content-Encoding")) == "gzip" && !reply.body.empty();
    if (isPacked && reply.error == HttpError::None)
        unpacker.emplace(std::move(reply.body), request.mostBytes);
    finished = true;
}

bool HttpTransfer::IsOver() {
    using State = Gzip::Unpacker::State;
    if (!finished || !unpacker) return finished;
    const State state = unpacker->Go(realTime ? unpackedPerFrame : request.mostBytes + 1);
    if (state == State::Going) return false;
    reply.body = std::move(unpacker->text);
    if (state == State::Damaged) reply.error = HttpError::Broken;
    if (state == State::TooLarge) reply.error = HttpError::TooLarge;
    unpacker.reset();
    return true;
}

HttpTransfer::~HttpTransfer() {
    if (!easy) return;
    transfers--;
    curl_multi_remove_handle(Multi(), easy);
    curl_easy_cleanup(easy);
    curl_slist_free_all(headers);
}

std::string HttpReply::Problem() const {
    return error != HttpError::None ? std::string(NameOf(error)) : Text::Format("status {0}", status);
}

std::string_view HttpReply::Header(std::string_view name) const {
    for (const HttpHeader& header : headers) {
        if (Text::ToLower(header.name) == Text::ToLower(name)) return header.value;
    }
    return {};
}

HttpWait::HttpWait(HttpRequest request, CancelToken token)
    : Wait(std::move(token)), transfer(std::make_unique<HttpTransfer>(std::move(request))) {}

HttpWait::~HttpWait() = default;

bool HttpWait::Enqueue(TaskPromise&) {
    transfer->Start();
    Tasks::Queue(TaskPhase::Requests).Add(*this);
    return true;
}

bool HttpWait::IsOver() { return transfer->IsOver(); }

HttpReply HttpWait::await_resume() {
    ThrowIfCancelled();
    return std::move(transfer->reply);
}

void Http::Poll() {
    if (transfers == 0) return;
    int running = 0;
    curl_multi_perform(Multi(), &running);
    while (running > 0 && !realTime) {
        curl_multi_poll(Multi(), nullptr, 0, 1000, nullptr);
        curl_multi_perform(Multi(), &running);
    }
    int left = 0;
    while (const CURLMsg* message = curl_multi_info_read(Multi(), &left)) {
        HttpTransfer* transfer = nullptr;
        curl_easy_getinfo(message->easy_handle, CURLINFO_PRIVATE, &transfer);
        transfer->Finish(message->data.result);
    }
    Tasks::Queue(TaskPhase::Requests).Turn();
}

void Http::UseRealTime() { realTime = true; }
