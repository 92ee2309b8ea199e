#pragma once
#include "platform/data/TypeName.h"
#include "platform/tasks/TaskOwner.h"

/// Base of the stand-ins for outside services. What they have begun ends with them.
class StandIn : public TaskOwner {
public:
    std::string Describe() const override { return "A stand-in"; }

protected:
    ~StandIn() override { EndTasks(); }
};
