#pragma once
#include <string>
#include <vector>

#include "core/parameters/GenericParameter.h"
#include "core/vocabulary/Screens.h"
#include "platform/assets/Asset.h"
#include "platform/data/OrderedMap.h"
#include "platform/objects/Component.h"

class ScreenSettings;
namespace Interfaces {
class ICurrentLevelProvider;
}
namespace Scriptables {
class ScreenDataSO;
}
namespace UI::Screens {
class UIScreen;
}

namespace Managers::Loader {

/// Opens and closes all screens. The parts of the game ask for it by the hub's events: `ChangeScreen`,
/// `HideScreen`, `HidePopupScreen`. A main screen replaces everything that shows; a popup opens on top. Each
/// is loaded and shown before the event returns.
class ScreenLoader : public Component {
public:
    // The screens of each mode of the game.
    AssetRef<Scriptables::ScreenDataSO> screenDataB;
    AssetRef<Scriptables::ScreenDataSO> screenDataEvent;
    AssetRef<Scriptables::ScreenDataSO> screenDataCustomer;
    AssetRef<Scriptables::ScreenDataSO> screenDataDungeon;
    AssetRef<Scriptables::ScreenDataSO> screenDataHall;
    FIELDS(screenDataB, screenDataEvent, screenDataCustomer, screenDataDungeon, screenDataHall)

    const Scriptables::ScreenDataSO& ScreenData() const;
    bool IsScreenActive(ScreenType type);
    ScreenType GetLastActiveMainScreenType() { return LastActive(false); }
    ScreenType GetLastActivePopupScreenType() { return LastActive(true); }
    /// Takes over a screen that was there before the loader.
    void Attach(ScreenType type, UI::Screens::UIScreen* screen);

private:
    using UIScreen = UI::Screens::UIScreen;

    void OnEnabled() override;
    void OnScreenChanged(ScreenType newType);
    void HideScreen(UIScreen* screen, bool destroy);
    void HidePopupScreen(ScreenType type);
    void CleanLoadedScreens();
    void OnPanelChanged(PanelType panel);

    /// None when there is no such screen.
    const ScreenSettings* SettingsOf(ScreenType type) const;
    /// Those of a shown screen. None unless it is kept: of others the loader doesn't know which they are.
    const ScreenSettings* SettingsOf(const UIScreen* screen) const;
    ScreenType TypeOf(const UIScreen* screen) const;
    bool IsOpen(const UIScreen* screen) const;
    ScreenType LastActive(bool isPopup);
    UIScreen* Load(const std::string& key) const;
    void Open(UIScreen& screen);
    void Close(UIScreen& screen, bool destroy);
    void NoteShown(ScreenType type, bool isPopup);
    /// Another one has closed: that below is the recent one again.
    void NotePopup();
    /// Forgets screens that were destroyed or have closed themselves.
    void ForgetClosed();

    Inject<GenericParameter<ScreenType>> screenType{this, "ScreenType"};
    Inject<Interfaces::ICurrentLevelProvider> currentLevel{this};
    OrderedMap<ScreenType, Ref<UIScreen>> _loadedScreens;  // kept for their next show
    std::vector<Ref<UIScreen>> _activeScreens;             // oldest first
    ScreenType _lastMainScreenType{};
};

}  // namespace Managers::Loader
