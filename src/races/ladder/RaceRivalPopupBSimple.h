#pragma once
#include "core/screens/IInitializable.h"
#include "platform/ui/Button.h"
#include "races/ladder/ClanCarCardUIItemASimple.h"

class ScrollView;
struct LevelData;
namespace Race::RivalFunnel {
class RivalRaceRewardDisplay;
namespace Interface {
class IRivalFunnelDataProvider;
}
}  // namespace Race::RivalFunnel

/// The ladder of rivals, from below: who is beaten, who is next and how strong one should be for him, and
/// what the whole ladder gives.
class RaceRivalPopupBSimple final : public Component, public Interfaces::IInitializable {
public:
    Ref<RectTransform> content;  // cards and separators; the first race is the last of them
    Ref<ScrollView> scrollRect;
    Ref<Button> raceEnterButton, closeButton;
    Ref<SceneObject> powerLayout;
    Ref<Label> yourPowerLabel;
    Ref<Image> screenStrokeImage, headerStrokeImage;
    // The line up to the first race, which looks different while that is the next one.
    Ref<Image> firstSegmentMainProgressBarFill, firstSegmentAvailableProgressBarFill;
    Ref<SceneObject> firstSegmentMainProgressBg, firstSegmentAvailableProgressBg;
    Ref<SceneObject> allRacesCompletedObject, bottomArea;
    Ref<Race::RivalFunnel::RivalRaceRewardDisplay> rewardDisplay;
    Ref<SceneObject> lockedRaceInfoObject, lockedRaceInfoParent;  // the race's car is still to come
    int debugIncreaseAmount = 50;
    FIELDS(content, scrollRect, raceEnterButton, closeButton, powerLayout, yourPowerLabel, screenStrokeImage,
           headerStrokeImage, firstSegmentMainProgressBarFill, firstSegmentAvailableProgressBarFill,
           firstSegmentMainProgressBg, firstSegmentAvailableProgressBg, allRacesCompletedObject, bottomArea,
           rewardDisplay, lockedRaceInfoObject, lockedRaceInfoParent, debugIncreaseAmount)

    void Initialize() override;

private:
    using Races = std::vector<Race::RivalFunnel::RivalFunnelUIData>;

    void OnEnabled() override;
    void OnCarUpgraded();
    /// For developers: shows the ladder to somebody stronger, until it opens again.
    void DebugIncreasePower();
    void OnRaceEnterButtonClicked();
    /// Of the car that drives the next race, which may be another than the newest.
    int GetRaceCarRating() const;

    void LoadItems(size_t races);
    void ShowCards(const Races& races);
    void ShowReward(const Races& races) const;
    void UpdateRaceEnterButton() const;
    void RefreshAllProgress() const;
    void ScrollToAvailableCardOrTop() const;

    // Garages and leagues.

    bool IsCustomerLadder() const;
    /// Of the garage or league of the next race, from 1.
    int Tier() const;
    void SetupSeparators(const Races& races) const;
    void ShowGarage(ClanCarSeparatorMarker& marker, int tier) const;
    void SetupScreenStroke() const;
    void ApplySeparatorStates() const;

    Inject<Race::RivalFunnel::Interface::IRivalFunnelDataProvider> rivalFunnel{this};
    Inject<Scriptables::GenericSpriteMappingSo> genericSpriteMapping{this};
    Inject<Events::Interface::ICurrentEventProvider> currentEvent{this};
    Inject<Race::Rival::RivalRaces> rivalRaces{this};

    std::vector<Ref<ClanCarCardUIItemASimple>> _clanCards;  // from the first race on
    Ref<ClanCarCardUIItemASimple> _availableCard;
    Ref<const LevelData> _playerRaceCarLevelData;
    int _raceCarRating = 0;
};
