#pragma once
#include <map>
#include <set>
#include <string>

/// Looks at every frame as an eye does, and tells once of each widget that only flashes up or is away for a
/// moment, and of each text that turns back: from 10 to 20, and at once to 10 again.
class SteadyWatch {
public:
    SteadyWatch();
    ~SteadyWatch();
    SteadyWatch(const SteadyWatch&) = delete;
    SteadyWatch& operator=(const SteadyWatch&) = delete;

private:
    struct Sight {
        double came = 0, seen = 0, changed = 0;
        std::string text, before;
    };
    void Look();
    void Tell(const std::string& widget, const std::string& what);

    std::map<std::string, Sight> sights;  // of what shows, or has just gone, by its path
    std::set<std::string> told;
};
