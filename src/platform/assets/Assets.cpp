/*
 * Finds content files by key, turns them into assets and shares those through one map for the
 * whole process. A request looks in the map first and only then goes to AssetLoader, which parses
 * the file, makes an object of the class it names, registers it and fills it, in that order.
 * Assets written inside another file, and copies, stay out of the map and live as long as somebody
 * holds them. Require throws when loading fails, whereas Load and ReadFile log the error and
 * return nothing.
 */
#include "platform/assets/Assets.h"

#include <algorithm>
#include <filesystem>
#include <map>

#include "platform/assets/ContentReader.h"
#include "platform/data/Copier.h"
#include "platform/data/Registry.h"
#include "platform/data/TypeName.h"
#include "platform/log/ErrorOnce.h"
#include "platform/storage/Files.h"
#include "platform/tasks/Waits.h"

namespace fs = std::filesystem;

namespace {
struct State {
    std::string folder = "content";
    std::string packFolder;
    // Holds one reference to each asset itself, so a use count of one means that nobody else has
    // it. The transparent comparison allows a lookup by string_view.
    std::map<std::string, std::shared_ptr<Asset>, std::less<>> loaded;
};
State& Get() {
    static State& state = *new State;  // outlives every static object that holds an asset
    return state;
}

std::string FileOf(std::string_view key) { return std::string(key) + ".json"; }

Json Parse(const std::string& file) {
    // The content folder wins; the pack folder is asked only for files that can't be read there.
    std::optional<std::string> text = Files::Read(Get().folder + '/' + file);
    if (!text && !Get().packFolder.empty()) text = Files::Read(Get().packFolder + '/' + file);
    if (!text) throw std::runtime_error("There is no content file " + file);
    return Json::Parse(*text, file);
}

/// What `work` answers. Its errors are logged, each once, and then the answer is empty.
template <class Work>
auto LogErrors(const Work& work) -> decltype(work()) {
    try {
        return work();
    } catch (const std::exception& error) {
        Log::ErrorOnce("{}", error.what());  // many ask for one asset, some in each frame
        return {};
    }
}
}  // namespace

struct AssetLoader {
    // Mistakes found before the asset is registered throw, so nothing stays in the map and a later
    // request tries again. Mistakes in the fields come after that: they are only reported, and the
    // asset remains with what could be read.
    static std::shared_ptr<Asset> Load(std::string_view key) {
        const std::string file = FileOf(key);
        const Json content = Parse(file);
        ContentReader reader(file);
        std::unique_ptr<Described> made = reader.Make(content);
        if (made && !dynamic_cast<Asset*>(made.get())) reader.NoteUnexpected(content, "an asset");
        if (!reader.errors.empty()) throw std::runtime_error(reader.errors.front());
        const std::shared_ptr<Asset> asset = Own(made.release(), key);
        Get().loaded.emplace(key, asset);  // first, so that assets may refer to each other in circles
        asset->Read(content, reader);
        reader.Report();
        return asset;
    }

    // Notes its mistakes in the reader of the surrounding file, which reports them along with its
    // own. Each place in a file gives a separate asset.
    static std::shared_ptr<Asset> Read(const Json& from, DataReader& reader) {
        std::unique_ptr<Described> made = reader.Make(from);
        if (!made) return {};
        if (!dynamic_cast<Asset*>(made.get())) return reader.NoteUnexpected(from, "an asset"), nullptr;
        const std::shared_ptr<Asset> asset =
            Own(made.release(), reader.source + ':' + std::to_string(from.line));
        asset->Read(from, reader);
        return asset;
    }

    // Takes over the object, which must be an Asset; callers reading content check this
    // beforehand. The shared pointer is made from an Asset pointer, which sets up
    // shared_from_this, and AssetRef needs that when a reference is set.
    static std::shared_ptr<Asset> Own(Described* made, std::string_view key) {
        std::shared_ptr<Asset> asset(dynamic_cast<Asset*>(made));
        asset->key = key;
        return asset;
    }
};

void Asset::Read(const Json& content, DataReader& reader) { reader.ReadObject(content, *this); }

void Assets::SetFolder(std::string folder) { Get().folder = std::move(folder); }
const std::string& Assets::Folder() { return Get().folder; }

void Assets::SetPackFolder(std::string folder) { Get().packFolder = std::move(folder); }

bool Assets::Exists(std::string_view key) {
    const std::string file = '/' + FileOf(key);
    std::error_code error;  // the player's folder may be closed to him
    return fs::exists(Get().folder + file, error) ||
           (!Get().packFolder.empty() && fs::exists(Get().packFolder + file, error));
}

std::optional<Json> Assets::ReadFile(const std::string& file) {
    return LogErrors([&] { return std::optional(Parse(file)); });
}

std::shared_ptr<Asset> Assets::Load(std::string_view key) {
    return LogErrors([&] { return Require(key); });
}

std::shared_ptr<Asset> Assets::Require(std::string_view key) {
    const auto found = Get().loaded.find(key);
    return found != Get().loaded.end() ? found->second : AssetLoader::Load(key);
}

std::shared_ptr<Asset> Assets::Read(const Json& from, DataReader& reader) {
    return AssetLoader::Read(from, reader);
}

std::shared_ptr<Asset> Assets::Copy(const Asset& original) {
    // The copy bears the original's key but isn't registered, so loading that key still gives the
    // original.
    std::shared_ptr<Asset> copy = AssetLoader::Own(Registry::ClassOf(original).make(), original.Key());
    Copier().CopyObject(original, *copy);
    return copy;
}

Task<std::shared_ptr<Asset>> Assets::LoadAsync(std::string key, CancelToken token) {
    // The map is searched only after the wait. Of several overlapping loads, the first to resume
    // does the work and the others find its result.
    co_await NextFrame(token);
    co_return Load(key);
}

std::vector<std::string> Assets::List(std::string_view folder, std::string_view extension) {
    std::vector<std::string> keys;
    std::error_code error;
    // With the error code, a folder that doesn't exist gives an empty list instead of an
    // exception.
    for (const auto& entry : fs::recursive_directory_iterator(fs::path(Get().folder) / folder, error)) {
        // Keys start at the content folder, not at the folder asked for: listing "offers" turns
        // "content/offers/Products.json" into "offers/Products".
        const fs::path file = entry.path().lexically_relative(Get().folder);
        if (file.extension() == extension)
            keys.push_back(fs::path(file).replace_extension().generic_string());
    }
    // The file system promises no order, and whoever combines several files needs the same one
    // each time.
    std::sort(keys.begin(), keys.end());
    return keys;
}

// Repeats until a pass removes nothing. If "b" names "a" and nobody else holds either, the first
// pass finds "a" still in use and drops "b", the second drops "a", and the third ends the loop.
void Assets::ReleaseUnused() {
    // One that goes may free others.
    while (std::erase_if(Get().loaded, [](const auto& entry) { return entry.second.use_count() == 1; })) {
    }
}

void Assets::ReportWrongClass(std::string_view key, const Asset& asset, const std::type_info& wanted) {
    Log::Error("The asset {} is a {}, not a {}", key, TypeName(typeid(asset)), TypeName(wanted));
}
