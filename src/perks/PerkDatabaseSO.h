#pragma once
#include <vector>

#include "core/data/tables/TableAsset.h"
#include "perks/PerkItem.h"
#include "platform/data/OrderedMap.h"
#include "platform/drawing/Colour.h"
#include "platform/ui/Sprite.h"

class Random;

namespace PerkSystem {

/// How perks look.
class PerkVisualMappingSO : public Asset {
public:
    OrderedMap<PerkType, Sprite> icons;
    OrderedMap<PerkTierType, Sprite> frames;
    OrderedMap<std::string, Colour> colours;  // that descriptions name
    FIELDS(icons, frames, colours)

private:
    void Read(const Json& content, DataReader& reader) override;
};

/// All perks, by the way to play that they help. The levels that the player has learned are noted here.
class PerkDatabaseSO : public TableAsset {
public:
    AssetRef<PerkVisualMappingSO> looks;
    /// Whether the table says what is offered, not the dice.
    bool manipulationEnabled = false;
    FIELDS_AFTER(TableAsset, looks, manipulationEnabled)

    void LoadExcel() override;

    using Perks = std::vector<PerkItem*>;
    Perks All();
    /// Those of before as in the table, then the new ones as he chose them.
    Perks Learned();
    /// Of all perks together: one for each choice that the player has made.
    int LearnedLevels() const;
    bool IsAnyLeft() const;
    /// What is left to learn, up to `count` of different kinds; all of one build or tier, where it is named.
    Perks Roll(size_t count, Random& random, PerkBuildType onlyBuild = PerkBuildType::None,
               PerkTierType onlyTier = PerkTierType::None);
    /// Those that the table wants at this level, for this choice; none for the dice.
    Perks Scripted(int levelId, int choice, Random& random);

    /// How much money a level takes until the next perk; none when it has no more.
    std::optional<double> Target(int levelId, int choice) const;

private:
    void Check(const TableCheck& check) const override;
    PerkItem* Find(PerkType type);

    OrderedMap<PerkBuildType, std::vector<PerkItem>> perkItems;
};

}  // namespace PerkSystem
