#pragma once
#include <string>

#include "platform/tasks/Cancel.h"
#include "platform/tasks/Link.h"

/// Base of the objects whose member tasks end with them: a task that is a method of a component never runs on
/// after the component's end, whatever token its waits carry.
class TaskOwner {
public:
    /// Cancelled on destruction, not on deactivation. Member tasks need no such token; tweens, requests and
    /// the tasks of others do.
    CancelToken Lifetime() const { return tasks.lifetime.Token(); }
    /// While it has tasks that still run, its memory must stay.
    bool HasTasks() const { return !tasks.running.IsAlone(); }
    /// How log lines call it.
    virtual std::string Describe() const = 0;

protected:
    virtual ~TaskOwner() = default;
    void EndTasks();
    void EndRoutines();

private:
    friend class TaskPromise;
    /// Whether a routine may begin now.
    virtual bool AllowsRoutines() const { return true; }

    struct {
        Link<struct InOwner> running;
        CancelSource lifetime;
        bool ended = false;
    } tasks;
};
