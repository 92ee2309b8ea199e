#pragma once
#include "platform/tasks/Task.h"

/// Base of the stand-ins for outside services. What they have begun ends with them.
class StandIn : public TaskOwner {
public:
    std::string Describe() const override { return "A stand-in"; }

protected:
    ~StandIn() override { EndTasks(); }
};
