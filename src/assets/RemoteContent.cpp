/*
 * Brings downloadable packs up to date and reports the steps through callbacks. CheckAndDownload
 * replaces empty callbacks and runs Download, which refreshes the catalog, leaves early when
 * nothing is missing, and otherwise adds up the sizes and fetches the packs one after another.
 * Failure and cancellation end in a status and aren't thrown on, so callers must watch onStatus to
 * learn the outcome.
 */
#include "assets/RemoteContent.h"

#include <algorithm>

#include "platform/assets/RemotePacks.h"
#include "platform/log/Log.h"

bool RemoteContent::AreDownloaded(const std::vector<std::string>& packs) {
    return std::ranges::all_of(packs, [](const auto& pack) { return RemotePacks::MissingBytes(pack) == 0; });
}

std::map<std::string, int64_t> RemoteContent::CalculateDownloadSize(const std::vector<std::string>& packs) {
    std::map<std::string, int64_t> sizes;
    for (const std::string& pack : packs) sizes[pack] = RemotePacks::MissingBytes(pack);
    return sizes;
}

/// Not when one of them was never heard of, either.
static bool HasAll(const std::vector<std::string>& packs) {
    try {
        return RemoteContent::AreDownloaded(packs);
    } catch (const std::exception&) {
        return false;
    }
}

// The references hold because CheckAndDownload keeps the objects in its own frame while it awaits
// this.
static Task<> Download(const std::vector<std::string>& packs, const RemoteContent::OnStatus& onStatus,
                       const RemoteContent::OnProgress& onProgress, CancelToken token) {
    using enum RemoteContentStatus;
    onStatus(Checking, 0);
    try {
        // An empty list skips the catalog and ends as UpToDate, since all_of is true for no packs.
        if (!packs.empty()) co_await RemotePacks::UpdateCatalog(token);
    } catch (const std::exception&) {
        if (!HasAll(packs)) throw;  // whoever has them all can play offline
    }
    if (RemoteContent::AreDownloaded(packs)) {
        Log::Info("No updates available for remote assets.");
        co_return onStatus(UpToDate, 0);
    }
    onStatus(UpdateAvailable, 0);
    int64_t bytes = 0;
    for (const auto& [pack, size] : RemoteContent::CalculateDownloadSize(packs)) bytes += size;
    // 5242880 missing bytes are reported as 5 megabytes, whereas onProgress gets the plain count
    // for one pack.
    const float megabytes = static_cast<float>(bytes) / (1 << 20);
    onStatus(Downloading, megabytes);
    Log::Info("Total download size for remote assets: {:.2f} MB", megabytes);
    for (const std::string& pack : packs)
        co_await RemotePacks::Download(
            pack, [&](int64_t done) { onProgress(pack, static_cast<float>(done)); }, token);
    Log::Info("Remote assets downloaded successfully.");
    onStatus(Downloaded, 0);
}

Task<> RemoteContent::CheckAndDownload(std::vector<std::string> packs, OnStatus onStatus,
                                       OnProgress onProgress, CancelToken token) {
    // Download calls both without a check, so a missing callback becomes one that does nothing.
    if (!onStatus) onStatus = [](RemoteContentStatus, float) {};
    if (!onProgress) onProgress = [](const std::string&, float) {};
    try {
        co_await Download(packs, onStatus, onProgress, token);
    } catch (...) {
        // Without a failure text, what was caught is a cancellation.
        const std::optional<std::string> failure = CaughtFailure();
        if (failure)
            Log::Error("Remote content update failed: {}", *failure);
        else
            Log::Warning("Remote content update was cancelled.");
        onStatus(failure ? RemoteContentStatus::Error : RemoteContentStatus::Cancelled, 0);
    }
}
