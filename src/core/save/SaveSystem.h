#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "platform/data/Records.h"
#include "platform/events/Event.h"
#include "platform/memory/PerGame.h"

namespace QuillmereSDK::ParameterSystem {
class ParameterAsset;
}

namespace Managers {

/// Keeps what the player has achieved. What is saved and deleted in one frame is durable together at its end:
/// so pay a reward in the frame that marks it as taken. Whatever is written or deleted is announced, and the
/// cloud save follows.
class SaveSystem {
public:
    using ParameterAssets = std::vector<QuillmereSDK::ParameterSystem::ParameterAsset*>;

    // Records, each under a key of its owner.

    template <IsDescribed T>
    static void Save(const std::string& key, const T& data) {
        SaveText(key, WriteRecord(data));
    }
    /// An empty value when there is none. One that can't be read counts as none; its text is put aside before
    /// anything overwrites it.
    template <IsDescribed T>
    static T Load(const std::string& key) {
        T data{};
        if (!LoadRecord(key, typeOf<T>, &data)) return {};
        return data;
    }
    /// A list that goes without what can't be read of it. Else the next save would wipe the rest, too.
    template <IsDescribed T>
    static std::vector<T> LoadSoundItems(const std::string& key) {
        std::vector<T> list;
        if (!LoadSoundItems(key, typeOf<std::vector<T>>, &list)) return {};
        return list;
    }
    static bool Has(std::string_view key);
    static void Delete(const std::string& key);
    /// Replaces what the new key had. Without anything under the old one nothing happens.
    static void Move(const std::string& key, const std::string& newKey);
    static void Swap(const std::string& key, const std::string& other);

    // What makes room for something else under its keys is kept under the same ones, with a start of its own.
    static void DeleteAside(const std::string& start);
    static void TakeBack(const std::string& start);

    // Parameters. Those of a level are kept under the level's id and a key for the car, most often
    // `GetCurrentCarSaveKey`.

    static void SaveCommonParameterAssets();
    /// For the level and car that they were loaded for, even when another is the current one by now. Does
    /// nothing before a level was loaded: there is nothing yet but first values.
    static void SaveLevelParameterAssets();
    /// Tells all who follow them. What was changed since the last save is saved first, and so stays.
    static void LoadCommonParameterAssets();
    /// What isn't saved for this level and car starts anew.
    static void LoadLevelParameterAssets(int levelID, std::string_view uniqueKey);
    /// They start anew.
    static void DeleteSpesificCommonParameterAssets(const ParameterAssets& parameterAssets);
    static void DeleteLevelParameterAssets(int levelID, std::string_view uniqueKey);
    /// The same car under another number.
    static void MoveLevelParameterAssets(int fromLevelID, int toLevelID, std::string_view uniqueKey);
    /// From all parameters, takes those that are kept.
    static void SetAllTargetParameterAssets(const ParameterAssets& parameterAssets);

    // For the cloud save. What goes to the store without this class is in it only if it is told here. Chests
    // that wait, countdowns and hints are not: they stay on the device.

    PER_GAME inline static Event<const std::string&, const std::string&> OnMirroredSave;
    PER_GAME inline static Event<const std::string&> OnMirroredDelete;
    static void NotifyMirroredSave(const std::string& key, const std::string& value);
    static void NotifyMirroredDelete(const std::string& key);

private:
    using ParameterAsset = QuillmereSDK::ParameterSystem::ParameterAsset;

    static void SaveText(const std::string& key, const std::string& text);
    static bool LoadRecord(const std::string& key, const Type& type, void* to);
    static bool LoadSoundItems(const std::string& key, const Type& list, void* to);
    static void Save(const std::string& key, ParameterAsset& parameter);
    static void Load(const std::string& key, ParameterAsset& parameter);
};

}  // namespace Managers
