// What the race scene shows over the road. The game's own races have most of it on their screens.

#include <DeveloperBuild.h>

#include <algorithm>
#include <cmath>

#include "core/hub/RaceEventManager.h"
#include "core/parameters/GenericParameter.h"
#include "core/util/Singleton.h"
#include "core/vocabulary/Races.h"
#include "platform/assets/Template.h"
#include "platform/data/Registry.h"
#include "platform/input/Input.h"
#include "platform/motion/Sequence.h"
#include "platform/tasks/Waits.h"
#include "platform/text/Format.h"
#include "platform/time/Clock.h"
#include "platform/ui/Image.h"
#include "platform/ui/Label.h"
#include "platform/ui/Pointer.h"
#include "platform/ui/RectTransform.h"
#include "races/rival/car/CarController.h"
#include "races/rival/car/CarInputs.h"
#include "races/rival/car/CarPartReferenceHolder.h"
#include "races/rival/flow/Lanes.h"
#include "races/rival/flow/RaceManager.h"
#include "races/workshop/data/LevelDataSO.h"
#include "races/workshop/text/GameUtil.h"

using RaceHub = RaceMechanics::Scripts::Managers::EventManager;

namespace RaceMechanics::Scripts::UI {

using Extensions::ExtensionMethods;

/// The way to the finish, with a marker for each car.
class RaceProgressUI final : public Component {
public:
    AssetRef<Template> carDisplayImage;
    Ref<RectTransform> displayParent;
    FIELDS(carDisplayImage, displayParent)

private:
    // Ties a car to its marker, so the frame step needs no search.
    struct Racer {
        Ref<Car::CarController> car;
        Ref<RectTransform> marker;
    };

    void OnStarted() override { Initialize().Forget(); }
    Task<> Initialize() {
        // Lets the other components finish their start steps in this frame before the hub is asked
        // for the cars.
        co_await EndOfFrame();
        std::vector<Car::CarController*> cars = RaceHub::GetRacerCars();
        // False sorts before true, so the player comes last and his marker is copied last.
        std::ranges::sort(cars, {}, &Car::CarController::IsPlayer);  // his marker lies on the others
        for (auto* car : cars) {
            SceneObject& marker = Copy(carDisplayImage->Root(), &displayParent->Object());
            const auto* look = car->Object().GetComponentInChildren<Car::CarColorHolder>(true);
            // Without a colour holder the marker keeps the template's colour.
            if (look) marker.Need<Image>().SetColour(look->CarColor);
            _racers.push_back({car, marker.GetComponent<RectTransform>()});
        }
        // Set last: while it is 0, the frame step returns early and doesn't divide by it.
        _trackLength = RaceHub::GetTrackLength();
    }
    void OnFrame() override {
        if (_trackLength <= 0) return;
        for (const auto& [car, marker] : _racers) {
            // Takes the start to be at z = 0. On a track of 200, a car at 50 gives 0.25, which is
            // x = 100 on a parent 400 wide. Cars behind the start or past the finish stay at the
            // ends.
            const float way = std::clamp(car->Place().Position().z / _trackLength, 0.0f, 1.0f);
            marker->SetAnchoredPosition({way * displayParent->Width(), 0});
        }
    }

    std::vector<Racer> _racers;
    float _trackLength = 0;
};
REGISTER(RaceProgressUI)

/// How much of the way to the finish the player has behind him.
class LevelProgressUI final : public Component {
public:
    Ref<Image> progressBar;
    FIELDS(progressBar)

private:
    void OnEnabled() override { Listen(RaceHub::PlayerCarCreated, &LevelProgressUI::Initialize); }
    void Initialize() {
        const auto* player = World::Find<Car::Input::PlayerCarInput>();
        const auto* finish = World::Find<Finishlane>();
        _player = player ? &player->Object() : nullptr;
        _finishLine = finish ? &finish->Object() : nullptr;
        // Measured when the player's car has just been created, so the way left is the whole way.
        // It needs both objects set above; if one is missing it is 0 and the bar isn't touched.
        _trackLength = WayLeft();
    }
    float WayLeft() const {
        if (!_player || !_finishLine) return 0;
        return std::abs(_player->transform.Position().z - _finishLine->transform.Position().z);
    }
    void OnFrame() override {
        constexpr float perSecond = 4;  // of the way that it lacks
        if (_trackLength <= 0) return;
        const float progress = 1 - WayLeft() / _trackLength;
        const float shown = progressBar->FillAmount();
        // Closes a part of the gap on each frame. With a delta of 0.05 s that is 0.2, so a bar at
        // 0.5 that should be at 1 moves to 0.6. The cap at 1 keeps a long frame from overshooting.
        progressBar->SetFillAmount(std::lerp(shown, progress, std::min(perSecond * Clock::Delta(), 1.0f)));
    }

