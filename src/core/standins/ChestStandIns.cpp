/*
 * Answers for chests and tier looks where there are none: the installer at the end binds both
 * interfaces to objects that keep no state and change nothing.
 */
#include "core/interfaces/IChestManager.h"
#include "core/interfaces/ITierMappingProvider.h"
#include "core/vocabulary/Chests.h"
#include "core/vocabulary/Customization.h"
#include "platform/injection/Installer.h"
#include "platform/ui/Sprite.h"

namespace {

// Adding and removing do nothing, so the counts stay 0 and the lists empty. The two methods that
// must name a chest say `COMMON` even so; only the counts tell that there is none.
struct NoChests : ChestSystem::IChestManager {
    void AddChest(ChestType, ChestDropType, bool) override {}
    void AddChests(const std::vector<ChestType>&, ChestDropType, const std::vector<bool>&) override {}
    void RemoveChest() override {}
    void RemoveHighestTierChest() override {}
    void ClearChests() override {}
    int GetChestCount() const override { return 0; }
    int GetOpenedChestCount() const override { return 0; }
    int TotalChestCount() const override { return 0; }
    std::vector<ChestType> GetNextChests() const override { return {}; }
    std::vector<ChestType> GetNextChestsHigherToLowerTier() const override { return {}; }
    std::vector<bool> GetNextManipulations() const override { return {}; }
    ChestType GetLastAddedChest() const override { return ChestType::COMMON; }
    ChestType GetHighestTierInQueue() const override { return ChestType::COMMON; }
};

struct NoTierLooks : ITierMappingProvider {
    // The one blank sprite that all sprite methods answer by reference, so it has to live as long
    // as anyone uses what they gave him.
    Sprite none;
    Colour GetTierColor(CustomizationTierType tier) const override {
        // Indexed by the tier's number, which must be 0 to 4: tier 2 gets the third colour. A
        // further tier needs its own entry here, or the read goes past the end.
        static constexpr Colour colours[] = {
            {0, 0, 0}, {0.3f, 0.42f, 0.55f}, {0.17f, 0.48f, 0.9f}, {0.6f, 0.3f, 0.85f}, {0.95f, 0.55f, 0.1f}};
        return colours[static_cast<size_t>(tier)];
    }
    Colour GetChestColor(ChestType) const override { return {0, 0, 0}; }
    const Sprite& GetTierBackground(CustomizationTierType) const override { return none; }
    const Sprite& GetButtonSprite(ChestType) const override { return none; }
    const Sprite& GetNameSprite(ChestType) const override { return none; }
    const Sprite& GetStrokeOfferSprite(ChestType) const override { return none; }
    const Sprite& GetStrokeOpenSprite(ChestType) const override { return none; }
    const Sprite& GetOfferBackgroundSprite(ChestType) const override { return none; }
};

}  // namespace

INSTALLER(ChestStandIns) {
    container.Bind<ChestSystem::IChestManager>().New<NoChests>().StandIn();
    container.Bind<ITierMappingProvider>().New<NoTierLooks>().StandIn();
}
