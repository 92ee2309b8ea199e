/*
 * Keeps the levels of the player's perks, saves them, and measures how far his earnings have come
 * towards the next one. Teach and Forget change a level, save it and announce it; their PerksReady
 * event leads back to Measure, which sets the share that LetChoose waits for. Nothing here takes
 * money from `progress` when a perk is learned: Collected subtracts the prices of earlier choices
 * instead, so the number of learned levels decides which target applies.
 */
#include "perks/PerkManager.h"

#include <algorithm>

#include "core/hub/DebugAction.h"
#include "core/hub/FreeMoment.h"
#include "core/hub/events/Currencies.h"
#include "core/hub/events/DeveloperTools.h"
#include "core/hub/events/GameFlow.h"
#include "core/hub/events/Perks.h"
#include "core/hub/events/Screens.h"
#include "core/hub/events/Worlds.h"
#include "core/interfaces/ICurrentLevelProvider.h"
#include "core/save/SaveSystem.h"
#include "core/vocabulary/Levels.h"
#include "core/vocabulary/Screens.h"
#include "platform/data/Registry.h"
#include "platform/injection/Installer.h"
#include "platform/objects/BindComponent.h"
#include "platform/storage/Preferences.h"

namespace Hub = Managers::EventManager;
using Managers::SaveSystem;

namespace PerkSystem {

REGISTER(PerkManager)
INSTALLER(PerkManagerInstaller) { BindComponent<PerkManager>(container); }

namespace {
constexpr const char* savedKey = "EquippedPerkItems";
constexpr const char* choiceKey = "ManipulationIndex";  // of all cars together
}  // namespace

void PerkManager::OnEnabled() {
    Listen(Hub::PreStartGame, &PerkManager::Load);
    Listen(Hub::LevelIncreased, &PerkManager::ForgetAll);
    Listen(Hub::AddSoftCurrency, &PerkManager::OnEarned);
    Listen(progress->OnValueChanged, &PerkManager::Measure);
    Listen(Hub::StartGame, &PerkManager::Measure);  // perhaps back from another world
    Listen(Hub::PerksReady, &PerkManager::Measure);
    for (const auto& [name, isOff] : {std::pair("ProgressBar_Active", false), {"ProgressBar_DeActive", true}})
        Listen(DebugAction(name, "Default"), [this, isOff = isOff] {
            _testMode = isOff;
            Measure();
        });
    Listen(DebugAction("Reset Perks", "Default"), [this] {
        // Learned gives a list of its own, so perks can be forgotten while the loop runs over it.
        for (PerkItem* perk : Learned())
            while (perk->IsLearned()) Forget(*perk);
    });
    for (const auto& [name, remove] : {std::pair("Add Perk", false), {"Remove Perk", true}})
        Listen(DebugAction(name, "Default"), [remove = remove] {
            Hub::PerkTestModeRemoveState = remove;
            Hub::ChangeScreen(ScreenType::PerkTest);
        });
}

void PerkManager::Load() {
    const auto saved = SaveSystem::Load<std::vector<SerializablePerkItem>>(savedKey);
    for (PerkItem* perk : All()) {
        const auto known =
            std::ranges::find(saved, static_cast<int>(perk->perkType), &SerializablePerkItem::ID);
        // A perk that the save doesn't name goes back to 0, which lets ForgetAll delete the save
        // and simply load again. The clamp keeps a level within the table if the save holds a
        // higher one.
        perk->level =
            known == saved.end() ? 0 : std::clamp(known->Level, 0, static_cast<int>(perk->perkLevels.size()));
        perk->choice = 0;
    }
    Hub::PerksInitialized();
}

void PerkManager::Save() const {
    std::vector<SerializablePerkItem> saved;
    // The choice isn't saved, so after loading the learned perks stand in table order.
    for (const PerkItem* perk : Learned()) saved.push_back({static_cast<int>(perk->perkType), perk->level});
    SaveSystem::Save(savedKey, saved);
}

void PerkManager::ForgetAll() {
    SaveSystem::Delete(savedKey);
    Load();
}

int PerkManager::Choices() const { return database->LearnedLevels(); }

PerkDatabaseSO::Perks PerkManager::Offer(size_t count) const {
    const PerkDatabaseSO::Perks scripted =
        database->Scripted(currentLevelID->Value(), Preferences::GetInt(choiceKey), *random);
    return scripted.empty() ? database->Roll(count, *random) : scripted;
}

void PerkManager::Learn(PerkItem& perk) {
    // Teach asks this too, but here it keeps a finished perk from moving the table's counter on.
    if (perk.ReachedMaxLevel()) return;
    Preferences::Set(choiceKey, Preferences::GetInt(choiceKey) + 1);
    Teach(perk);
}

void PerkManager::Teach(PerkItem& perk) {
    if (perk.ReachedMaxLevel()) return;
    perk.level++;
    // Taken after the level has risen, so the first choice is 1, and 0 remains the mark of loaded
    // perks.
    perk.choice = Choices();
    Save();
    Hub::ApplyPerk(&perk);
    Hub::PerksReady();
}

void PerkManager::Forget(PerkItem& perk) {
    if (!perk.IsLearned()) return;
    perk.level--;
    Save();
    Hub::ApplyPerk(&perk);
    Hub::PerksReady();
}

// The bar.

void PerkManager::OnEarned(double amount) {
    if (amount > 0) progress->Add(amount);  // kept with the money
}

double PerkManager::Collected() const {
    double collected = progress->Value();
    // With 500 earned, prices of 100 and 150 and two levels learned, 250 are in the bar. A missing
    // price counts as 0, and levels taught without being paid for can't push the result below 0.
    for (int choice = Choices(); choice-- > 0;)
        collected -= database->Target(currentLevelID->Value(), choice).value_or(0);
    return std::max(0.0, collected);
}

std::optional<double> PerkManager::Target() const {
    if (currentLevel->GetWorld() == GameWorld::CustomersGarage) return {};
    return database->IsAnyLeft() ? database->Target(currentLevelID->Value(), Choices()) : std::nullopt;
}

void PerkManager::Measure() {
    if (_testMode) return;
    const std::optional<double> target = Target();
    // Money beyond the target isn't lost: the share stops at 1, but the rest stays in `progress`
    // and counts for the next perk.
    _share = target ? std::optional(std::min(1.0, Collected() / *target)) : std::nullopt;
    onShareChanged();
}

/// When the bar is full, and the player lets go of the car on the free road.
Task<> PerkManager::LetChoose() {
    for (;;) {
        // An empty share compares as less than 1, so without a target this goes on waiting.
        co_await FreeMomentIf([this] { return _share >= 1.0 && !_testMode; }, {}, Visitor::Owned);
        Hub::ChangeScreen(ScreenType::PerkSelection);
    }
}

}  // namespace PerkSystem
