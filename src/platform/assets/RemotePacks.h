#pragma once
#include <cstdint>
#include <functional>
#include <string>

#include "platform/tasks/Task.h"

/// Content that comes from a server, in packs. The setting "content" says where, { "address": "https://..."
/// }; `catalog.json` there lists the files of each pack:
///
///     { "Cars2027": [{ "file": "cars/X001.json", "size": 1234, "digest": "<SHA-256>" }] }
///
/// A file is kept only when it is exactly what the catalog says. From then on `Assets` finds it, unless the
/// game brings one of that name. What goes wrong ends the task with an error.
namespace RemotePacks {
/// Where they are kept on this device.
void Open(const std::string& folder);

/// Answers whether the server's catalog was another one.
Task<bool> UpdateCatalog(CancelToken token = {});
/// Bytes that are still missing on this device. Of a pack that no catalog knows, that is an error.
int64_t MissingBytes(const std::string& pack);
/// Tells how many bytes have come after each file.
Task<> Download(std::string pack, std::function<void(int64_t)> onProgress, CancelToken token = {});
}  // namespace RemotePacks
