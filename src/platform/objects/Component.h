#pragma once
#include <string>
#include <utility>
#include <vector>

#include "platform/data/Fields.h"
#include "platform/data/Type.h"
#include "platform/events/Event.h"
#include "platform/injection/Inject.h"
#include "platform/objects/Ref.h"
#include "platform/objects/RefType.h"
#include "platform/tasks/TaskOwner.h"

class SceneObject;
class Transform;

/// A piece of behaviour on a scene object. Override the callbacks that you need; the others cost nothing. An
/// error that leaves a callback is logged and ends that callback only. A component whose `Inject` members
/// can't be filled stays off, and gets no callback at all.
class Component : public Referable, public Injectable, public TaskOwner {
public:
    SceneObject& Object() const { return *inWorld.object; }
    Transform& Place() const;  // the object's transform
    const std::string& Name() const;
    std::string Describe() const override;

    /// On by default. Off, it gets no frames and hears no events but those that it subscribed to once for
    /// all; its tasks go on.
    void SetEnabled(bool value);
    bool IsEnabled() const { return inWorld.enabled; }
    /// Whether it is enabled and its object is active.
    bool IsRunning() const { return inWorld.running; }

    template <class T>
    T* GetComponent() const;
    template <class T>
    T& Need() const;
    template <class T>
    T& AddComponent() const;

protected:
    Component();
    ~Component() override;

    /// Once, when its object is active for the first time. Members are injected, other components of the
    /// scene or template exist, but not all are created.
    virtual void OnCreated() {}
    /// Each time it begins to run.
    virtual void OnEnabled() {}
    /// Once, before its first frame, and before it is drawn.
    virtual void OnStarted() {}
    /// Each time it ceases to run; before its end too.
    virtual void OnDisabled() {}
    /// Once, if it was created. References to it read as none afterwards.
    virtual void OnDestroyed() {}
    /// Its object got another parent or another place among its siblings. With `keptPlace` it has to stay
    /// where its transform is.
    virtual void OnMoved(bool /*keptPlace*/) {}
    /// The application goes to the background (true) or comes back.
    virtual void OnApplicationPause(bool /*paused*/) {}
    virtual void OnApplicationFocus(bool /*focused*/) {}
    /// Before everything is destroyed at the end of the program.
    virtual void OnApplicationQuit() {}

    /// Subscribes a method to an event or provider. What is subscribed in `OnCreated` or `OnStarted`, which
    /// come only once, lasts until the component is destroyed; all else until it is disabled. Who subscribes
    /// while it is off hears nothing before it is on.
    template <class Result, class... Args, IsMethod Method>
    void Listen(Callbacks<Result, Args...>& event, Method method) {
        Subscribe(event, event.Make(static_cast<typename MethodFacts<Method>::Class*>(this), method));
    }
    /// The same for a lambda: `Listen(button->onClick, [this, i] { Choose(i); })`.
    template <class Result, class... Args, class Lambda>
    void Listen(Callbacks<Result, Args...>& event, Lambda lambda) {
        Subscribe(event, event.Make(Life(), std::move(lambda)));
    }
    template <class Result, class... Args, IsMethod Method>
    void Unlisten(Callbacks<Result, Args...>& event, Method method) {
        Unsubscribe(event, event.Make(static_cast<typename MethodFacts<Method>::Class*>(this), method));
    }
    /// Ends all that this component subscribed to the event: where something is shown again and again, call
    /// it before `Listen`.
    void Unlisten(ListenerList& event);

private:
    friend class SceneObject;
    friend class World;

    // Frame callbacks. Overrides can't call these: who gets here has none and is not called again.

    /// Every frame, in the order in which components were made.
    virtual void OnFrame();
    /// Every frame, after all `OnFrame` and tweens.
    virtual void OnLateFrame();
    /// Every 0.02 s of game time.
    virtual void OnPhysicsStep();

    void Subscribe(ListenerList& event, const Listener& listener);
    void Unsubscribe(ListenerList& event, const Listener& listener);
    bool AllowsRoutines() const override;

    /// Its place in the world and in its own life. In one member, so that these names stay free for the
    /// classes that derive from it.
    struct {
        SceneObject* object = nullptr;
        struct ClassFacts* facts = nullptr;  // what is known of all components of its class
        std::vector<Subscription> untilDisabled;
        std::vector<Subscription> untilDestroyed;
        uint32_t order = 0;          // by which frames are called
        uint32_t place = 0;          // among the components of its class
        uint8_t inLists = 0;         // frame lists that hold it, a bit each
        bool lacksContract = false;  // and so stays off for good
        bool enabled = true;
        bool created = false;
        bool running = false;
        bool started = false;
        bool isStarting = false;  // it has been enabled since the last `World::StartNew`
        bool isEnding = false;    // its last callbacks run, or are over
        bool inOnceOnly = false;  // in OnCreated or OnStarted
    } inWorld;
};

#include "platform/objects/SceneObject.h"  // the templates above need it
