/*
 * Drives ScreenLoader through the event hub and checks which screens stay open, in which order,
 * and what the hub then names as recent main screen and popup. ScreenContent builds a temporary
 * content folder whose screens are small files written here, and the fixture wakes a loader on top
 * of it. Tests mostly give their steps as a string to Do and read the outcome from the objects in
 * the world or from the hub's variables. Popups that close or open others while being shown are
 * made by attaching a component to a loaded template before its first use.
 */
#include "startup/ScreenLoader.h"

#include <filesystem>
#include <fstream>

#include "core/DataTest.h"
#include "core/data/settings/ScreenDataSO.h"
#include "core/hub/events/Drivers.h"
#include "core/hub/events/OpenScreens.h"
#include "core/hub/events/Screens.h"
#include "core/screens/IInitializable.h"
#include "core/screens/UIScreen.h"
#include "core/vocabulary/Screens.h"
#include "platform/app/Frame.h"
#include "platform/assets/Assets.h"
#include "platform/assets/Template.h"
#include "platform/data/Registry.h"
#include "platform/objects/World.h"

namespace fs = std::filesystem;
namespace Hub = Managers::EventManager;
using Managers::Loader::ScreenLoader;
using UI::Screens::UIScreen;

namespace {

/// Counts how often its screen was told to show how things are.
class ShownCounter : public Component, public Interfaces::IInitializable {
public:
    // Belongs to one instance of a screen, so a screen that is destroyed and made again starts
    // from 0.
    int count = 0;
    void Initialize() override { count++; }
};
REGISTER(ShownCounter)

/// The game's content, with screens of its own.
struct ScreenContent {
    // The path is fixed, so two runs at the same time would write to and delete the same folder.
    const fs::path folder = fs::temp_directory_path() / "screens";

    ScreenContent() {
        // These folders must exist before the links are made: the loop below skips a name that is
        // already there, so "assets" and "UIAssets" stay real folders.
        fs::create_directories(folder / "assets/UIAssets/UI-Assets");
        // Links the real content in two layers. At the top, everything but "assets" is linked
        // whole; inside "assets", everything but "UIAssets". UI-Assets thus holds only the screens
        // written below, and writing them can't touch the real ones.
        for (const fs::path part : {"", "assets"}) {
            for (const auto& entry : fs::directory_iterator("content" / part)) {
                const fs::path link = folder / part / entry.path().filename();
                // The target has to be absolute, as a relative one would be looked up from the
                // link's own folder. Links left over from an earlier run are kept, because making
                // them again would throw.
                if (!fs::exists(link)) fs::create_symlink(fs::absolute(entry.path()), link);
            }
        }
        const std::string popup = R"({ "type": "ScreenSettings", "IsPopup": true })";
        // Screens with an empty second part get no ScreenSettings at all and act as plain main
        // screens.
        const std::pair<const char*, std::string> screens[] = {
            {"Idle", ""},
            {"Shop", ""},
            {"Garage", R"({ "type": "ScreenSettings", "DestroyOnDisable": true })"},
            {"Investor", popup},
            {"Booster", popup},
            {"Settings", R"({ "type": "ScreenSettings", "IsPopup": true, "OverridePopups": true })"},
            {"GoldPopup", R"({ "type": "ScreenSettings", "IsPopup": true, "DestroyOnDisable": true })"},
            {"DriverMetaInfo", popup}};
        // Investor, for example, ends up with three components: UIScreen, ShownCounter and its
        // settings after a comma. For Idle the comma is left out too, which keeps the list valid.
        // Each stream is a temporary, so its file is closed and complete when the statement ends.
        for (const auto& [screen, settings] : screens) {
            std::ofstream(folder / "assets/UIAssets/UI-Assets" / (std::string(screen) + ".json"))
                << R"({ "type": "Template", "template": "ui/Screen",
                        "components": [ { "type": "UIScreen" }, { "type": "ShownCounter" })"
                << (settings.empty() ? "" : ", ") << settings << "] }";
        }
        std::ofstream(folder / "assets/UIAssets/UI-Assets/LevelRewards.json")
            << R"({ "type": "Template", "template": "ui/Popup" })";
        Assets::SetFolder(folder);
    }
    // Removes the links themselves, not what they point to, so the real content survives.
    ~ScreenContent() { fs::remove_all(folder); }
};

// The order of the bases matters: the content folder is in place before DataTest is constructed,
// and is deleted only after DataTest is destroyed.
struct ScreenLoaderTest : ScreenContent, DataTest {
    ScreenLoaderTest() {
        // The object sleeps until its loader has all its data, so that nothing the loader does on
        // waking meets an empty field.
        SceneObject& object = World::NewAsleep("Screens", World::ActiveScene());
        loader = new ScreenLoader;
        loader->screenDataB = loader->screenDataEvent = loader->screenDataCustomer =
            loader->screenDataDungeon =
                Assets::Load<Scriptables::ScreenDataSO>("GameSettings/Screens/Default");
        object.Attach(*loader);
        World::Wake({&object});
    }
    // Runs before the bases are destroyed, so the world is gone while its folder still exists.
    ~ScreenLoaderTest() override { World::Quit(); }

