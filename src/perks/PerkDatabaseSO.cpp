/*
 * Builds the perks from table rows, grouped by the way to play, and answers what the player has
 * learned and what he can be offered next. LoadExcel fills `perkItems`, and the queries hand out
 * pointers into its vectors, so another load makes pointers from before it stale. Check reads the
 * same tables by itself and reports, among other things, rows that the loader passes over in
 * silence. Roll draws an offer by chance and Scripted takes one from a table; neither changes a
 * perk, as levels are raised through the pointers by the manager.
 */
#include "perks/PerkDatabaseSO.h"

#include <algorithm>
#include <set>

#include "core/data/tables/ColourMarks.h"
#include "core/data/tables/ContentCheck.h"
#include "core/data/tables/GameData.h"
#include "core/data/tables/TableCheck.h"
#include "core/data/tables/rows/Perks.h"
#include "core/hub/PerkStats.h"
#include "platform/assets/BindAsset.h"
#include "platform/data/Registry.h"
#include "platform/injection/Installer.h"
#include "platform/log/Log.h"
#include "platform/random/Random.h"

namespace PerkSystem {

REGISTER(PerkVisualMappingSO)
REGISTER(PerkDatabaseSO)

INSTALLER(PerkInstaller) {
    BindAsset<PerkVisualMappingSO>(container, "perks/Looks");
    BindAsset<PerkDatabaseSO>(container, "perks/Perks");
}

void PerkVisualMappingSO::Read(const Json& content, DataReader& reader) {
    Asset::Read(content, reader);
    ContentCheck(content, reader).Complete("frames", frames);
}

// Walks through the builds in turn. It gives null for a type that has no perk, and callers rely on
// that: Roll takes it as "nothing has to be learned first".
PerkItem* PerkDatabaseSO::Find(PerkType type) {
    for (auto& [build, perks] : perkItems) {
        const auto perk = std::ranges::find(perks, type, &PerkItem::perkType);
        if (perk != perks.end()) return &*perk;
    }
    return nullptr;
}

void PerkDatabaseSO::LoadExcel() {
    // Perks, levels and effects are read in this order, as each pass looks up what the one before
    // has made. New items start at level 0, so what the player has learned must be restored after
    // a load.
    perkItems.Clear();
    for (const PerkBuildData& row : excelData->Rows(Tables::PerkBuildData))
        perkItems[row.PerkBuildType].push_back({.perkType = row.PerkType,
                                                .connectedPerkType = row.ConnectedPerkType,
                                                .perkTierType = row.TierType,
                                                .perkName = row.PerkName,
                                                .perkShortName = row.ShortName,
                                                .perkLevels = {}});
    for (const PerkLevelData& row : excelData->Rows(Tables::PerkLevelData)) {
        PerkItem* perk = Find(row.PerkType);
        // Levels have to come in order and without gaps: with two of them stored, only a row for
        // level 3 is taken, while a second 2 or a 4 is skipped.
        if (!perk || row.PerkLevel != static_cast<int>(perk->perkLevels.size()) + 1) continue;
        perk->perkLevels.push_back(
            {.levelDescription = ColourMarks::Colourise(row.LevelDescription, row.ColorValue, looks->colours),
             .conditionType = row.ConditionType,
             .comparisionType = row.ComparisionType,
             .threshold = row.ComparisionValue,
             .perkEffects = {}});
    }
    for (const PerkEffectData& row : excelData->Rows(Tables::PerkEffectData)) {
        PerkItem* perk = Find(row.PerkType);
        // Levels count from 1 and the vector from 0, so an effect of level 3 goes to index 2. A
        // row for a level that wasn't stored above is dropped.
        if (!perk || row.PerkLevel < 1 || row.PerkLevel > static_cast<int>(perk->perkLevels.size())) continue;
        perk->perkLevels[row.PerkLevel - 1].perkEffects.push_back(
            {row.EffectType, row.OperationType, static_cast<float>(row.Percentage), row.EffectValue,
             row.Duration, row.Cooldown});
    }
}

void PerkDatabaseSO::Check(const TableCheck& check) const {
    // Level 0 stands for the perk itself, so that level 1 finds one before it just as level 2
    // does.
    std::set<std::pair<PerkType, int>> levels, effective;
    for (const PerkBuildData& row : excelData->Rows(Tables::PerkBuildData)) {
        check.That(levels.insert({row.PerkType, 0}).second, &row, "PerkType", "the perk is there already");
        check.That(looks->icons.Find(row.PerkType), &row, "PerkType", "it has no icon");
    }
    for (const PerkLevelData& row : excelData->Rows(Tables::PerkLevelData)) {
        check.That(levels.contains({row.PerkType, row.PerkLevel - 1}), &row, "PerkLevel",
                   "there is no perk with the level before");
        // Noted even when the check has failed, so one gap gives one report: of the levels 1, 3
        // and 4 only 3 is named, although the loader skips both 3 and 4.
        levels.insert({row.PerkType, row.PerkLevel});
        const bool isTold =
            row.ConditionType != ConditionType::Overtake && row.ConditionType != ConditionType::ShiftBoost;
        check.That(isTold, &row, "ConditionType", "nothing in the game tells when");
        // PerkLevel::IsMet is false without a comparison, so a condition that lacks one could
        // never be met.
        check.That(row.ConditionType == ConditionType::None || row.ComparisionType != ComparisionType::None,
                   &row, "ComparisionType", "is missing");
        ColourMarks::Check(check, &row, row.LevelDescription, row.ColorValue, looks->colours);
    }
    for (const PerkEffectData& row : excelData->Rows(Tables::PerkEffectData)) {
        check.That(levels.contains({row.PerkType, row.PerkLevel}), &row, "PerkLevel",
                   "there is no such level");
        check.That(PerkStats::IsRead(row.EffectType), &row, "EffectType", "nothing in the game reads it");
        const bool isFactor =
            row.OperationType == OperationType::Multiply || row.OperationType == OperationType::Divide;
        // A factor of 0 would wipe out the number it multiplies, or be divided by.
        check.That(!isFactor || row.EffectValue != 0, &row, "EffectValue", "must not be 0");
        effective.insert({row.PerkType, row.PerkLevel});
    }
    // This needs a second walk over the levels: which of them do nothing is known only after the
    // last effect row.
    for (const PerkLevelData& row : excelData->Rows(Tables::PerkLevelData))
        check.That(effective.contains({row.PerkType, row.PerkLevel}), &row, "PerkLevel", "it has no effects");
}

// What the player has, and what he may learn.

PerkDatabaseSO::Perks PerkDatabaseSO::All() {
    // The pointers lead to the stored perks, not to copies, so a caller that changes a level
    // changes it for all.
    Perks all;
    for (auto& [build, perks] : perkItems)
        for (PerkItem& perk : perks) all.push_back(&perk);
    return all;
}

PerkDatabaseSO::Perks PerkDatabaseSO::Learned() {
    Perks learned = All();
    std::erase_if(learned, [](const PerkItem* perk) { return !perk->IsLearned(); });
    // The sort has to be stable: perks loaded from a save all have choice 0 and would otherwise
    // lose the order of the table. A perk that gains another level takes the newer number and
    // moves towards the end.
    std::ranges::stable_sort(learned, {}, &PerkItem::choice);
    return learned;
}

int PerkDatabaseSO::LearnedLevels() const {
    // Summed anew at each call, so it also falls when a level is forgotten. Perks at levels 2 and
    // 1 give 3, which PerkManager uses as the index of the next target.
    int levels = 0;
    for (const auto& [build, perks] : perkItems)
        for (const PerkItem& perk : perks) levels += perk.level;
    return levels;
}

bool PerkDatabaseSO::IsAnyLeft() const {
    // Only levels count here, not whether the connected perk is learned. A perk without levels
    // counts as finished.
    for (const auto& [build, perks] : perkItems)
        for (const PerkItem& perk : perks)
            if (!perk.ReachedMaxLevel()) return true;
    return false;
}

PerkDatabaseSO::Perks PerkDatabaseSO::Roll(size_t count, Random& random, PerkBuildType onlyBuild,
                                           PerkTierType onlyTier) {
    const auto canLearn = [this, onlyTier](const PerkItem& perk) {
        const PerkItem* first = Find(perk.connectedPerkType);
        // One level of the connected perk is enough to open this one.
        return !perk.ReachedMaxLevel() && (!first || first->IsLearned()) &&
               (onlyTier == PerkTierType::None || perk.perkTierType == onlyTier);
    };
    // First a way to play, then a perk of it: so each way has the same chance.
    std::vector<Perks> builds;
    for (auto& [build, perks] : perkItems) {
        if (onlyBuild != PerkBuildType::None && build != onlyBuild) continue;
        Perks open;
        for (PerkItem& perk : perks)
            if (canLearn(perk)) open.push_back(&perk);
        // Builds with nothing to learn are left out, so the draws below find at least one perk in
        // each.
        if (!open.empty()) builds.push_back(std::move(open));
    }
    Perks offer;
    while (offer.size() < count && !builds.empty()) {
        const auto build = builds.begin() + random.Range(0, static_cast<int>(builds.size()));
        // With one build of three perks and one of a single perk, the single one has a chance of
        // 1/2 in the first draw, and the others 1/6 each.
        const auto perk = build->begin() + random.Range(0, static_cast<int>(build->size()));
        offer.push_back(*perk);
        // A drawn perk is taken out, so it can't be offered twice. An emptied build goes too, and
        // when none remain the offer stays shorter than `count`.
        build->erase(perk);
        if (build->empty()) builds.erase(build);
    }
    return offer;
}

PerkDatabaseSO::Perks PerkDatabaseSO::Scripted(int levelId, int choice, Random& random) {
    Perks offer;
    for (const PerkManipulationData& row : excelData->Rows(Tables::PerkManipulationData)) {
        if (!manipulationEnabled || row.LevelId != levelId || row.Index != choice) continue;
        for (const PerkType type : {row.Perk1, row.Perk2, row.Perk3}) {
            PerkItem* perk = Find(type);
            // What has to be learned first isn't asked here: the table may offer a perk that Roll
            // would hold back. Finished perks, repeated ones and types without a perk are left
            // out.
            if (perk && !perk->ReachedMaxLevel() && std::ranges::find(offer, perk) == offer.end())
                offer.push_back(perk);
        }
    }
    random.Shuffle(offer);
    return offer;
}

std::optional<double> PerkDatabaseSO::Target(int levelId, int choice) const {
    // The first row that fits wins. Choices count from 0, so the price of the first perk stands at
    // index 0.
    for (const PerkProgressData& row : excelData->Rows(Tables::PerkProgressData))
        if (row.LevelId == levelId && row.Index == choice) return row.Amount;
    return {};
}

}  // namespace PerkSystem
