/*
 * Brings up one game, runs its frames and takes it down again. The constructor sets the clock and
 * the content folder, opens the stores in the data folder, binds services and parameters into the
 * root container, runs the installers and loads the first scene. After that Step drives
 * everything, one frame at a time, and Play repeats it over virtual time. Values from the command
 * line are set before the installers run, and those kept by car once more when the car's own have
 * been loaded.
 */
#include "program/Program.h"

#include <fmt/format.h>

#include <algorithm>
#include <chrono>
#include <filesystem>
#include <fstream>
#include <stdexcept>

#include "assets/AssetSystemUtils.h"
#include "core/data/settings/GameLoopSettingsSO.h"
#include "core/data/settings/VersionInfoSO.h"
#include "core/hub/events/GameFlow.h"
#include "core/hub/events/Screens.h"
#include "core/hub/events/Worlds.h"
#include "core/interfaces/ICurrentLevelProvider.h"
#include "core/parameters/GenericParameter.h"
#include "core/parameters/ParameterAsset.h"
#include "core/vocabulary/Races.h"
#include "core/vocabulary/Screens.h"
#include "garage/screens/GarageDoor.h"
#include "hall/HallDoor.h"
#include "platform/app/Frame.h"
#include "platform/assets/Assets.h"
#include "platform/assets/RemotePacks.h"
#include "platform/assets/Scenes.h"
#include "platform/data/JsonWriter.h"
#include "platform/device/Device.h"
#include "platform/device/Host.h"
#include "platform/injection/Installer.h"
#include "platform/log/Log.h"
#include "platform/memory/PerGame.h"
#include "platform/partners/PartnerLog.h"
#include "platform/storage/Credentials.h"
#include "platform/storage/Files.h"
#include "platform/storage/KeyFiles.h"
#include "platform/storage/Preferences.h"
#include "platform/storage/Settings.h"
#include "platform/tasks/Waits.h"
#include "platform/text/Culture.h"
#include "platform/time/Clock.h"
#include "races/result/RaceResults.h"

namespace fs = std::filesystem;
using QuillmereSDK::ParameterSystem::ParameterAsset;

namespace {
constexpr const char* name = "endless-road";
constexpr double frameLength = 1.0 / 60;

// Wall-clock time, unlike Clock::RealTime(), so Report can set the two side by side.
double SystemSeconds() {
    return std::chrono::duration<double>(std::chrono::system_clock::now().time_since_epoch()).count();
}

/// The content folder stands beside the program or somewhere above it.
fs::path FindContent() {
    // Each turn goes up before it looks. For /a/b/game the folders tried are /a/b, /a and at last
    // the root itself.
    for (fs::path folder = fs::canonical("/proc/self/exe"); folder != folder.root_path();) {
        folder = folder.parent_path();
        if (fs::is_directory(folder / "content/scenes")) return folder / "content";
    }
    throw std::runtime_error("The content folder is missing");
}

// Runs unawaited beside the game, so it waits for GameStarted by itself. The screen comes by value
// because the coroutine outlives the call.
Task<> OpenOnTheRoad(ScreenType screen) {
    co_await Until([] { return Managers::EventManager::GameStarted; });
    co_await NextFrame();
    if (screen == ScreenType::Hall) co_return Container::Root().Find<HallDoor>()->Enter();
    if (screen == ScreenType::Garage)
        co_return GarageDoor::Enter(*Container::Root().Find<Interfaces::ICurrentLevelProvider>());
    if (screen == ScreenType::RaceWinScreen)
        co_return Container::Root().Find<Race::RaceResults>()->WinForMoney();
    // Those of races show only in one.
    const bool isRivalRace = screen == ScreenType::RaceScreenMechanics;
    if (!isRivalRace && screen != ScreenType::RaceScreen)
        co_return Managers::EventManager::ChangeScreen(screen);
    // The mode has to be set before BuildRace is called: Rivalry for RaceScreenMechanics,
    // TimeAgainst for RaceScreen.
    Container::Root()
        .Find<GenericParameter<RaceMode>>("RaceMode")
        ->SetValue(isRivalRace ? RaceMode::Rivalry : RaceMode::TimeAgainst);
    Managers::EventManager::BuildRace();
}
}  // namespace

// Runs first because freshStart is the first member of Program, and members are built in the order
// of their declaration. Moved down, it would reset things after other members had been built.
Program::FreshStart::FreshStart() {
    ResetPerGame();
    Frame::BeginAnew();
}

// By now the body of ~Program has run and the other members are gone, so nothing in Program holds
// on to assets any more.
Program::FreshStart::~FreshStart() {
    MarigroveAPI::Scripts::Utils::AssetSystemUtils::ReleaseAllAssets();
    Assets::ReleaseUnused();  // configuration knows this game
}

