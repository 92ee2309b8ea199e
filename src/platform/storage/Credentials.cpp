/*
 * Keeps secrets by key in a map and, once Open has named a folder, in a file each. Get reads a
 * file at most once and then answers from the map, which Set and Delete keep in step.
 */
#include "platform/storage/Credentials.h"

#include <map>

#include "platform/net/Url.h"
#include "platform/storage/Files.h"

namespace {
std::map<std::string, std::string, std::less<>> secrets;  // those read or written so far
std::string folder;                                       // none: in memory

std::string PathOf(std::string_view key) { return folder + "/" + UrlEncode(key) + ".secret"; }
}  // namespace

void Credentials::Open(const std::string& parent) {
    // What was set before is forgotten, not written to the folder.
    secrets.clear();
    folder = parent + "/credentials";
    Files::MakeFolder(folder);
}

std::string Credentials::Get(std::string_view key) {
    auto found = secrets.find(key);
    if (found == secrets.end() && !folder.empty()) {
        found = secrets.emplace(key, Files::Read(PathOf(key)).value_or("")).first;
    }
    return found == secrets.end() ? "" : found->second;
}

void Credentials::Set(std::string_view key, std::string_view secret) {
    secrets.insert_or_assign(std::string(key), secret);
    if (!folder.empty()) Files::Write(PathOf(key), secret);
}

void Credentials::Delete(std::string_view key) {
    // An empty entry, unlike none, keeps Get from looking for the file again.
    secrets.insert_or_assign(std::string(key), "");
    if (!folder.empty()) Files::Delete(PathOf(key));
}
