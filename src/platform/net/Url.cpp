/*
 * Escapes text byte by byte for addresses and forms, and judges by scheme and host whether an
 * address is private, with curl's parser to take it apart.
 */
#include "platform/net/Url.h"

#include <curl/curl.h>

#include <memory>

namespace {
/// One part of an address; empty when the address is none.
std::string PartOf(const std::string& url, CURLUPart which) {
    const std::unique_ptr<CURLU, decltype(&curl_url_cleanup)> parts(curl_url(), curl_url_cleanup);
    char* text = nullptr;
    // Both calls return nonzero on failure, so text that curl can't parse gives an empty part, and
    // IsPrivate then answers no.
    if (curl_url_set(parts.get(), CURLUPART_URL, url.c_str(), 0) ||
        curl_url_get(parts.get(), which, &text, 0))
        return {};
    const std::string part = text;
    curl_free(text);
    return part;
}
}  // namespace

std::string UrlEncode(std::string_view text) {
    constexpr std::string_view plain = "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789-_.~";
    constexpr char digits[] = "0123456789ABCDEF";
    std::string encoded;
    for (const char letter : text) {
        if (plain.find(letter) != std::string_view::npos) {
            encoded += letter;
        } else {
            // Where char is signed, a byte above 127 would be negative and index before the
            // digits.
            const auto byte = static_cast<unsigned char>(letter);
            // The upper four bits choose the first digit, the lower four the second: a space, byte
            // 32, becomes %20.
            encoded += {'%', digits[byte >> 4], digits[byte & 15]};
        }
    }
    return encoded;
}

bool IsPrivate(const std::string& url) {
    const std::string scheme = PartOf(url, CURLUPART_SCHEME), host = PartOf(url, CURLUPART_HOST);
    return scheme == "https" ||
           (scheme == "http" && (host == "localhost" || host == "127.0.0.1" || host == "[::1]"));
}

std::string FormEncode(std::initializer_list<std::pair<std::string_view, std::string_view>> fields) {
    std::string form;
    for (const auto& [name, value] : fields) {
        if (!form.empty()) form += '&';
        form += UrlEncode(name) + '=' + UrlEncode(value);
    }
    return form;
}
