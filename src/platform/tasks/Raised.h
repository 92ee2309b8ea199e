#pragma once
#include <optional>
#include <tuple>

#include "platform/tasks/Waits.h"

/// Until an event is raised: `co_await Raised(Hub::StartGame, token)`. The task goes on within the raise. It
/// gets what the event tells, as copies: `const ScreenType screen = co_await Raised(Hub::ChangeScreen)`.
template <class... Args>
class Raised : public Wait {
    using Values = std::tuple<std::remove_cvref_t<Args>...>;

public:
    explicit Raised(Event<Args...>& event, CancelToken token = {}) : Wait(std::move(token)), event(event) {}

    auto await_resume() {
        subscription.reset();
        ThrowIfCancelled();
        if constexpr (sizeof...(Args) == 1) {
            return std::get<0>(*std::move(values));
        } else if constexpr (sizeof...(Args) > 1) {
            return *std::move(values);
        }
    }

private:
    bool Enqueue(TaskPromise&) override {
        subscription.emplace(event, event.Make(this, &Raised::Hear));
        Tasks::Queue(TaskPhase::None).Add(*this);
        return true;
    }
    void Hear(Args... args) {
        values.emplace(args...);
        Finish();
    }

    Event<Args...>& event;
    std::optional<Subscription> subscription;
    std::optional<Values> values;
};
