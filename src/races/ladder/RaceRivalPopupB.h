#pragma once
#include "core/parameters/GenericParameter.h"
#include "core/screens/IInitializable.h"
#include "platform/tasks/Task.h"
#include "races/ladder/ClanCarCard.h"
#include "races/ladder/ClanCards.h"

class ScrollView;
namespace Interfaces {
class IGameSettingsProvider;
}
namespace Race::Rival {
class RivalRaces;
}
namespace Race::RivalFunnel::Interface {
class IRivalFunnelDataProvider;
}

/// An arrow beside a list, which glides to the card that matters and hides while that is out of sight.
class RivalUIArrowFollower final : public Component {
public:
    Ref<RectTransform> arrow, viewport, activeCard;
    Ref<CanvasGroup> canvasGroup;
    float moveSmoothSpeed = 10, scaleFadeSpeed = 10, alphaFadeSpeed = 10;  // shares of the way in a second
    FIELDS(arrow, viewport, activeCard, canvasGroup, moveSmoothSpeed, scaleFadeSpeed, alphaFadeSpeed)

private:
    void OnLateFrame() override;
};

/// The ladder with a button on each race. After a won one it moves on to the next before the player's eyes.
class RaceRivalPopupB final : public Component, public Interfaces::IInitializable {
public:
    Ref<RectTransform> content;  // cards; the first race is the last of them
    Ref<ScrollView> scrollRect;
    std::vector<Ref<ClanCarCard>> clanCarCards;
    Ref<RivalUIArrowFollower> arrowFollower;
    Ref<SceneObject> noCarInfoObject, completedInfoObject;
    Ref<Label> playerCarTierInfoLabel;
    Ref<Button> closeButton;
    FIELDS(content, scrollRect, clanCarCards, arrowFollower, noCarInfoObject, completedInfoObject,
           playerCarTierInfoLabel, closeButton)

    void Initialize() override;
    void NewCarSelected(ClanCarCard& card);

private:
    void OnEnabled() override;
    void OnDisabled() override;

    Task<> Build(bool hasWon, CancelToken token);
    Task<> SlideTo(size_t card, CancelToken token);
    void PointAt(size_t card);
    void ShowCar();
    void SetScrolling(bool isOn) const;
    void RaceEnter();

    Inject<Interfaces::IGameSettingsProvider> gameSettings{this};
    Inject<Scriptables::CarSpriteHolderSO> carSpriteHolder{this};
    Inject<Race::RivalFunnel::Interface::IRivalFunnelDataProvider> rivalFunnel{this};
    Inject<Race::Rival::RivalRaces> rivalRaces{this};
    Inject<GenericParameter<bool>> rivalRaceCompleteAnimation{this, "RivalRaceCompleteAnimation"};

    std::vector<Ref<IClanCardInitializer>> _clanCards;  // from the first race on
    Ref<ClanCarCard> _selectedCarCard;
    Tween _arrowParentTween;
    CancelSource _building;
};
