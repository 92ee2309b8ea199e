/*
 * Fills the screen after a lost race and leads on to a retry or back out. The race mode decides
 * which provider supplies the race, and the collection book flag then decides whether ratings are
 * shown at all. Both buttons take the same way: they lock the choice, name the ad, and do their
 * work in the callback that follows it. Leaving a rival race is handed to the rival races, while a
 * race against time goes back to the arcade.
 */
#include "core/data/looks/CarSpriteHolderSO.h"
#include "core/data/tables/rows/Races.h"
#include "core/hub/PipwhistleAPI.h"
#include "core/hub/QXButton.h"
#include "core/hub/SoundManager.h"
#include "core/hub/events/Races.h"
#include "core/hub/events/Worlds.h"
#include "core/interfaces/IAdManager.h"
#include "core/interfaces/ICurrentLevelProvider.h"
#include "core/interfaces/ILevelSettingsProvider.h"
#include "core/interfaces/IRaceFunnelDataProvider.h"
#include "core/interfaces/IRivalFunnelDataProvider.h"
#include "core/screens/IInitializable.h"
#include "core/vocabulary/Presentation.h"
#include "platform/data/Registry.h"
#include "platform/log/Log.h"
#include "platform/text/Format.h"
#include "platform/ui/CanvasGroup.h"
#include "platform/ui/Image.h"
#include "platform/ui/Label.h"
#include "platform/ui/RectTransform.h"
#include "races/entry/RivalRaces.h"

namespace Hub = Managers::EventManager;

namespace Race {

/// The end of a race that was lost: what power it asks for beside that of the player's car, and the same race
/// again.
class RaceFailScreen final : public Component, public Interfaces::IInitializable {
public:
    Ref<QXButton> tryAgainButton, backButton;
    Ref<Label> raceFunnelIdTitle, funnelRatingLabel, playerRatingLabel;
    Ref<Image> clanMemberImage;
    Ref<CanvasGroup> ratingDisplayGroup;
    Ref<RectTransform> middleAnchorTransform;  // goes up where no power shows
    Ref<Label> adviceLabel;                    // for who had power enough
    FIELDS(tryAgainButton, backButton, raceFunnelIdTitle, funnelRatingLabel, playerRatingLabel,
           clanMemberImage, ratingDisplayGroup, middleAnchorTransform, adviceLabel)

    void Begin() override { SetChoice(true); }
    void Initialize() override {
        Managers::SoundManager::StopUISound(SoundType::Countdown);
        // Hidden first, because only ShowRival turns it on again; a race against time, or a rival
        // race without an opponent, shows no portrait.
        clanMemberImage->Object().SetActive(false);
        playerRatingLabel->SetText(Text::Format("{0}", levelSettings->GetCarRating()));
        // In the collection book all cars are equal.
        const bool isInBook = IsRivalry() && collectionBookRaceActive->Value();
        ratingDisplayGroup->SetAlpha(isInBook ? 0 : 1);
        middleAnchorTransform->SetAnchoredPosition({0, isInBook ? 445 : 0});
        PipwhistleAPI::TrackEvent(isInBook ? "colRaceFail" : IsRivalry() ? "rivRaceFail" : "timeRaceFail");
        // Positive when the car is stronger than the race asks. It is worked out in both modes,
        // but the advice it steers is visible for rival races alone.
        const float lead =
            static_cast<float>(levelSettings->GetCarRating()) - rivalFunnel->GetCurrentRaceRating();
        // Against a race of 500, a car of 520 gets the short advice, one of exactly 500 gets the
        // text that also mentions an upgrade, and one of 480 sees none. In the collection book the
        // short advice always shows, since an upgrade would not matter there.
        adviceLabel->Object().SetActive(IsRivalry() && (isInBook || lead >= 0));
        adviceLabel->SetText(isInBook || lead > 0 ? "Slide past the traffic"
                                                  : "Slide past the traffic, or upgrade first");
        if (IsRivalry()) {
            ShowRival();
        } else {
            ShowRace(raceFunnel->GetAvailableFunnelData(), raceFunnel->GetCurrentRaceRating());
        }
    }

private:
    void OnEnabled() override {
        // Raised and lowered with the screen itself, so that the flag falls however the screen is
        // left.
        Hub::IsAnyRacePanelActive = true;
        Listen(tryAgainButton->onClick, [this] { Leave("intRivRaceRetry", &RaceFailScreen::TryAgain); });
        Listen(backButton->onClick, [this] { Leave("intRivRaceFail", &RaceFailScreen::GoBack); });
    }
    void OnDisabled() override { Hub::IsAnyRacePanelActive = false; }

