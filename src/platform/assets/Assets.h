#pragma once
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "platform/assets/Asset.h"
#include "platform/tasks/Task.h"

/// Loads the files of the content folder by key, each once; what is in use is never unloaded. A broken file
/// gives one message for each mistake and whatever could be read of it.
namespace Assets {
/// Where content lies. To be set before the first load.
void SetFolder(std::string folder);
const std::string& Folder();
/// Where more of it lies, for what the first folder doesn't have. There may be none.
void SetPackFolder(std::string folder);

/// None, with an error, when there is no such asset.
std::shared_ptr<Asset> Load(std::string_view key);
template <class T>
std::shared_ptr<T> Load(std::string_view key);
/// Throws what is wrong when there is no such asset.
std::shared_ptr<Asset> Require(std::string_view key);
/// The same, in a later frame. Overlapping loads of one key share the work.
Task<std::shared_ptr<Asset>> LoadAsync(std::string key, CancelToken token = {});

/// An asset that stands within another's file, right where it is used. None, with a note, when it is no
/// asset. Its key is its place, "offers/Products.json:12".
std::shared_ptr<Asset> Read(const Json& from, DataReader& reader);

/// A new asset with the same described fields. The assets that they name are shared.
std::shared_ptr<Asset> Copy(const Asset& original);

/// Whether there is a file for it.
bool Exists(std::string_view key);
/// A content file as it stands; none, with an error, when it can't be read.
std::optional<Json> ReadFile(const std::string& file);
/// The keys of all assets below a folder, or of its files of another kind, in alphabetical order.
std::vector<std::string> List(std::string_view folder = {}, std::string_view extension = ".json");
/// Forgets what nobody but the library holds.
void ReleaseUnused();

void ReportWrongClass(std::string_view key, const Asset& asset, const std::type_info& wanted);
}  // namespace Assets

template <class T>
std::shared_ptr<T> Assets::Load(std::string_view key) {
    const std::shared_ptr<Asset> asset = Load(key);
    auto typed = std::dynamic_pointer_cast<T>(asset);
    if (asset && !typed) ReportWrongClass(key, *asset, typeid(T));
    return typed;
}
