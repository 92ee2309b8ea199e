#pragma once
#include <memory>

#include "platform/objects/World.h"
#include "platform/tasks/Task.h"

/// A scene that is being loaded, over some frames. It is in the world from the first, but asleep.
class SceneLoad {
public:
    /// 0.9 when only the activation is missing, 1 when the scene is awake.
    float Progress() const;
    /// Lets a held scene wake, at its next step.
    void AllowActivation() { held = false; }
    /// `co_await load->Done(token)` goes on once the scene is awake, or will never be.
    Completion::Waiter Done(CancelToken token = {}) { return done.Wait(std::move(token)); }
    /// None when it could not be read, the log says why, or when it has been unloaded.
    Scene* GetScene() const { return scene; }

private:
    friend class Scenes;
    Ref<Scene> scene;
    bool isBuilt = false;
    bool held = false;
    Completion done;
};

/// Loads scenes by index: the files in `content/scenes/2 Main/` together are scene 2, in the order of their
/// names. So each part of the game can add its objects in a file of its own. They may refer to each other.
class Scenes {
public:
    enum class Mode { Added, Alone };
    /// `held`: it wakes only after `AllowActivation`. Alone, it ends all other scenes when it wakes, also
    /// those that are still being loaded.
    static std::shared_ptr<SceneLoad> Load(int index, Mode mode = Mode::Added, bool held = false);
    /// By its folder, `scenes/2 Main`. A scene can also be a single file of that name.
    static std::shared_ptr<SceneLoad> Load(const std::string& key, Mode mode = Mode::Added,
                                           bool held = false);
    /// Destroys its objects at the end of the frame.
    static Task<> Unload(Scene& scene);
    /// The loaded scene of an index, or none.
    static Scene* Find(int index);

private:
    static Task<> Run(std::shared_ptr<SceneLoad> load, std::string key, Mode mode);
    static Task<> BuildAndWake(SceneLoad& load, std::string key, Mode mode);
};
