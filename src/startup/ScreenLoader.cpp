/*
 * Turns screen events into screens that are loaded, shown, hidden or destroyed. OnScreenChanged
 * closes what the new screen replaces, then reuses a kept screen or loads one, and hands it to
 * Open. Two members carry the state: `_loadedScreens` keeps screens for reuse, shown or not, and
 * `_activeScreens` lists the open ones by age. Screens can close themselves, so several entry
 * points call ForgetClosed before they trust these lists. Opening and closing also update the
 * recent main and popup types in EventManager, where other code can read them.
 */
#include "startup/ScreenLoader.h"

#include <algorithm>

#include "assets/AssetSystemUtils.h"
#include "assets/ProjectBuilder.h"
#include "core/data/settings/ScreenDataSO.h"
#include "core/hub/events/Drivers.h"
#include "core/hub/events/Hall.h"
#include "core/hub/events/LiveEvents.h"
#include "core/hub/events/OpenScreens.h"
#include "core/hub/events/Screens.h"
#include "core/hub/events/Tutorials.h"
#include "core/interfaces/ICurrentLevelProvider.h"
#include "core/screens/ScreenSettings.h"
#include "core/screens/UIScreen.h"
#include "core/util/Extensions.h"
#include "core/vocabulary/Levels.h"
#include "platform/assets/Template.h"
#include "platform/data/Registry.h"
#include "platform/log/ErrorOnce.h"
#include "platform/log/Log.h"
#include "platform/objects/World.h"

