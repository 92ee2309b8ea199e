#pragma once

enum class FeatureType;

namespace Interfaces {

/// What the player has unlocked on the way.
class IFeatureDataProvider {
public:
    virtual ~IFeatureDataProvider() = default;

    virtual bool IsFeatureUnlocked(FeatureType feature) const = 0;
    /// Unlocks it for good, and tells the others, unless it is unlocked already.
    virtual void FeatureUnlocked(FeatureType feature) = 0;
};

}  // namespace Interfaces
