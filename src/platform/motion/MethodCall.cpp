/*
 * Runs methods by name on the components of an object. Entries fill a table during static
 * initialisation; `Run` takes the methods with the wanted name and offers them the components
 * until one accepts. Failures end in the log instead of reaching the caller.
 */
#include "platform/motion/MethodCall.h"

#include <fmt/format.h>

#include <map>
#include <stdexcept>

#include "platform/data/Nearest.h"
#include "platform/log/Log.h"
#include "platform/motion/Tween.h"

namespace {
// Made on first use, because entries in other source files may be constructed before this file's
// statics.
std::multimap<std::string_view, Callable::Method>& Methods() {
    static std::multimap<std::string_view, Callable::Method> methods;
    return methods;
}
}  // namespace

Callable::Entry::Entry(const char* name, Method method) { Methods().emplace(name, method); }

void Callable::Read(const Json& from, const Type& type, void* to) {
    // The exception travels through the method's wrapper to `Run`, which logs it.
    if (type.kind != Type::Kind::Value || !type.read(from, to))
        throw std::runtime_error(fmt::format("it takes {}, not {}", type.expected, from.Describe()));
}

void MethodCall::All(const std::vector<MethodCall>& calls, const Component& from) {
    for (const MethodCall& call : calls) {
        if (call.after > 0) {
            // Copies the call, as the list may be gone when the time comes.
            Tween::After(call.after).OnComplete(&from, [&from, call] { call.Run(from); });
        } else {
            call.Run(from);
        }
    }
}

void MethodCall::Run(const Component& from) const {
    const SceneObject* object = on ? on->Get() : &from.Object();
    if (!object) return;  // it is gone, and with it what was to happen
    const auto [first, last] = Methods().equal_range(call);
    try {
        // The object's component order decides when several classes have a method of this name.
        for (Component* component : object->Components()) {
            for (auto method = first; method != last; ++method) {
                if (method->second(*component, with)) return;
            }
        }
    } catch (...) {
        if (const auto reason = CaughtFailure())
            Log::Error("{} failed to call {} of {}: {}", from.Describe(), call, object->name, *reason);
        return;
    }
    // Reached only when no component accepted. The suggestion comes from all registered names,
    // even those of components this object lacks.
    Nearest nearest(call);
    for (const auto& [name, method] : Methods()) nearest.Consider(name);
    Log::Error("{} can't call {}: {} has no such method that is CALLABLE{}{}", from.Describe(), call,
               object->name, nearest.found.empty() ? "" : "; did you mean ", nearest.found);
}