namespace Managers::Loader {

REGISTER(ScreenLoader)

using MarigroveAPI::Scripts::Utils::AssetSystemUtils::AddressableLoadException;

namespace {
constexpr const char* screenFolder = "UIAssets-UI-Assets";
}

void ScreenLoader::OnEnabled() {
    Listen(EventManager::ChangeScreen, &ScreenLoader::OnScreenChanged);
    Listen(EventManager::HideScreen, &ScreenLoader::HideScreen);
    Listen(EventManager::HidePopupScreen, &ScreenLoader::HidePopupScreen);
    Listen(EventManager::CleanLoadedScreens, &ScreenLoader::CleanLoadedScreens);
    // ScreenData picks another table for the weekend world, so kept screens are dropped on the way
    // in and on the way out.
    Listen(EventManager::BuildWeekendEvent, &ScreenLoader::CleanLoadedScreens);
    Listen(EventManager::ExitWeekendEvent, &ScreenLoader::CleanLoadedScreens);
    Listen(EventManager::OnPanelChanged, &ScreenLoader::OnPanelChanged);
    Listen(EventManager::IsScreenActive, &ScreenLoader::IsScreenActive);
    // The guide's words close themselves.
    Listen(EventManager::TutorialScreenClosed, &ScreenLoader::NotePopup);
}

const Scriptables::ScreenDataSO& ScreenLoader::ScreenData() const {
    const GameWorld world = currentLevel->GetWorld();
    // The order matters: the hall counts only outside the dungeon and weekend worlds, but wins
    // over the customers' garage.
    if (world == GameWorld::Dungeon) return *screenDataDungeon;
    if (world == GameWorld::Weekend) return *screenDataEvent;
    if (EventManager::IsHallOpened) return *screenDataHall;
    return world == GameWorld::CustomersGarage ? *screenDataCustomer : *screenDataB;
}

const ScreenSettings* ScreenLoader::SettingsOf(ScreenType type) const {
    static const ScreenSettings& ofMainScreens = *new ScreenSettings;
    // Not null, because OnScreenChanged stops with an error on null, and a change to None has to
    // go on.
    if (type == ScreenType::None) return &ofMainScreens;
    try {
        const auto asset = ProjectBuilder::LoadUIAsset(screenFolder, ScreenData().KeyOf(type));
        const auto screen = std::dynamic_pointer_cast<Template>(asset);
        const auto* settings = screen ? screen->Root().GetComponent<ScreenSettings>() : nullptr;
        // The pointer leads into the asset, not to a copy, so it holds only while the asset stays
        // loaded elsewhere. A template without the component gets the defaults.
        return settings ? settings : &ofMainScreens;
    } catch (const AddressableLoadException& error) {
        // Caught before std::exception, its base class, or this message would never be logged.
        Log::ErrorOnce("{}", error.what());  // in which line the screen's file is wrong
    } catch (const std::exception&) {        // there is no such file, as the caller tells
    }
    return nullptr;
}

const ScreenSettings* ScreenLoader::SettingsOf(const UIScreen* screen) const {
    const ScreenType type = TypeOf(screen);
    return type == ScreenType::None ? nullptr : SettingsOf(type);
}

ScreenType ScreenLoader::TypeOf(const UIScreen* screen) const {
    for (const auto& [type, kept] : _loadedScreens) {
        if (kept == screen) return type;
    }
    // Screens with DestroyOnDisable end here while they show, since they are not kept.
    return ScreenType::None;
}

bool ScreenLoader::IsOpen(const UIScreen* screen) const {
    return std::ranges::any_of(_activeScreens, [&](const UIScreen* open) { return open == screen; });
}

bool ScreenLoader::IsScreenActive(ScreenType type) {
    ForgetClosed();
    return std::ranges::any_of(_activeScreens, [&](UIScreen* screen) { return TypeOf(screen) == type; });
}

ScreenType ScreenLoader::LastActive(bool isPopup) {
    ForgetClosed();
    // Newest first: with a main screen and then two popups open, asking for a popup gives the
    // second one, and asking for a main screen passes over both. The unsigned index is tested
    // before it is lowered, so an empty list is simply skipped.
    for (size_t i = _activeScreens.size(); i-- > 0;) {
        const ScreenSettings* settings = SettingsOf(_activeScreens[i]);
        if (settings && settings->IsPopup == isPopup) return TypeOf(_activeScreens[i]);
    }
    return ScreenType::None;
}

void ScreenLoader::Attach(ScreenType type, UIScreen* screen) {
    const ScreenSettings* settings = SettingsOf(type);
    if (!settings) return Log::Error("ScreenType {} için ScreenSettings bulunamadı!", NameOf(type));
    if (!screen) return Log::Error("Missing UIScreen instance for: {}", ScreenData().KeyOf(type));
    // Kept before it is shown, so that TypeOf knows it while Show runs.
    if (!settings->DestroyOnDisable) _loadedScreens[type] = screen;
    Open(*screen);
    NoteShown(type, settings->IsPopup);
}

void ScreenLoader::OnScreenChanged(ScreenType newType) {
    ForgetClosed();
    // Set before the settings are looked up, so the value changes even when the screen turns out
    // to be missing.
    screenType->SetValue(newType);
    const ScreenSettings* settings = SettingsOf(newType);
    if (!settings) return Log::Error("ScreenType {} için ScreenSettings bulunamadı!", NameOf(newType));

    // A main screen closes everything, a popup with OverridePopups only the other popups, and a
    // plain popup nothing.
    if (!settings->IsPopup || settings->OverridePopups) {
        const ScreenSettings* last = SettingsOf(_lastMainScreenType);
        // A copy, because Close takes entries out of the list during the loop.
        const std::vector<Ref<UIScreen>> open = _activeScreens;
        for (size_t i = open.size(); i-- > 0;) {
            if (!open[i]) continue;
            const ScreenSettings* own = SettingsOf(open[i]);
            if (!settings->IsPopup) {
                // The setting of the previous main screen decides for everything that closes here,
                // popups included.
                Close(*open[i], last && last->DestroyOnDisable);
            } else if (own && own->IsPopup) {
                Close(*open[i], own->DestroyOnDisable);
            }
        }
    }

    UIScreen* screen = _loadedScreens.Get(newType);
    if (screen && screen->Name() != ScreenData().KeyOf(newType)) {  // that of another mode
        Close(*screen, true);
        screen = nullptr;
    }
    if (!screen && newType != ScreenType::None) {
        screen = Load(ScreenData().KeyOf(newType));
        if (screen && !settings->DestroyOnDisable) _loadedScreens[newType] = screen;
    }
    if (screen) Open(*screen);
    // While it showed, it may have closed itself or opened another instead: then that is noted already.
    if (!screen || IsOpen(screen)) NoteShown(newType, settings->IsPopup);
    // Sent for None too, and even when no screen could be loaded.
    EventManager::OnScreenChanged(newType);
}

ScreenLoader::UIScreen* ScreenLoader::Load(const std::string& key) const {
    UIScreen* screen = nullptr;
    try {
        SceneObject* root = ProjectBuilder::GetUIAsset(screenFolder, key);
        screen = root ? root->GetComponent<UIScreen>() : nullptr;
        if (root) {
            // OnScreenChanged compares this name with the key, to notice that a kept screen
            // belongs to another mode.
            root->name = key;
            World::KeepForever(*root);
        }
    } catch (const std::exception& error) {
        Log::Error("{}", error.what());
    }
    if (!screen) Log::Error("Missing: {}", key);
    return screen;
}

void ScreenLoader::Open(UIScreen& screen) {
    // A screen that is opened again moves to the end, so it is listed once and counts as the
    // newest.
    std::erase(_activeScreens, &screen);
    _activeScreens.emplace_back(&screen);
    screen.Object().SetAsLastSibling();  // in front of others of its order
    // Comes after the listing, because a screen may close itself in here; it is then off the list,
    // and IsOpen tells OnScreenChanged so.
    screen.Show();
}

void ScreenLoader::Close(UIScreen& screen, bool destroy) {
    // Asked first, since the entry that tells the type may be erased below.
    const ScreenType type = TypeOf(&screen);
    destroy |= type == ScreenType::None;  // nobody would find it again
    std::erase(_activeScreens, &screen);
    if (destroy) _loadedScreens.Erase(type);
    screen.Hide(destroy);
}

void ScreenLoader::NoteShown(ScreenType type, bool isPopup) {
    if (!isPopup) {
        _lastMainScreenType = type;
        if (type != ScreenType::None) {
            // The old value moves down: when the garage is recent and the hall is shown, the hall
            // becomes recent and the garage last. None changes neither.
            EventManager::LastMainScreen = std::exchange(EventManager::RecentMainScreen, type);
        }
    }
    // A main screen may have opened one while it showed.
    EventManager::RecentPopupScreen = isPopup ? type : GetLastActivePopupScreenType();
}

void ScreenLoader::NotePopup() { EventManager::RecentPopupScreen = GetLastActivePopupScreenType(); }

void ScreenLoader::HideScreen(UIScreen* screen, bool destroy) {
    if (!screen) return;
    // Asked before Close, which may take the screen out of the map.
    const ScreenType type = TypeOf(screen);
    Close(*screen, destroy);
    // The newest kept main screen that is still open, or None.
    EventManager::RecentMainScreen = _lastMainScreenType = GetLastActiveMainScreenType();
    NotePopup();
    if (type == ScreenType::AutopilotInfoScreen || type == ScreenType::DriverMetaInfo)
        EventManager::OnInventoryOpened();
}

void ScreenLoader::HidePopupScreen(ScreenType type) {
    ForgetClosed();
    const ScreenSettings* settings = type == ScreenType::None ? nullptr : SettingsOf(type);
    UIScreen* screen = _loadedScreens.Get(type);
    // ForgetClosed has removed empty references from the list, so a type that isn't loaded gives a
    // null screen, which counts as not open.
    if (settings && settings->IsPopup && IsOpen(screen)) Close(*screen, settings->DestroyOnDisable);
    NotePopup();
    // A copy, so that a screen which opens or closes another here doesn't disturb the loop.
    const std::vector<Ref<UIScreen>> below = _activeScreens;
    for (const Ref<UIScreen>& each : below) {
        if (each) each->ReinitializeControllers();
    }
}

void ScreenLoader::CleanLoadedScreens() {
    ForgetClosed();
    // The cover of a change stays: behind it the other world is being built.
    const Ref<UIScreen> transition = _loadedScreens.Get(ScreenType::Transition);
    // Noted now, because the active list is filled up and cleared below.
    const bool isCovered = IsOpen(transition);
    // Hidden kept screens join the open ones, each once, so that one loop destroys both kinds.
    for (const auto& [type, screen] : _loadedScreens) AddIfNew(_activeScreens, screen);
    for (UIScreen* screen : _activeScreens) {
        if (screen != transition) World::Destroy(&screen->Object());
    }
    _loadedScreens.Clear();
    _activeScreens.clear();
    if (transition) _loadedScreens[ScreenType::Transition] = transition;
    if (isCovered) _activeScreens.push_back(transition);
    // For the next main screen, SettingsOf then gives the defaults as those of the previous one.
    _lastMainScreenType = ScreenType::None;
}

void ScreenLoader::OnPanelChanged(PanelType panel) { EventManager::CurrentPanelType = panel; }

void ScreenLoader::ForgetClosed() {
    RemoveMissingReferences(_loadedScreens);
    // A screen that is merely hidden leaves only this list; its entry in `_loadedScreens` stays
    // for the next show.
    std::erase_if(_activeScreens,
                  [](UIScreen* screen) { return !screen || !screen->Object().IsActiveSelf(); });
}

}  // namespace Managers::Loader
