#pragma once
#include <initializer_list>
#include <string>
#include <string_view>
#include <utility>

/// Escapes all but letters, digits and "-_.~", so that the text can stand in any part of an address.
std::string UrlEncode(std::string_view text);

/// Whether nobody on the way can read what is sent there: https, or a server on this machine.
bool IsPrivate(const std::string& url);

/// "name=value&name=value", for the query of an address or the body of a form.
std::string FormEncode(std::initializer_list<std::pair<std::string_view, std::string_view>> fields);
