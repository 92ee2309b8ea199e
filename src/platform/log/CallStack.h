#pragma once
#include <array>
#include <string>

/// The calls that have led to the place where it is made, the latest first.
class CallStack {
public:
    CallStack();
    /// Those within the program, as addr2line takes them.
    std::string ToText() const;

private:
    std::array<void*, 16> calls{};
};
