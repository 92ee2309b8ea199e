#pragma once
#include <functional>
#include <map>
#include <string>
#include <vector>

#include "platform/data/Enum.h"
#include "platform/tasks/Task.h"

/// `Downloading` comes with the size in MB.
ENUM(RemoteContentStatus, Checking, UpToDate, UpdateAvailable, Downloading, Downloaded, Cancelled, Error)

/// Brings packs of content from the server to this device. The game has none so far.
namespace RemoteContent {
using OnStatus = std::function<void(RemoteContentStatus, float)>;
using OnProgress = std::function<void(const std::string& pack, float bytes)>;

bool AreDownloaded(const std::vector<std::string>& packs);
/// For each pack, what is still missing.
std::map<std::string, int64_t> CalculateDownloadSize(const std::vector<std::string>& packs);

/// Fetches the catalog, and then what is missing of these packs, one after the other. Tells by its status how
/// that ends; it never fails. Both functions may be none.
Task<> CheckAndDownload(std::vector<std::string> packs, OnStatus onStatus, OnProgress onProgress,
                        CancelToken token = {});  // spare
}  // namespace RemoteContent
