/*
 * Stores records and parameters as text in Preferences, and tells listeners of the writes and
 * deletions made through SaveText and Delete. Moving and swapping are built from those two, so
 * they are announced as well. Parameters take two ways: common ones lie under their SaveKey alone,
 * those of a level under SaveKey plus level and car. SetAllTargetParameterAssets has to sort them
 * into the two lists first, since the other methods that work on a whole list find nothing to do
 * while it is empty. Saving a level also needs a finished load, which sets loadedLevel.
 */
#include "core/save/SaveSystem.h"

#include <fmt/format.h>

#include <optional>
#include <stdexcept>

#include "core/parameters/ParameterAsset.h"
#include "platform/log/Log.h"
#include "platform/memory/PerGame.h"
#include "platform/storage/Preferences.h"

namespace Managers {

namespace {

// Both lists borrow their pointers: the parameters have to outlive them or be replaced through
// SetAllTargetParameterAssets.
PER_GAME SaveSystem::ParameterAssets common;
PER_GAME SaveSystem::ParameterAssets ofLevel;
/// The level and car whose values the parameters hold; none before the first load and while one is under way.
PER_GAME std::optional<std::string> loadedLevel;

/// What stands behind a parameter's name in its key.
std::string KeyOfLevel(int levelID, std::string_view uniqueKey) {
    // Level 3 with the car key "Van" gives "3Van"; a parameter whose SaveKey is "Fuel" is then
    // stored under "Fuel3Van".
    return fmt::format("{}{}", levelID, uniqueKey);
}

/// The text would be lost with the next save. Some records are read again and again; once is enough.
void PutAside(const std::string& key, std::string_view problem, std::string_view what = "starts anew") {
    const std::string aside = key + ".unreadable";
    if (Preferences::Has(aside) && Preferences::GetText(aside) == Preferences::GetText(key)) return;
    Log::Error("{} can't be read and {}: {}. The old text is now {}", key, what, problem, aside);
    // Goes straight to Preferences, so listeners of OnMirroredSave don't hear of the text put
    // aside.
    Preferences::Set(aside, std::string(Preferences::GetText(key)));
}

}  // namespace

void SaveSystem::SaveText(const std::string& key, const std::string& text) {
    Preferences::Set(key, text);
    Preferences::Flush();
    // Told last, so a listener that looks the key up finds the new text.
    NotifyMirroredSave(key, text);
}

bool SaveSystem::LoadRecord(const std::string& key, const Type& type, void* to) {
    if (!Has(key)) return false;
    try {
        ReadRecord(Preferences::GetText(key), type, to, key);
        return true;
    } catch (const JsonError& error) {
        PutAside(key, error.what());
        // False makes the template return a fresh value, so whatever was filled in before the
        // error is dropped.
        return false;
    }
}

bool SaveSystem::LoadSoundItems(const std::string& key, const Type& list, void* to) {
    if (!Has(key)) return false;
    try {
        const std::string problem = ReadSoundItems(Preferences::GetText(key), list, to, key);
        // Still counts as loaded: the list keeps its readable items, while the whole old text is
        // put aside because the next save writes only those.
        if (!problem.empty()) PutAside(key, problem, "goes on without a part");
        return true;
    } catch (const JsonError& error) {
        PutAside(key, error.what());
        return false;
    }
}

bool SaveSystem::Has(std::string_view key) { return Preferences::Has(key); }

void SaveSystem::Delete(const std::string& key) {
    if (!Has(key)) return;
    Preferences::Delete(key);
    Preferences::Flush();
    NotifyMirroredDelete(key);
}

void SaveSystem::Move(const std::string& key, const std::string& newKey) {
    if (!Has(key)) return;
    SaveText(newKey, std::string(Preferences::GetText(key)));
    Delete(key);
}

void SaveSystem::Swap(const std::string& key, const std::string& other) {
    if (!Has(key)) return Move(other, key);
    // A copy, since the next line deletes the original. When the other key holds nothing, Move
    // does nothing and the text simply changes its key.
    const std::string text(Preferences::GetText(key));
    Delete(key);
    Move(other, key);
    SaveText(other, text);
}

void SaveSystem::DeleteAside(const std::string& start) {
    for (const std::string& key : Preferences::KeysWith(start)) Delete(key);
}

void SaveSystem::TakeBack(const std::string& start) {
    // With the start "old.", the text under "old.gold" returns to "gold" and replaces what was
    // there.
    for (const std::string& key : Preferences::KeysWith(start)) Move(key, key.substr(start.size()));
}

void SaveSystem::Save(const std::string& key, ParameterAsset& parameter) {
    // Cleared before the write is announced, so a mark set by a listener meanwhile isn't lost.
    parameter.changed = false;
    SaveText(key, parameter.GetAsString());
}

void SaveSystem::Load(const std::string& key, ParameterAsset& parameter) {
    parameter.BeforeBind();
    if (!Has(key)) return;
    try {
        // Read throws before SetValue is reached, so unreadable text leaves the parameter as
        // BeforeBind left it.
        parameter.SetFromString(Preferences::GetText(key));
        parameter.changed = false;
    } catch (const std::exception& error) {
        PutAside(key, error.what());
    }
}

void SaveSystem::SaveCommonParameterAssets() {
    for (ParameterAsset* parameter : common) Save(parameter->SaveKey, *parameter);
}

void SaveSystem::SaveLevelParameterAssets() {
    if (!loadedLevel) {
        Log::Warning("A level is to be saved before it was loaded: nothing is written");
        return;
    }
    std::string key;  // one for all, since each payment on the road comes here
    for (ParameterAsset* parameter : ofLevel)
        Save(key.assign(parameter->SaveKey).append(*loadedLevel), *parameter);
}

void SaveSystem::LoadCommonParameterAssets() {
    for (ParameterAsset* parameter : common) {
        // Load would otherwise put the older stored value over the change.
        if (parameter->changed) Save(parameter->SaveKey, *parameter);
        Load(parameter->SaveKey, *parameter);
    }
}

void SaveSystem::LoadLevelParameterAssets(int levelID, std::string_view uniqueKey) {
    loadedLevel.reset();  // who saves when he hears of a value would write those that are still to come
    const std::string level = KeyOfLevel(levelID, uniqueKey);
    for (ParameterAsset* parameter : ofLevel) Load(parameter->SaveKey + level, *parameter);
    loadedLevel = level;
}

void SaveSystem::DeleteSpesificCommonParameterAssets(const ParameterAssets& parameterAssets) {
    for (ParameterAsset* parameter : parameterAssets) {
        if (!parameter) continue;
        parameter->Reset();
        // After the reset, so that anything stored under the key while it runs goes too.
        Delete(parameter->SaveKey);
    }
}

void SaveSystem::DeleteLevelParameterAssets(int levelID, std::string_view uniqueKey) {
    const std::string level = KeyOfLevel(levelID, uniqueKey);
    // Only the stored texts go; the parameters in memory keep their values until the next load.
    for (ParameterAsset* parameter : ofLevel) Delete(parameter->SaveKey + level);
    if (loadedLevel == level) loadedLevel.reset();  // else the next save would bring them back
}

void SaveSystem::MoveLevelParameterAssets(int fromLevelID, int toLevelID, std::string_view uniqueKey) {
    const std::string from = KeyOfLevel(fromLevelID, uniqueKey), to = KeyOfLevel(toLevelID, uniqueKey);
    for (ParameterAsset* parameter : ofLevel) Move(parameter->SaveKey + from, parameter->SaveKey + to);
}

void SaveSystem::SetAllTargetParameterAssets(const ParameterAssets& parameterAssets) {
    common.clear();
    ofLevel.clear();
    // The new parameters hold no level's values yet, so saving a level does nothing until one is
    // loaded.
    loadedLevel.reset();
    for (ParameterAsset* parameter : parameterAssets) {
        if (parameter->IsSaved()) (parameter->SaveByLevel() ? ofLevel : common).push_back(parameter);
    }
}

void SaveSystem::NotifyMirroredSave(const std::string& key, const std::string& value) {
    // A text under an empty key is stored, but not announced.
    if (!key.empty()) OnMirroredSave(key, value);
}

void SaveSystem::NotifyMirroredDelete(const std::string& key) {
    if (!key.empty()) OnMirroredDelete(key);
}

}  // namespace Managers
