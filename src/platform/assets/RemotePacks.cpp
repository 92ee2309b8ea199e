/*
 * Keeps a server's catalog and the files of its packs on the device. UpdateCatalog stores the
 * catalog; MissingBytes and Download read the stored one again at each call and compare digests
 * with what lies on disk, so no other record of progress is needed. Open must come first, since
 * the local paths start with the folder it sets.
 */
#include "platform/assets/RemotePacks.h"

#include <filesystem>
#include <stdexcept>
#include <vector>

#include "platform/assets/Assets.h"
#include "platform/data/OrderedMap.h"
#include "platform/data/Records.h"
#include "platform/net/Http.h"
#include "platform/net/Url.h"
#include "platform/storage/Files.h"
#include "platform/storage/Settings.h"
#include "platform/text/Digest.h"

namespace {
struct PackFile {
    std::string File, Digest;
    int64_t Size = 0;
    FIELDS(File, Digest, Size)
};
using Catalog = OrderedMap<std::string, std::vector<PackFile>>;

struct ContentSettings {
    std::string address;
    FIELDS(address)
};

// 67,108,864 bytes. Fetch sends it with each request, so it holds for the catalog too.
constexpr size_t mostBytes = 64 << 20;  // of a file

// Never destroyed, so code that still runs while the program exits can use it.
std::string& Folder() {
    static std::string& folder = *new std::string;
    return folder;
}
std::string CatalogFile() { return Folder() + "/catalog.json"; }
std::string PathOf(const PackFile& file) { return Folder() + "/files/" + file.File; }

/// Names come from outside: none may lead out of the folder.
void Check(const PackFile& file) {
    const std::filesystem::path path(file.File);
    // Compares whole parts of the path: "cars/../x" is refused, "cars/a..b" is a plain name.
    for (const auto& part : path)
        if (part == "..") throw std::runtime_error("A pack has a file " + file.File);
    if (path.empty() || path.is_absolute()) throw std::runtime_error("A pack has a file without a name");
}

// One bad name refuses the whole catalog. The stored copy passes through the same check at each
// read.
Catalog ReadCatalog(const std::string& text) {
    const auto catalog = ReadMessage<Catalog>(Json::Parse(text, "catalog.json"));
    for (const auto& [pack, files] : catalog)
        for (const PackFile& file : files) Check(file);
    return catalog;
}

std::vector<PackFile> MissingFiles(const std::string& pack) {
    // Without a stored catalog the empty object stands in, so the pack is reported as unknown
    // below.
    const Catalog catalog = ReadCatalog(Files::Read(CatalogFile()).value_or("{}"));
    const std::vector<PackFile>* files = catalog.Find(pack);
    if (!files) throw std::runtime_error("There is no pack " + pack);
    std::vector<PackFile> missing = *files;
    // Reads and hashes each listed file in full, so one whose content has changed counts as
    // missing. On large packs each call takes its time.
    std::erase_if(missing, [](const PackFile& file) {
        return Digest(Files::Read(PathOf(file)).value_or("")) == file.Digest;
    });
    return missing;
}

// Takes its parameters by value: the coroutine may go on after the caller's own strings are gone.
Task<std::string> Fetch(std::string file, CancelToken token) {
    const std::string url = Settings::Get<ContentSettings>("content").address + "/" + file;
    if (!IsPrivate(url)) throw std::runtime_error("The setting content.address is no https address");
    const HttpReply reply = co_await Http::Send({.url = url, .mostBytes = mostBytes}, std::move(token));
    if (!reply.IsSuccess()) throw std::runtime_error(file + ": " + reply.Problem());
    co_return reply.body;
}
}  // namespace

void RemotePacks::Open(const std::string& folder) {
    Folder() = folder;
    Assets::SetPackFolder(folder + "/files");
}

Task<bool> RemotePacks::UpdateCatalog(CancelToken token) {
    const std::string text = co_await Fetch("catalog.json", std::move(token));
    // With no stored catalog the two are unequal, so the first one goes on to be written.
    if (Files::Read(CatalogFile()) == text) co_return false;
    ReadCatalog(text);  // one that nobody can read replaces none
    Files::MakeFolder(Folder());
    co_return Files::Write(CatalogFile(), text);
}

int64_t RemotePacks::MissingBytes(const std::string& pack) {
    int64_t bytes = 0;
    // Adds up the sizes that the catalog states; nothing is asked of the server.
    for (const PackFile& file : MissingFiles(pack)) bytes += file.Size;
    return bytes;
}

Task<> RemotePacks::Download(std::string pack, std::function<void(int64_t)> onProgress, CancelToken token) {
    int64_t bytes = 0;
    // The list is made once, before the first request. Files that already match are not in it, so
    // a new call after an error or a cancel goes on with the rest.
    for (const PackFile& file : MissingFiles(pack)) {
        const std::string content = co_await Fetch(file.File, token);
        // Tested before anything is written, so wrong content never replaces a file.
        if (Digest(content) != file.Digest)
            throw std::runtime_error(file.File + " is not what the catalog says");
        // Names may have folders of their own: "cars/X001.json" needs files/cars.
        Files::MakeFolder(std::filesystem::path(PathOf(file)).parent_path());
        if (!Files::Write(PathOf(file), content)) throw std::runtime_error(file.File + " can't be kept");
        // A running total of this call: files of 100 and 50 bytes report 100, then 150.
        onProgress(bytes += static_cast<int64_t>(content.size()));
    }
}
