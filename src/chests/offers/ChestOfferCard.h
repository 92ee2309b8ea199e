#pragma once
#include <string>
#include <vector>

#include "core/hub/QXButton.h"
#include "platform/ui/Image.h"
#include "platform/ui/Label.h"

class ITierMappingProvider;
enum class ChestType;
inline namespace Enums {
enum class CustomizationTierType;
}
namespace Chest::Scriptables {
class ChestCollectionSO;
}
namespace ChestSystem {
struct ChestBase;
}
namespace Interfaces {
class IFeatureDataProvider;
}

namespace Chest {

/// A chest that is offered: what it can hold, and the button that takes it.
class ChestOfferCard : public Component {
public:
    Ref<Image> chestBgImage, chestImage, chestHeaderImage, chestButtonImage;
    Ref<Label> chestNameLabel, itemCountLabel, boltCountLabel;
    Ref<SceneObject> boltParent;
    std::vector<Ref<Label>> percentageLabels;  // by tier from `Common`, each on the row of its tier
    Ref<QXButton> chestClaimButton;
    FIELDS(chestBgImage, chestImage, chestHeaderImage, chestButtonImage, chestNameLabel, itemCountLabel,
           boltCountLabel, boltParent, percentageLabels, chestClaimButton)

    /// One tap for each `Initialize`.
    Event<> OnClaim;

    virtual void Initialize(ChestType chestType);

protected:
    /// A class that overrides it calls it.
    void OnEnabled() override;

    virtual const Sprite& Background(ChestType chestType) const = 0;
    virtual std::string ItemCountText(int count) const = 0;
    virtual const std::vector<Ref<Label>>& TierLabels() const { return percentageLabels; }
    virtual std::string TierText(const ChestSystem::ChestBase& chest, CustomizationTierType tier) const = 0;

    Inject<ITierMappingProvider> tierMapping{this};

private:
    void Claim();
    /// Shows the rows of the tiers that it can hold.
    void ShowTiers(const ChestSystem::ChestBase& chest) const;

    Inject<Scriptables::ChestCollectionSO> chestCollection{this};
    Inject<Interfaces::IFeatureDataProvider> featureData{this};
};

}  // namespace Chest
