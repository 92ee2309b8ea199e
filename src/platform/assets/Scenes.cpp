/*
 * Loads scenes from content files into the world over several frames. Load hands out a SceneLoad
 * while Run, which nobody awaits, adds an empty scene and lets BuildAndWake read, fill and wake
 * it. Both sides share the SceneLoad: the caller clears `held`, BuildAndWake sets `isBuilt`, and
 * Run finishes `done` at the end, whether the load worked or not.
 */
#include "platform/assets/Scenes.h"

#include <DeveloperBuild.h>

#include <algorithm>
#include <charconv>

#include "platform/assets/Assets.h"
#include "platform/assets/ContentReader.h"
#include "platform/log/Log.h"
#include "platform/tasks/Waits.h"
#include "platform/time/PerformanceTimer.h"

namespace {
/// "scenes/2 Main" for 2.
std::string KeyOf(int index) {
    // The space at the end keeps index 2 from finding "scenes/20 Main".
    const std::string start = "scenes/" + std::to_string(index) + ' ';
    for (const std::string& key : Assets::List("scenes")) {
        // Cuts a file's key down to its folder. A key without a further slash is taken whole.
        if (key.starts_with(start)) return key.substr(0, key.find('/', start.size()));
    }
    // Run can still read the index from "scenes/2 *".
    return start + '*';
}

// The single file counts only when the folder gave no parts. Empty when there is neither.
std::vector<ContentPart> ReadParts(const std::string& scene) {
    std::vector<ContentPart> parts = ContentPart::ReadAll(scene);
    if (parts.empty()) {
        if (std::optional<Json> content = Assets::ReadFile(scene + ".json"))
            parts.emplace_back(std::move(*content), ContentReader(scene + ".json"));
    }
    return parts;
}

// Goes over the parts twice: the objects of all files must exist before the components are filled,
// as these may refer to objects of another file.
void Build(std::vector<ContentPart>& parts, Scene& scene) {
    std::vector<SceneObject*> roots;
    for (auto& [content, reader] : parts) {
        const Json* objects = content.Find("objects");
        // A part without "objects" is itself taken as the objects.
        reader.BuildObjects(objects ? *objects : content, scene, roots);
    }
    for (ContentPart& part : parts) {
        part.reader.FillComponents(roots);
        part.reader.Report();
    }
}
}  // namespace

// `done` finishes after a failed load too, so 1 alone doesn't mean that there is a scene; GetScene
// tells.
float SceneLoad::Progress() const { return done.IsFinished() ? 1.0f : isBuilt ? 0.9f : 0.0f; }

std::shared_ptr<SceneLoad> Scenes::Load(int index, Mode mode, bool held) {
    return Load(KeyOf(index), mode, held);
}

std::shared_ptr<SceneLoad> Scenes::Load(const std::string& key, Mode mode, bool held) {
    auto load = std::make_shared<SceneLoad>();
    load->held = held;
    // Run holds the shared pointer, so the SceneLoad lives on even if the caller drops it.
    Run(load, key, mode).Forget();
    return load;
}

Task<> Scenes::Run(std::shared_ptr<SceneLoad> load, std::string key, Mode mode) {
    std::string name = key.substr(key.rfind('/') + 1);
    int index = -1;
    const char* afterIndex = std::from_chars(name.data(), name.data() + name.size(), index).ptr;
    // "2 Main" gives index 2 and the name "Main": the digit goes, and the space after it. A name
    // without a number stays whole, with index -1.
    if (index >= 0) name.erase(0, static_cast<size_t>(afterIndex - name.data()) + 1);
    load->scene = &World::AddScene(name, index);
    if (DEVELOPER_BUILD) PerformanceTimer::Start(key);
    try {
        co_await BuildAndWake(*load, key, mode);
        if (DEVELOPER_BUILD)
            Log::Info("[PerformanceTimer] Scene loaded: {} | Mode: {} | Load time: {} ms", name,
                      mode == Mode::Alone ? "Single" : "Additive", PerformanceTimer::Stop(key, false));
    } catch (const std::exception& error) {
        // Errors have to end here, since nobody awaits Run. The half-built scene goes, if it is
        // still there.
        Log::Error("{}: {}", key, error.what());
        if (load->scene) World::RemoveScene(*load->scene);
    }
    // Reached after errors too; otherwise whoever waits for Done would wait forever.
    load->done.Finish();
}

// Between frames anybody may end the scene.
Task<> Scenes::BuildAndWake(SceneLoad& load, std::string key, Mode mode) {
    co_await NextFrame();
    if (!load.scene) co_return;
    std::vector<ContentPart> parts = ReadParts(key);
    if (parts.empty()) co_return World::RemoveScene(*load.scene);
    Build(parts, *load.scene);
    // Frees the parsed files before a wait that can last as long as the caller holds the scene.
    parts.clear();
    load.isBuilt = true;
    while (load.held && load.scene) co_await NextFrame();
    if (!load.scene) co_return;

    if (mode == Mode::Alone) {
        // Walks a copy, as removing scenes changes the world's list. The first scene of that list
        // is passed over and stays.
        for (Scene* other : std::vector<Scene*>(World::Scenes().begin() + 1, World::Scenes().end())) {
            if (other != load.scene) World::RemoveScene(*other);
        }
        // Comes before Wake, so that callbacks already find this scene active.
        World::SetActiveScene(*load.scene);
    }
    World::Wake(std::vector(load.scene->Roots()));  // callbacks may change the list
}

Task<> Scenes::Unload(Scene& scene) {
    // Somebody else may remove the scene before the frame ends; the Ref is then empty, where the
    // plain reference would dangle.
    const Ref<Scene> unloaded = &scene;
    scene.Announce();
    co_await EndOfFrame();
    if (unloaded) World::RemoveScene(*unloaded);
}

Scene* Scenes::Find(int index) {
    for (Scene* scene : World::Scenes()) {
        if (scene->index == index) return scene;
    }
    return nullptr;
}