// If anything in here throws, ~Program does not run. Only the members built so far are destroyed,
// freshStart among them.
Program::Program(const Options& options)
    : random(options.seed.value_or(Random::NewSeed())), started(SystemSeconds()) {
    // A date from the options moves only the game's clock. The member started keeps the real time,
    // from which Report counts wallSeconds.
    Clock::SetUtcNow(
        options.date.value_or(DateTime::FromUnixMilliseconds(static_cast<int64_t>(started * 1000))));
    Assets::SetFolder(options.content.empty() ? FindContent().native() : options.content);

    const std::string folder = options.data.empty() ? Files::DataFolder(name) : options.data;
    Files::MakeFolder(folder);
    // Comes before the other stores, so that a second program on the same folder stops here and
    // doesn't open them.
    if (!Preferences::Open(folder)) throw std::runtime_error("The game is already running");
    Credentials::Open(folder);
    KeyFiles::Open(folder);
    RemotePacks::Open(folder + "/packs");
    Settings::Open(folder);
    PartnerLog::Open(folder);
    Device::Read(folder);
    Device::This().application = {
        .identifier = name, .version = Autobuild::Runtime::VersionInfoService::GetVersionInfo().BuildVersion};
    // Needs what Device::Read has found. The language "en" and the region "GB" ask for "en-GB".
    Culture::Current() = Culture::Named(Device::This().language + "-" + Device::This().region);

    partners.Bind(Container::Root());
    Container::Root().Bind<LogStore>().To(log);
    parameters.InstallBindings(Container::Root());
    // The installers and the first scene come later and so find these values. An unknown name or
    // an unfit value throws and ends the start.
    for (const auto& [parameter, value] : options.parameters) SetParameter(parameter, value);
    Container::Root().Bind<Random>().To(random);
    SetByCar(options.parameters).Forget();
    // After the list above, so that the scene option replaces a StartUpScene given there.
    if (options.scene) SetParameter("StartUpScene", NameOf(*options.scene));
    Installer::RunAll(Container::Root());
    Container::Root().Start();
    auto* gameLoopSettings = Container::Root().Find<Scriptables::GameLoopSettingsSO>();
    // Read before the next line may change the answer, since isOnItsWay below still needs the old
    // one.
    const bool isNewPlayer = gameLoopSettings && !gameLoopSettings->IsLaunchedBefore();
    if (isNewPlayer && !options.isNewPlayer) gameLoopSettings->SetIsLaunchedBefore(true);
    if (!options.touches.empty()) touches = std::make_unique<TouchFile>(options.touches);
    Scenes::Load(static_cast<int>(SceneType::PreInit), Scenes::Mode::Alone);
    // A new player who is to be treated as one meets a customer before he drives, so the Order
    // screen isn't opened a second time from here.
    const bool isOnItsWay = options.screen == ScreenType::Order && isNewPlayer && options.isNewPlayer;
    if (options.screen && !isOnItsWay) OpenOnTheRoad(*options.screen).Forget();
}

// The container was given members of this object, such as log and random. It ends in this body
// because they are destroyed right after it. Preferences close last, when the world and the
// container can no longer write to them.
Program::~Program() {
    World::Quit();
    Container::Root().End();
    Preferences::Close();
}

void Program::SetParameter(std::string_view name, std::string_view value) const {
    const auto found =
        std::ranges::find(parameters.All(), name, [](const auto& one) { return one->SaveKey; });
    if (found == parameters.All().end())
        throw std::runtime_error(fmt::format("There is no parameter {} in content/parameters", name));
    // Puts the parameter's name before the message and keeps the promise of a std::runtime_error,
    // which std::invalid_argument is not.
    try {
        (*found)->SetFromString(value);
    } catch (const std::invalid_argument& error) {
        throw std::runtime_error(fmt::format("{}: {}", name, error.what()));
    }
}

// The values are copied because the coroutine waits beyond the constructor that started it. It
// also uses this object after each wait, so the Program must still be there.
Task<> Program::SetByCar(std::vector<std::pair<std::string, std::string>> values) const {
    const auto* areLoaded = Container::Root().Find<GenericParameter<bool>>("ParameterAssetsLoaded");
    if (!areLoaded) co_return;  // content lacks it, and says so
    co_await Until([areLoaded] { return areLoaded->Value(); });
    for (const auto& [parameter, value] : values)
        if (Container::Root().Find<ParameterAsset>(parameter)->SaveByLevel()) SetParameter(parameter, value);
}

// Touches are played before the frame, so that this frame already finds them.
bool Program::Step(double seconds) {
    if (touches) touches->Play();
    Frame::Run(seconds);
    return !Host::IsQuitting();
}

void Program::Play(double seconds) {
    // Half a frame less keeps rounding from adding a frame. For 1 second the end lies at about
    // 0.992: after 59 frames the clock stands at 0.983 and one more runs, after 60 it stands at 1
    // and the loop ends. Zero seconds run no frame.
    const double end = Clock::RealTime() + seconds - frameLength / 2;
    while (Clock::RealTime() < end && Step(frameLength)) {
    }
}

// The stream is tested after std::endl has flushed it, so a file that can't be opened or written
// to answers false.
bool Program::Report(const std::string& file) const {
    JsonWriter json;
    json.BeginObject()
        .Member("frames", Clock::FrameCount())
        .Member("gameSeconds", Clock::RealTime())
        .Member("wallSeconds", SystemSeconds() - started)
        .Member("errors", Log::ErrorCount());
    json.Name("parameters").BeginObject();
    for (const auto& parameter : parameters.All()) json.Member(parameter->SaveKey, parameter->GetAsString());
    json.EndObject().EndObject();
    // Not Files::Write, which puts a new file in the place of /dev/stdout.
    if (std::ofstream(file) << json.text << std::endl) return true;
    Log::Error("The report {} could not be written", file);
    return false;
}
