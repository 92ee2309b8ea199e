#pragma once
#include <string_view>

#include "core/hub/PipwhistleRecords.h"
#include "platform/tasks/Cancel.h"

/// Where full-screen ads of one format come from.
class IAdController {
public:
    virtual ~IAdController() = default;
    virtual bool IsReady() const = 0;
    virtual void Show(const PipwhistleAPI::AdCallbacks& callbacks) = 0;
};

/// Tells the game what became of an ad, once. An error of the game never reaches the ads.
template <class... Args>
void RunOnce(std::function<void(Args...)>& callback, std::type_identity_t<Args>... args) {
    const auto run = std::exchange(callback, nullptr);
    if (!run) return;
    try {
        run(args...);
    } catch (...) {
        ReportListenerError(&typeid(IAdController));
    }
}