    /// "Idle Shop -Investor clean": opens, hides a popup, cleans.
    static void Do(const std::string& steps) {
        // Steps run one after the other with no frame between them. Each name must be a
        // ScreenType, since the result of EnumFrom is used unchecked.
        std::istringstream words(steps);
        for (std::string word; words >> word;) {
            if (word == "clean") {
                Hub::CleanLoadedScreens();
            } else if (word[0] == '-') {
                Hub::HidePopupScreen(*EnumFrom<ScreenType>(word.substr(1)));
            } else if (word[0] == '!') {
                // Hides one given instance instead of a type, so that screen has to be in the
                // world already.
                Hub::HideScreen(&Screen(word.substr(1)), false);
            } else {
                Hub::ChangeScreen(*EnumFrom<ScreenType>(word));
            }
        }
    }
    /// What shows, from back to front.
    static std::string Shown() {
        std::string shown;
        // Takes the order of FindAll as the order of drawing, the last one being in front.
        for (const UIScreen* screen : World::FindAll<UIScreen>())
            shown += (shown.empty() ? "" : " ") + screen->Name();
        return shown;
    }
    static UIScreen& Screen(const std::string& name) {
        return *World::FindObject(name)->GetComponent<UIScreen>();
    }
    static int TimesShown(const char* name) {
        return World::FindObject(name)->GetComponent<ShownCounter>()->count;
    }

