/*
 * Common base of the offered chests, which fixes how a card is filled and leaves its look to
 * derived classes. Initialize calls the virtual methods below, and a tap travels from the button
 * through Claim to OnClaim, where the owner of the card decides what is given.
 */
#pragma once
#include <string>

#include "chests/TierRows.h"
#include "core/hub/QXButton.h"
#include "core/parameters/GenericParameter.h"
#include "platform/ui/Image.h"
#include "platform/ui/Label.h"

class ITierMappingProvider;
enum class ChestType;
namespace Chest::Scriptables {
class ChestCollectionSO;
}
namespace Interfaces {
class IFeatureDataProvider;
}

namespace Chest {

/// A chest that is offered: what it can hold, and the button that takes it.
class ChestOfferCard : public Component {
public:
    // Initialize uses these references without a check, so they have to be set before it is
    // called.
    Ref<Image> chestBgImage, chestImage, chestHeaderImage, chestButtonImage;
    Ref<Label> chestNameLabel, itemCountLabel, boltCountLabel;
    Ref<SceneObject> boltParent;
    ChestSystem::TierLabels percentageLabels;
    Ref<QXButton> chestClaimButton;
    FIELDS(chestBgImage, chestImage, chestHeaderImage, chestButtonImage, chestNameLabel, itemCountLabel,
           boltCountLabel, boltParent, percentageLabels, chestClaimButton)

    /// One tap for each `Initialize`.
    Event<> OnClaim;

    // An override has to call this one as well, since the button is opened here and the texts are
    // set here.
    virtual void Initialize(ChestType chestType);

protected:
    /// A class that overrides it calls it.
    void OnEnabled() override;

    // Asked for only once the chest was found. The sprite is returned by reference, so it must
    // outlive the call.
    virtual const Sprite& Background(ChestType chestType) const = 0;
    virtual std::string ItemCountText(int count) const = 0;
    // The rows that TierText fills; a card with more than one layout returns the set that shows.
    virtual const ChestSystem::TierLabels& TierLabels() const { return percentageLabels; }
    virtual std::string TierText(const ChestSystem::ChestBase& chest, CustomizationTierType tier) const = 0;

    Inject<ITierMappingProvider> tierMapping{this};

private:
    void Claim();

    Inject<Scriptables::ChestCollectionSO> chestCollection{this};
    Inject<Interfaces::IFeatureDataProvider> featureData{this};
    // The bolts show from a value of 3 on, and only with card upgrades unlocked.
    Inject<GenericParameter<int>> reachedMaxLevelID{this, "ReachedMaxLevelID"};
};

}  // namespace Chest
