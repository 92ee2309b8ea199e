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

    /// In a description "<" begins the next of these colours, which are separated by commas, and ">" ends it.
    std::string Colourise(std::string_view description, std::string_view names) const;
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
    Perks Learned();
    /// Of all perks together: one for each choice that the player has made.
    int LearnedLevels() const;
    bool IsAnyLeft() const;
    /// What is left to learn, up to `count` of different kinds.
    Perks Roll(size_t count, Random& random);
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
