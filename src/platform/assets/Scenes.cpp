#include "platform/assets/Scenes.h"

#include <filesystem>

#include "platform/assets/Assets.h"
#include "platform/assets/ContentReader.h"
#include "platform/log/Log.h"
#include "platform/tasks/Waits.h"

namespace {
/// "2 Main.json" for 2; empty when there is none.
std::string FileOf(int index) {
    const std::string prefix = std::to_string(index) + ' ';
    std::error_code error;
    for (const auto& entry : std::filesystem::directory_iterator(Assets::Folder() / "scenes", error)) {
        std::string name = entry.path().filename().string();
        if (name.starts_with(prefix)) return name;
    }
    return {};
}
}  // namespace

float SceneLoad::Progress() const { return done.IsFinished() ? 1.0f : roots.empty() ? 0.0f : 0.9f; }

std::shared_ptr<SceneLoad> Scenes::Load(int index, Mode mode, bool held) {
    auto load = std::make_shared<SceneLoad>();
    load->held = held;
    Run(load, index, mode).Forget();
    return load;
}

Task<> Scenes::Run(std::shared_ptr<SceneLoad> load, int index, Mode mode) {
    const std::string file = FileOf(index);
    if (file.empty()) Log::Error("There is no scene {} in content/scenes", index);
    load->scene =
        &World::AddScene(file.substr(file.find(' ') + 1, file.rfind('.') - file.find(' ') - 1), index);
    co_await NextFrame();
    if (const std::optional<Json> content =
            file.empty() ? std::nullopt : Assets::ReadFile("scenes/" + file)) {
        ContentReader reader("scenes/" + file);
        const Json* objects = content->Find("objects");
        load->roots = reader.BuildObjects(objects ? *objects : *content, *load->scene);
        reader.Report();
    }
    while (load->held) co_await NextFrame();
    if (mode == Mode::Alone) {
        for (Scene* other : std::vector<Scene*>(World::Scenes().begin() + 1, World::Scenes().end())) {
            if (other != load->scene) World::RemoveScene(*other);
        }
        World::SetActiveScene(*load->scene);
    }
    World::Wake(load->roots);
    load->done.Finish();
}

void Scenes::Unload(Scene& scene) {
    [](Scene* scene) -> Task<> {
        co_await EndOfFrame();
        World::RemoveScene(*scene);
    }(&scene)
                            .Forget();
}

Scene* Scenes::Find(int index) {
    for (Scene* scene : World::Scenes()) {
        if (scene->index == index) return scene;
    }
    return nullptr;
}