    ScreenLoader* loader;
};

TEST_F(ScreenLoaderTest, ScreensReplaceAndCoverEachOther) {
    // `last` is the main screen before the current one, and popups don't count for it. "Idle Shop
    // Investor Idle" goes from Idle to Shop and back, so main is Idle, last is Shop, and Investor
    // has closed with the change.
    const struct {
        const char* steps;
        const char* shown;
        ScreenType main, last, popup;
    } cases[] = {
        {"Idle", "Idle", ScreenType::Idle, ScreenType::None, ScreenType::None},
        {"Idle Shop Investor Idle", "Idle", ScreenType::Idle, ScreenType::Shop, ScreenType::None},
        {"Idle Investor Booster", "Idle Investor Booster", ScreenType::Idle, ScreenType::None,
         ScreenType::Booster},
        // Shown again it is in front, and still there only once.
        {"Idle Investor Booster Investor", "Idle Booster Investor", ScreenType::Idle, ScreenType::None,
         ScreenType::Investor},
        {"Idle Investor Investor -Investor", "Idle", ScreenType::Idle, ScreenType::None, ScreenType::None},
        {"Idle Investor Booster Settings", "Idle Settings", ScreenType::Idle, ScreenType::None,
         ScreenType::Settings},
        {"Idle Investor Booster -Investor", "Idle Booster", ScreenType::Idle, ScreenType::None,
         ScreenType::Booster},
        {"Idle Investor Booster -Booster", "Idle Investor", ScreenType::Idle, ScreenType::None,
         ScreenType::Investor},
        {"Idle Investor Booster !Booster", "Idle Investor", ScreenType::Idle, ScreenType::None,
         ScreenType::Investor},
        {"Idle GoldPopup Shop", "Shop", ScreenType::Shop, ScreenType::Idle, ScreenType::None},
        {"Garage Investor Idle Garage", "Garage", ScreenType::Garage, ScreenType::Idle, ScreenType::None},
        {"Idle Shop None", "", ScreenType::Shop, ScreenType::Idle, ScreenType::None},
        {"Idle GoldPopup clean Shop", "Shop", ScreenType::Shop, ScreenType::Idle, ScreenType::None},
    };
    for (const auto& [steps, shown, main, last, popup] : cases) {
        // All cases share one world, so each begins by closing and cleaning what the one before
        // left.
        Do("None clean");
        Frame::Run(0.01);
        // Has to be done by hand, because opening None leaves both as they were: after "Idle Shop
        // None" they are still Shop and Idle.
        Hub::RecentMainScreen = Hub::LastMainScreen = ScreenType::None;
        Do(steps);
        Frame::Run(0.01);
        EXPECT_EQ(Shown(), shown) << steps;
        EXPECT_EQ(Hub::RecentMainScreen, main) << steps;
        EXPECT_EQ(Hub::LastMainScreen, last) << steps;
        EXPECT_EQ(Hub::RecentPopupScreen, popup) << steps;
    }
}

TEST_F(ScreenLoaderTest, EveryShowAndEveryClosedPopupAboveRefreshesAScreen) {
    Do("Idle Investor");
    EXPECT_EQ(TimesShown("Idle"), 1);
    Do("-Investor");
    EXPECT_EQ(TimesShown("Idle"), 2);
    // The count goes on from 2 to 3 instead of starting at 1, so Idle is the same instance that
    // Shop replaced.
    Do("Shop Idle");
    EXPECT_EQ(TimesShown("Idle"), 3);
}

TEST_F(ScreenLoaderTest, AScreenThatClosesItselfIsForgotten) {
    Do("Idle Investor Booster");
    // Goes to the screens directly and not through the hub, so the loader has to notice by itself
    // that they are closed.
    Screen("Booster").Hide(true);
    Screen("Investor").Hide(false);
    Frame::Run(0.01);
    EXPECT_FALSE(Hub::IsScreenActive(ScreenType::Investor));
    EXPECT_FALSE(Hub::IsScreenActive(ScreenType::Booster));
    EXPECT_EQ(loader->GetLastActivePopupScreenType(), ScreenType::None);
    Do("Booster");
    EXPECT_EQ(Shown(), "Idle Booster");
}

/// Has nothing to show.
class EmptyOffer : public Component, public Interfaces::IInitializable {
    void Initialize() override { Hub::HideScreen(GetComponent<UIScreen>(), false); }
};
REGISTER(EmptyOffer)

TEST_F(ScreenLoaderTest, APopupThatClosesAsItShowsIsNotTheOpenOne) {
    // Changes the loaded template, so it must come before Do: a screen that is already made
    // wouldn't have the component.
    Assets::Load<Template>("assets/UIAssets/UI-Assets/Booster")->Root().Attach(*new EmptyOffer);
    Do("Idle Booster");
    // The popup closes inside the call that shows it. Noting it as recent after that call would
    // name a popup that is no longer open.
    EXPECT_EQ(Hub::RecentPopupScreen, ScreenType::None);
    EXPECT_EQ(Hub::RecentMainScreen, ScreenType::Idle);
}

/// Has something to say at once.
class TalkativeShop : public Component, public Interfaces::IInitializable {
    void Initialize() override { Hub::ChangeScreen(ScreenType::Investor); }
};
REGISTER(TalkativeShop)

TEST_F(ScreenLoaderTest, APopupThatAMainScreenOpensAsItShowsIsTheOpenOne) {
    Assets::Load<Template>("assets/UIAssets/UI-Assets/Shop")->Root().Attach(*new TalkativeShop);
    Do("Idle Shop");
    // Investor opens while the change to Shop is still under way, so the rest of that change must
    // not clear it.
    EXPECT_EQ(Hub::RecentPopupScreen, ScreenType::Investor);
    EXPECT_EQ(Hub::RecentMainScreen, ScreenType::Shop);
}

// Nothing sets this back to 0, so a second test that counts with it would have to do so first.
int inventoryOpened = 0;
void CountInventory() { inventoryOpened++; }

TEST_F(ScreenLoaderTest, WhoComesBackFromTheDriversInfoSeesTheInventoryAnew) {
    Hub::OnInventoryOpened.Add(CountInventory);
    Do("Idle DriverMetaInfo !DriverMetaInfo");
    EXPECT_EQ(inventoryOpened, 1);
}

TEST_F(ScreenLoaderTest, AMissingScreenIsOneErrorAndTheGameGoesOn) {
    LogCapture log;
    // LevelRewards has a file but no UIScreen listed in it, while ChestOfferPopup has no file in
    // this folder. Idle must outlast both.
    Do("Idle LevelRewards ChestOfferPopup");
    EXPECT_EQ(log.Count("Missing: LevelRewards"), 1);
    EXPECT_EQ(log.Count("ScreenType ChestOfferPopup için ScreenSettings bulunamadı!"), 1);
    EXPECT_EQ(log.Count("ChestOfferPopup", LogLevel::Error), 1);
    EXPECT_TRUE(Hub::IsScreenActive(ScreenType::Idle));
}

TEST_F(ScreenLoaderTest, ABrokenScreenSaysInWhichLine) {
    // Replaces the good file before Investor is first loaded. The value is missing after "type",
    // which stands on the second line, hence the 2 in the expected message.
    std::ofstream(folder / "assets/UIAssets/UI-Assets/Investor.json") << "{\n\"type\" }";
    LogCapture log;
    Do("Idle Investor");
    EXPECT_EQ(log.Count("Investor.json:2: "), 1);
}

}  // namespace
