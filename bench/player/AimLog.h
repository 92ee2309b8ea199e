#pragma once
#include <map>
#include <optional>
#include <string>
#include <vector>

/// Writes down when each aim came and when it was reached, in minutes of play: quests, perks, and the
/// challenges of a weekend.
class AimLog {
public:
    /// Looks what is to be done now, some time after the last look.
    void Look(double seconds);
    /// A line for each aim.
    void Save(const std::string& file) const;
    /// How many were new when they came, and how long they took.
    std::string Summary() const;

private:
    struct Aim {
        std::string kind, name;
        int car = 0;
        double came = 0;
        std::optional<double> reached;

        double Minutes() const { return *reached - came; }
    };
    void Note(const std::string& kind, int car, const std::string& name, bool isReached);
    void LookAtWeekend();

    double minutes = 0;
    std::vector<Aim> aims;
    std::map<std::string, size_t> places;  // in `aims`
};
