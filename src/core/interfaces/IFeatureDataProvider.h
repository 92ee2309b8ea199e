#pragma once

enum class FeatureType;
inline namespace Enums {
enum class TutorialType;
}

namespace Interfaces {

/// What the player has unlocked on the way.
class IFeatureDataProvider {
public:
    virtual ~IFeatureDataProvider() = default;

    /// Unlocks for good what a completed tutorial brings, and tells the others, also again. Only then is it
    /// unlocked.
    virtual void FeatureUnlocked(TutorialType tutorial) = 0;
    /// Unlocks it for good, and tells the others, unless it is unlocked already.
    virtual void FeatureUnlocked(FeatureType feature) = 0;
    virtual bool IsFeatureUnlocked(FeatureType feature) const = 0;
    /// Whether anything that the tutorial brings is unlocked.
    virtual bool IsFeatureUnlocked(TutorialType tutorial) const = 0;
    virtual void RemoveUnlockedFeature(FeatureType feature) = 0;  // spare
    virtual void Load() = 0;
};

}  // namespace Interfaces
