#pragma once
#include "tutorials/BaseTutorial.h"

class CanvasGroup;
namespace Interfaces {
class ICarModificationProvider;
}

/// Which rule opens a button; `ButtonTutorial.cpp` has them all.
ENUM(ButtonTutorialRule, EventsButton, CardUpgradeButton, RaceButton, SevenDaysButton, SpecialEventsButton,
     DungeonButton, TuningDependentButton, FirstTuning, FirstUpgrade, GarageOpen, RivalRaceButton,
     CollectionBookButton, AutoPilotButton, AutoPilotUpgradePanel, CompleteCar_B)

/// Guards the way into a part of the game, mostly a button of the idle screen, until its time has come. Then
/// the button opens by itself, or a chat explains it.
class ButtonTutorial final : public BaseTutorial {
public:
    ButtonTutorialRule rule{};
    /// What stays dark while the button shows but isn't open yet.
    Ref<CanvasGroup> eventsCanvasGroup;
    FIELDS_AFTER(BaseTutorial, rule, eventsCanvasGroup)

    /// Looks whether its time has come.
    void CheckTutorial() { Check().Forget(); }

private:
    struct Rule;
    struct Conditions;
    static const Rule rules[];
    const Rule& OwnRule() const;

    void OnEnabled() override;
    void OnStarted() override;
    Task<> Check();
    void Open();
    void Mark();

    void FollowDependency();
    void Reveal(::TutorialType begun);
    void SetContentAlpha(float alpha) const;

    int Level() const { return currentLevelID->Value(); }
    int LevelCondition() const;
    bool HasOnboarding() const;
    bool IsLate() const;

    Inject<Interfaces::ICarModificationProvider> carModification{this};
    Inject<GenericParameter<bool>> playerEnteredRaceOnce{this, "PlayerEnteredRaceOnce"};
    bool _isTutorialTriggered = false;  // or waits for the right moment
};
