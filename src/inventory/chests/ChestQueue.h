#pragma once
#include <vector>

namespace InventorySystem {

enum class ChestDropType;
enum class ChestType;

/// A chest that waits for the driver.
struct QueuedChest {
    ChestType type{};
    ChestDropType from{};
    bool isScripted = false;
    bool operator==(const QueuedChest&) const = default;
};

/// The driver's chests: the best ones first, those of a kind as they came. The preferences hold them, and
/// nothing else does.
namespace ChestQueue {
std::vector<QueuedChest> Read();
/// Last of its kind, or first.
void Add(const QueuedChest& chest, bool isFirst);
void Remove(const std::vector<QueuedChest>& opened);
}  // namespace ChestQueue

}  // namespace InventorySystem
