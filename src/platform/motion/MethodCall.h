#pragma once
#include <optional>
#include <string>
#include <tuple>
#include <vector>

#include "platform/data/Json.h"
#include "platform/data/Registry.h"
#include "platform/objects/SceneObject.h"

/// Something that content lets happen: a method of a component that is `CALLABLE`.
///
///     "onComplete": [{ "on": "Popup", "call": "Show", "with": true, "after": 0.5 }]
struct MethodCall {
    std::optional<Ref<SceneObject>> on;  // without it, the object that has the call
    std::string call;
    Json with;        // what the method takes, if it takes anything
    float after = 0;  // seconds of game time
    FIELDS(on, call, with, after)

    /// Each in its order. An error in one is logged and ends that one only.
    static void All(const std::vector<MethodCall>& calls, const Component& from);
    void Run(const Component& from) const;
};

namespace Callable {
/// Answers false when the component is of another class.
using Method = bool (*)(Component& component, const Json& with);

/// Throws a message when the value is none that the method takes.
void Read(const Json& from, const Type& type, void* to);

template <auto method>
struct Of;
template <class Class, class Result, class... Params, Result (Class::*method)(Params...)>
struct Of<method> {
    static_assert(sizeof...(Params) <= 1, "Content can give a method one value at most");
    static bool Run(Component& component, const Json& with) {
        auto* object = dynamic_cast<Class*>(&component);
        if (!object) return false;
        std::tuple<std::remove_cvref_t<Params>...> values;
        (Read(with, typeOf<std::remove_cvref_t<Params>>, &std::get<0>(values)), ...);
        const auto call = [object](const auto&... value) { return (object->*method)(value...); };
        if constexpr (requires(Result result) { result.Forget(); }) {
            std::apply(call, values).Forget();
        } else {
            std::apply(call, values);
        }
        return true;
    }
};

struct Entry {
    Entry(const char* name, Method method);
};
}  // namespace Callable

/// Lets content call a public method of a component; one line for each, in the class's source file.
#define CALLABLE(Class, method)                                            \
    [[maybe_unused]] static const Callable::Entry REGISTER_NAME(__LINE__)( \
        #method, &Callable::Of<&Class::method>::Run);
