/*
 * Declares the store of unlocked features, which can be asked about a feature or about a tutorial
 * that brings it. Changes to the list are saved as they happen, while reading it back takes a call
 * to Load.
 */
#pragma once
#include "core/interfaces/IFeatureDataProvider.h"
#include "core/parameters/GenericParameter.h"
#include "platform/assets/Asset.h"

namespace Scriptables {

class FeatureDataSO : public Asset, public Interfaces::IFeatureDataProvider {
public:
    void FeatureUnlocked(TutorialType tutorialType) override;
    void FeatureUnlocked(FeatureType featureType) override;
    bool IsFeatureUnlocked(FeatureType featureType) const override;
    bool IsFeatureUnlocked(TutorialType tutorialType) const override;
    void RemoveUnlockedFeature(FeatureType featureType) override;
    void Load() override;

private:
    void Save();

    // While this is false, the energy system counts as locked whatever the list holds.
    Inject<GenericParameter<bool>> energySystemActive{this, "EnergySystemActive"};
    std::vector<FeatureType> UnlockedFeatures;  // in the order in which they came
};

}  // namespace Scriptables