    bool IsRivalry() const { return raceMode->Value() == RaceMode::Rivalry; }

    // A template, because the rows of the two modes are different types that share the
    // RaceFunnelId used here.
    template <class RaceData>
    void ShowRace(const RaceData* race, float rating) {
        // Without a race the labels keep the text they had, and the rest of the screen still
        // works.
        if (!race) return Log::Error("No available funnel data");
        raceFunnelIdTitle->SetText(Text::Format("RACE {0}", race->RaceFunnelId));
        // Rounds to a whole number for display, so 499.6 reads as 500.
        funnelRatingLabel->SetText(Text::Format("{0:F0}", rating));
    }
    void ShowRival() {
        const RaceRivalData* race = rivalFunnel->GetAvailableFunnelData();
        ShowRace(race, rivalFunnel->GetCurrentRaceRating());
        // ShowRace has only logged the missing race, so the row must be tested again before it is
        // read.
        if (!race) return;
        // The opponent is looked up by tier, race and boss, and there may be none; then the
        // portrait stays hidden.
        const auto winner = rivalRaces->Opponent(race->RaceTier, race->RaceFunnelId, race->Boss);
        clanMemberImage->Object().SetActive(winner.has_value());
        if (winner) clanMemberImage->SetSprite(winner->memberSprite);
    }

    // The ways on.

    void SetChoice(bool isOpen) const {
        tryAgainButton->SetInteractable(isOpen);
        backButton->SetInteractable(isOpen);
    }
    /// After an ad, if there is one.
    void Leave(const char* ad, void (RaceFailScreen::*leave)() const) {
        // Locked before the ad is asked for: a second tap during the wait would start another ad
        // and leave twice.
        SetChoice(false);
        adName->SetValue(ad);
        // The callback can come after this screen is gone, so it holds a Ref and tests it before
        // calling the member.
        adManager->ShowInterstitial([screen = Ref(this), leave] {
            if (screen) (screen.Get()->*leave)();
        });
    }
    // No level or race is changed beforehand, which is what makes it the same race again.
    void TryAgain() const { Hub::BuildRace(); }
    void GoBack() const {
        if (IsRivalry()) return rivalRaces->Leave();
        // Set before the build is requested, so that the build finds the last active car's level
        // as the current one.
        currentLevel->SetCurrentLevelIDToLastActiveCar();
        Hub::FetchAndBuildFromArcade();
    }

    Inject<RaceFunnel::Interface::IRaceFunnelDataProvider> raceFunnel{this};
    Inject<RivalFunnel::Interface::IRivalFunnelDataProvider> rivalFunnel{this};
    Inject<Interfaces::ILevelSettingsProvider> levelSettings{this};
    Inject<Interfaces::ICurrentLevelProvider> currentLevel{this};
    Inject<Managers::IAdManager> adManager{this};
    Inject<Rival::RivalRaces> rivalRaces{this};
    Inject<GenericParameter<RaceMode>> raceMode{this, "RaceMode"};
    Inject<GenericParameter<bool>> collectionBookRaceActive{this, "CollectionBookRaceActive"};
    Inject<GenericParameter<std::string>> adName{this, "adName"};
};
REGISTER(RaceFailScreen)

}  // namespace Race
