#pragma once
#include <cstdint>
#include <optional>
#include <string>

/// What the command line asks for.
struct Options {
    std::optional<double> headless;  // seconds of virtual time, without a window
    std::optional<uint64_t> seed;
    std::string data;
    std::string touches;
    std::string screenshot;
    std::string report;

    /// None, after a message, when the program has nothing more to do.
    static std::optional<Options> Parse(int count, char** arguments, int& exitCode);
};
