/*
 * Keeps the waiting chests as two comma-separated preference texts, one with type and origin, the
 * other with a 0 or 1 for the script. Add and Remove read the whole queue, alter the copy and hand
 * it to Write, which sorts it, stores both texts and then announces the update. The two texts are
 * matched by position, so they have to be written together and in the same order.
 */
#include "inventory/chests/ChestQueue.h"

#include <fmt/format.h>

#include <algorithm>
#include <charconv>
#include <optional>
#include <string>
#include <string_view>

#include "core/hub/InventoryEventManager.h"
#include "core/vocabulary/Chests.h"
#include "platform/storage/Preferences.h"

namespace InventorySystem {

namespace {

constexpr const char* chestsKey = "InventoryChestQueue";          // "8:1,2:9": which, and where it is from
constexpr const char* scriptsKey = "InventoryManipulationQueue";  // "1,0": whether each follows its script

std::vector<std::string_view> Pieces(std::string_view text) {
    std::vector<std::string_view> pieces;
    while (!text.empty()) {
        const std::string_view piece = text.substr(0, text.find(','));
        text.remove_prefix(std::min(piece.size() + 1, text.size()));
        if (!piece.empty()) pieces.push_back(piece);
    }
    return pieces;
}

std::optional<int> ToNumber(std::string_view text) {
    int number = 0;
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
    // The whole piece has to be a number: "8x" gives none, and so does an empty piece.
    if (error != std::errc() || end != text.data() + text.size()) return {};
    return number;
}

void Write(std::vector<QueuedChest> chests) {
    // Add relies on this sort being stable. With 8:1,2:9 stored, a chest 2:3 put in front ends up
    // as 8:1,2:3,2:9, and one put at the end as 8:1,2:9,2:3.
    std::ranges::stable_sort(chests, std::greater(), &QueuedChest::type);
    std::string queue, scripts;
    for (const QueuedChest& chest : chests) {
        const char* comma = queue.empty() ? "" : ",";
        queue += fmt::format("{}{}:{}", comma, static_cast<int>(chest.type), static_cast<int>(chest.from));
        scripts += fmt::format("{}{}", comma, chest.isScripted ? 1 : 0);
    }
    Preferences::Set(chestsKey, queue);
    Preferences::Set(scriptsKey, scripts);
    InventoryEventManager::ChestQueueUpdated();
}

}  // namespace

std::vector<QueuedChest> ChestQueue::Read() {
    const std::vector<std::string_view> entries = Pieces(Preferences::GetText(chestsKey));
    const std::vector<std::string_view> scripted = Pieces(Preferences::GetText(scriptsKey));
    std::vector<QueuedChest> chests;
    for (size_t i = 0; i < entries.size(); i++) {
        // Without a colon the cut falls on the last character, which leaves nothing for the
        // origin, so the entry is dropped. Pieces yields no empty entries, so size() - 1 can't
        // wrap around.
        const size_t colon = std::min(entries[i].find(':'), entries[i].size() - 1);
        const std::optional<int> type = ToNumber(entries[i].substr(0, colon));
        const std::optional<int> from = ToNumber(entries[i].substr(colon + 1));
        if (type && from)  // what is damaged goes, with its mark
            chests.push_back({static_cast<ChestType>(*type), static_cast<ChestDropType>(*from),
                              i < scripted.size() && scripted[i] == "1"});
    }
    return chests;
}

void ChestQueue::Add(const QueuedChest& chest, bool isFirst) {
    std::vector<QueuedChest> chests = Read();
    chests.insert(isFirst ? chests.begin() : chests.end(), chest);
    Write(std::move(chests));
}

void ChestQueue::Remove(const std::vector<QueuedChest>& opened) {
    std::vector<QueuedChest> chests = Read();
    for (const QueuedChest& chest : opened) {
        // One entry goes for each chest opened, so of two equal chests the second stays unless it
        // is listed too. Type, origin and script mark must all match; a chest that isn't found is
        // passed over.
        const auto place = std::ranges::find(chests, chest);
        if (place != chests.end()) chests.erase(place);
    }
    Write(std::move(chests));
}

}  // namespace InventorySystem