    Ref<SceneObject> _player, _finishLine;
    float _trackLength = 0;
};
REGISTER(LevelProgressUI)

/// The edges of the screen flash when the player crashes.
class DamageFrame final : public Extensions::Singleton<DamageFrame> {
public:
    void Animate() {
        // A new crash restarts the flash; otherwise two sequences would set the same alpha. One
        // flash takes 1.3 s: 0.1 to appear, 0.2 to hold and 1 to fade.
        _flash.Kill();
        _flash = Sequence()
                     .Append(Tween::Value(_image, &Image::SetAlpha, 0, 1, 0.1f))
                     .Append(Tween::Value(_image, &Image::SetAlpha, 1, 0, 1).Delay(0.2f));
    }

private:
    void OnStarted() override {
        _image = GetComponent<Image>();
        _image->SetAlpha(0);
    }
    void OnFrame() override {
        // `exchange` yields the old state and stores the new one, and `&&` then reads the new one.
        // The result is true just in the frame where the flag goes from false to true, so a crash
        // that lasts many frames flashes once.
        const bool hasCrashed = !std::exchange(_wasCrashed, RaceHub::IsPlayerCrashed) && _wasCrashed;
        if (hasCrashed || (DEVELOPER_BUILD && Input::KeyDown(Key('h')))) Animate();
    }

    Ref<Image> _image;
    Tween _flash;
    bool _wasCrashed = false;
};
REGISTER(DamageFrame)

class LevelNumberIndicator final : public Component {
public:
    Ref<Label> levelNumberText;
    FIELDS(levelNumberText)

    void UpdateLevelNumberText(int levelNumber) {
        // Level ids count from 0, so id 0 reads "LEVEL 1".
        levelNumberText->SetText(Text::Format("LEVEL {0}", levelNumber + 1));
    }

private:
    void OnStarted() override { UpdateLevelNumberText(Scriptables::LevelDataSO::Instance().LevelID()); }
};
REGISTER(LevelNumberIndicator)

/// The speed in three digits, of which the leading zeros are dim.
class SpeedIndicator final : public Extensions::Singleton<SpeedIndicator> {
public:
    Ref<Label> slot0, slot1, slot2;
    FIELDS(slot0, slot1, slot2)

    /// In units of 3 km/h. More than three digits change nothing.
    void UpdateSpeedText(float speed) {
        const std::string digits = ToText(speed * 3, "F0");
        if (digits.size() > 3) return;
        size_t left = digits.size();
        // Fills from the right, with the ones in `slot2`. A speed of 25 gives "75": 5 goes to
        // `slot2`, 7 to `slot1`, and `slot0` gets the dim zero.
        for (const auto& slot : {slot2, slot1, slot0})
            slot->SetText(left > 0 ? digits.substr(--left, 1) : "<alpha=#88>0");
    }

private:
    void OnEnabled() override {
        // The parameter is in km/h while `UpdateSpeedText` multiplies by 3, so 150 goes in as 50
        // and is shown as 150.
        Listen(speed->OnValueChanged, [this](float kmh) { UpdateSpeedText(kmh / 3); });
    }
    Inject<GenericParameter<float>> speed{this, "Speed"};
};
REGISTER(SpeedIndicator)

/// At which place a car is.
class Rank {
public:
    /// Answers whether it is another one than the last time. The finish decides, not who rolls out farther.
    bool Follow(const Car::CarController* car) {
        // Leaves `place` untouched, so the labels keep the rank they had at the finish.
        if (RaceHub::RaceFinishedBool) return false;
        const auto* race = RaceManager::Instance();
        // A missing race or car counts as 0. That is also the starting value, so nothing is
        // reported until there is a first real rank.
        const int rank = race && car ? race->GetRank(*car) : 0;
        return std::exchange(place, rank) != rank;
    }
    int place = 0;  // from 1
};

/// Tells the player his.
class RaceUI final : public Extensions::Singleton<RaceUI> {
public:
    Ref<Label> playerRankText;
    FIELDS(playerRankText)

    void UpdatePlayerRankText(int rank) { playerRankText->SetText(ExtensionMethods::GetOrdinal(rank)); }

private:
    void OnFrame() override {
        // The car may appear later than this display, so it is looked for on each frame until one
        // is found.
        if (!_player) {
            const auto* input = World::Find<Car::Input::PlayerCarInput>();
            _player = input ? input->GetComponent<Car::CarController>() : nullptr;
        }
        if (_rank.Follow(_player)) UpdatePlayerRankText(_rank.place);
    }

    Ref<Car::CarController> _player;
    Rank _rank;
};
REGISTER(RaceUI)

/// Tells it above a car, upright whatever that does.
class CarCanvas final : public Component {
public:
    Ref<Label> rankText;
    FIELDS(rankText)

    void UpdateRankText(int rank) { rankText->SetText(ExtensionMethods::GetOrdinal(rank)); }

private:
    void OnFrame() override {
        // The identity rotation, set in world space on each frame, undoes whatever turn the car
        // has passed down.
        Place().SetRotation({1, 0, 0, 0});
        if (_rank.Follow(Object().GetComponentInParent<Car::CarController>())) UpdateRankText(_rank.place);
    }
    Rank _rank;
};
REGISTER(CarCanvas)

/// Begins the race with the first touch.
class RaceTutorialPanel final : public Component, public PressHandler {
    void OnStarted() override { RaceHub::OnChangeScreen(UIScreenType::TUTORIAL); }
    void OnPointerDown(const PointerEvent& /*event*/) override {
        // Hidden first, so the panel is out of the way before the race starts. Without a race
        // manager, hiding it is all that happens.
        Object().SetActive(false);
        if (auto* race = RaceManager::Instance()) race->StartRace();
    }
};
REGISTER(RaceTutorialPanel)

}  // namespace RaceMechanics::Scripts::UI
