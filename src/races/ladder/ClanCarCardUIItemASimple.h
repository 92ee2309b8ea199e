#pragma once
#include <string_view>
#include <vector>

#include "core/data/levels/RivalRaces.h"
#include "platform/ui/Image.h"
#include "platform/ui/Label.h"
#include "platform/ui/RectTransform.h"
#include "races/result/RaceRewardUIItem.h"

struct LevelData;
namespace Events::Interface {
class ICurrentEventProvider;
}
namespace Race::Rival {
class RivalRaces;
}
namespace Race::RivalFunnel::Interface {
class IRivalFunnelDataProvider;
}
namespace Scriptables {
class CarSpriteHolderSO;
class GenericSpriteMappingSo;
}  // namespace Scriptables

/// One race of the ladder: against whom, how strong one should be, what it gives. A part of the line on the
/// left, from this race to the next, shows how far the player's power has come.
class ClanCarCardUIItemASimple final : public Component {
public:
    /// Where that part of the line lies.
    struct ProgressBarLayout {
        float posX = 0, posY = 0, width = 0, height = 0;
        FIELDS(posX, posY, width, height)
    };

    Ref<SceneObject> lockedStateObject, availableStateObject, completedStateObject;
    Ref<Image> lockedTierBadgeImage, availableTierBadgeImage, completedTierBadgeImage;
    Ref<Image> lockedStrokeImage, availableStrokeImage, completedStrokeImage;
    Sprite completedStateStrokeSprite;  // the same in all garages
    Ref<Label> lockedRaceLabel, lockedCarLabel, lockedRequiredPowerLabel;
    Ref<Label> availableRaceLabel, availableRequiredPowerLabel;
    Ref<Label> completedRaceLabel;
    std::vector<Ref<SceneObject>> completedTickObjects;
    Ref<Image> availableCarImage;             // the player's
    Ref<Image> rivalCarImage;                 // while the race is the next
    std::vector<Ref<Image>> rivalImages;      // of the rival himself, in all states
    std::vector<Ref<Label>> rivalNameLabels;  // his name
    std::vector<Ref<RaceRewardUIItem>> lockedRewardItems, availableRewardItems, completedRewardItems;
    Ref<Label> availableCarPowerLabel;  // of the car that drives
    Ref<Label> pinPointPowerLabel;
    Colour enoughPowerColor{1, 1, 1, 1}, notEnoughPowerColor{1, 0, 0, 1};
    Ref<Image> progressBar;
    Ref<RectTransform> progressBarBg;
    ProgressBarLayout mainLayout, availableLayout, beforeAvailableLayout;  // up to the next race
    ProgressBarLayout separatorMainLayout, separatorAvailableLayout;       // up to a separator
    ProgressBarLayout lastCardWithoutSeparatorMainLayout, lastCardWithoutSeparatorAvailableLayout;
    FIELDS(lockedStateObject, availableStateObject, completedStateObject, lockedTierBadgeImage,
           availableTierBadgeImage, completedTierBadgeImage, lockedStrokeImage, availableStrokeImage,
           completedStrokeImage, completedStateStrokeSprite, lockedRaceLabel, lockedCarLabel,
           lockedRequiredPowerLabel, availableRaceLabel, availableRequiredPowerLabel, completedRaceLabel,
           completedTickObjects, availableCarImage, rivalCarImage, rivalImages, rivalNameLabels,
           lockedRewardItems, availableRewardItems, completedRewardItems, availableCarPowerLabel,
           pinPointPowerLabel, enoughPowerColor, notEnoughPowerColor, progressBar, progressBarBg, mainLayout,
           availableLayout, beforeAvailableLayout, separatorMainLayout, separatorAvailableLayout,
           lastCardWithoutSeparatorMainLayout, lastCardWithoutSeparatorAvailableLayout)

    /// The line leads from `segmentMin` to `segmentMax`: from this race's power to the next one's. `tier` is
    /// that of the garage or league, from 1. `car` is what the player drives there, if he has one.
    void Initialize(const Race::RivalFunnel::RivalFunnelUIData& item, int raceCarRating, int segmentMin,
                    int segmentMax, const LevelData* car, int tier);
    void RefreshProgress(int raceCarRating);
    /// Whether it is the last race below a separator, or below one that is hidden.
    void SetSeparatorState(bool isSeparator, bool isLastCardWithoutSeparator);
    /// Whether the next race is the one to drive.
    void UpdateBeforeAvailableState(bool isBeforeAvailable);

    RacePopupUIItemState GetState() const { return _funnelData.ItemState; }
    int GetRaceDifficulty() const { return _funnelData.RivalRating; }

private:
    void ShowTier(int tier) const;
    void ShowRival() const;
    void ShowState() const;
    void ShowCar(const LevelData& car) const;
    float Progress() const;
    const ProgressBarLayout& Layout() const;
    void PlaceProgress() const;

    Race::RivalFunnel::RivalFunnelUIData _funnelData;
    int _raceCarRating = 0, _segmentMin = 0, _segmentMax = 0;
    bool _isSeparator = false, _isLastCardWithoutSeparator = false, _isBeforeAvailable = false;

    Inject<Scriptables::CarSpriteHolderSO> carSpriteHolder{this};
    Inject<Scriptables::GenericSpriteMappingSo> genericSpriteMapping{this};
    Inject<Events::Interface::ICurrentEventProvider> currentEvent{this};
    Inject<Race::Rival::RivalRaces> rivalRaces{this};
    Inject<Race::RivalFunnel::Interface::IRivalFunnelDataProvider> rivalFunnel{this};
};

/// Stands between the races of two garages or leagues, and says which.
class ClanCarSeparatorMarker final : public Component {
public:
    Ref<Image> nextGarageTierImage;
    Ref<Label> tierTextLabel, garageNumberTextLabel;
    FIELDS(nextGarageTierImage, tierTextLabel, garageNumberTextLabel)

    void Show(const Sprite& tierSprite, std::string_view tierText, std::string_view garageNumberText);
};
