/*
 * Shows the cars of the collection book under their headers and sends the player into the next
 * race of the chosen one. OnEnabled makes the car sections the first time and attaches the
 * listeners; Initialize fills them with progress and settles which car is chosen, so it needs
 * OnEnabled to have run. Races and progress stay in the funnel, while the screen saves only the
 * last choice. Sections are matched to cars by position, so MakeSections and ShowSections must
 * walk headers and levels in the same order.
 */
#include <algorithm>

#include "collection/CollectionBookCarSection.h"
#include "collection/CollectionBookFunnel.h"
#include "collection/CollectionBookScreenHeader.h"
#include "core/data/events/WeekendEvent.h"
#include "core/hub/UntilPress.h"
#include "core/hub/events/Currencies.h"
#include "core/hub/events/Races.h"
#include "core/hub/events/Screens.h"
#include "core/interfaces/ICurrentEventProvider.h"
#include "core/interfaces/ICurrentLevelProvider.h"
#include "core/interfaces/IDungeonDataProvider.h"
#include "core/save/SaveSystem.h"
#include "core/screens/IInitializable.h"
#include "core/vocabulary/Levels.h"
#include "core/vocabulary/LiveEvents.h"
#include "core/vocabulary/Screens.h"
#include "platform/assets/Template.h"
#include "platform/data/Registry.h"
#include "platform/motion/MethodCall.h"
#include "platform/motion/Tween.h"
#include "platform/tasks/Waits.h"
#include "platform/ui/Layout.h"
#include "platform/ui/RectTransform.h"
#include "platform/ui/ScrollView.h"
#include "races/entry/RivalRaces.h"

namespace Hub = Managers::EventManager;
using Managers::SaveSystem;

namespace CollectionBook {

/// All cars of the collection book, by garage and event. The player chooses one, and drives its next race.
class CollectionBookScreenController final : public Component, public Interfaces::IInitializable {
public:
    Ref<Button> raceButton, closeButton;
    Ref<ScrollView> carScrollRect;
    Ref<CollectionBookScreenHeader> fullCollection;
    std::vector<Ref<CollectionBookScreenHeader>> headers;  // those of weekend events come before the last
    AssetRef<Template> eventArea, carSection;
    Ref<Button> fullCollectionRewardsButton;        // spare: shows this, until the next press anywhere
    Ref<SceneObject> fullCollectionRewardsDisplay;  // spare
    FIELDS(raceButton, closeButton, carScrollRect, fullCollection, headers, eventArea, carSection,
           fullCollectionRewardsButton, fullCollectionRewardsDisplay)

    /// The car that was chosen last.
    struct SelectedCarData {
        CollectionEntryPoint entryPoint = CollectionEntryPoint::None;
        int levelId = 0;
        FIELDS(entryPoint, levelId)
        SAVED_AS("CollectionBook::CollectionBookScreenController::SelectedCarData")
    };
    static constexpr const char* SelectedCarSaveKey = "CollectionBookSelectedCar";

    void Initialize() override {
        // Comes first, because NextRace reads the car and its lock from the fields that are set
        // here.
        ShowSections();
        // The choice is kept while its car still has a race to win. Otherwise, as after the car's
        // last race, another one is looked for.
        if (!_selectedSection || !NextRace(*_selectedSection)) RestoreOrAutoSelectSection();
        if (_selectedSection) _selectedSection->SetSelected(true);
        raceButton->SetInteractable(_selectedSection);
    }

    /// For developers, by the console or a button of theirs.
    void CompleteSelectedCarOneRace() {
        if (!_selectedSection) return;
        // Goes the same way as a real win, so it is saved and may be reported to analytics.
        if (const RaceRivalData* race = NextRace(*_selectedSection))
            collectionBookFunnel->MarkRaceCompleted(_selectedSection->EntryPoint, _selectedSection->LevelId,
                                                    race->RaceFunnelId);
        Initialize();
    }

private:
    void OnEnabled() override {
        // Drops the choice of the last showing, so that Initialize takes it from the save again.
        _selectedSection = nullptr;
        // The sections are made once and used again at later openings, while the listeners below
        // are attached each time.
        if (_sections.empty()) MakeSections();
        for (const Ref<CollectionBookCarSection>& section : _sections)
            Listen(section->selectButton->onClick, [this, section] { OnCarSectionClicked(*section); });
        Listen(raceButton->onClick, &CollectionBookScreenController::OnRaceButtonClicked);
        Listen(closeButton->onClick, &CollectionBookScreenController::CloseScreen);
        Listen(Hub::CompleteSelectedCarOneRace, &CollectionBookScreenController::CompleteSelectedCarOneRace);
        ScrollToSelectedSection().Forget();
        // Both of these references may be unset, and the rest of the method is only for them.
        if (!fullCollectionRewardsButton || !fullCollectionRewardsDisplay) return;
        fullCollectionRewardsDisplay->SetActive(false);
        Listen(fullCollectionRewardsButton->onClick,
               [this] { UntilPress::Show(*fullCollectionRewardsDisplay, &SceneObject::SetActive); });
    }
    // Otherwise a tween still under way would go on moving the list of a closed screen.
    void OnDisabled() override { _scrollTween.Kill(); }

    // The cars.

    /// The main section is spread over the garages.
    std::vector<int> LevelsOf(const CollectionBookScreenHeader& header) const {
        std::vector<int> levels;
        for (const auto& [level, races] :
             collectionBookFunnel->GetDataForEntryPoint(header.entryPoint).RivalsByLevelId())
            levels.push_back(level);
        if (header.entryPoint != CollectionEntryPoint::MainFunnel) return levels;
        constexpr size_t garageCarCount = 8;
        // The garage is counted from 0 by the distance to Garage1Complete, so a header of the main
        // section must carry the reward area of a garage.
        const auto garage =
            static_cast<size_t>(header.rewardAreaType) - static_cast<size_t>(RewardAreaType::Garage1Complete);
        // Both ends are cut to the number of levels. With 20 cars, garage 2 gets the places 16 to
        // 19, and garage 3 would get an empty list.
        const size_t first = std::min(garage * garageCarCount, levels.size());
        const size_t last = std::min(first + garageCarCount, levels.size());
        return {levels.begin() + static_cast<ptrdiff_t>(first),
                levels.begin() + static_cast<ptrdiff_t>(last)};
    }

    void MakeEventHeaders() {
        // A Ref of its own and not a reference into `headers`, as the inserts below can move the
        // elements.
        const Ref<CollectionBookScreenHeader> last = headers.empty() ? nullptr : headers.back();
        std::vector<const WeekendEvent*> weekends(WeekendEvent::All().begin(), WeekendEvent::All().end());
        // Puts the weekends in the order of their sections, whatever order they are listed in.
        std::ranges::sort(weekends, {}, &WeekendEvent::collectionEntry);
        for (const WeekendEvent* weekend : weekends) {
            SceneObject& area = Copy(eventArea->Root(), &carScrollRect->content->Object());
            area.name = NameOf(weekend->event);
            area.SetSiblingIndex(last->Object().SiblingIndex());
            auto& header = area.Need<CollectionBookScreenHeader>();
            header.entryPoint = weekend->collectionEntry;
            header.rewardAreaType = weekend->collectionReward;
            header.nameText->SetText(weekend->region + " WEEKEND");
            // Each goes just before the last header: A, Z becomes A, 1, Z and then A, 1, 2, Z.
            // LevelsOf reads the entry point of these headers, so it is set before they are used.
            headers.insert(headers.end() - 1, &header);
        }
    }

    void MakeSections() {
        // Must run before the loop, or the weekend headers would get no cars.
        MakeEventHeaders();
        // Only the number of levels matters here. ShowSections later tells each section which car
        // it is.
        for (const Ref<CollectionBookScreenHeader>& header : headers)
            for ([[maybe_unused]] const int level : LevelsOf(*header))
                _sections.emplace_back(Copy(carSection->Root(), &header->cars->Object())
                                           .GetComponentInChildren<CollectionBookCarSection>());
    }

    void ShowSections() {
        int allCompleted = 0, all = 0;
        size_t place = 0;
        for (const Ref<CollectionBookScreenHeader>& header : headers) {
            int areaCompleted = 0, area = 0;
            for (const int level : LevelsOf(*header)) {
                const CollectionEntryPoint entryPoint = header->entryPoint;
                const auto& races =
                    collectionBookFunnel->GetDataForEntryPoint(entryPoint).GetRivalsForLevel(level);
                const auto completed =
                    static_cast<int>(std::ranges::count_if(races, [&](const RaceRivalData& race) {
                        return collectionBookFunnel->IsRaceCompleted(entryPoint, level, race.RaceFunnelId);
                    }));
                const int total = static_cast<int>(races.size());
                // `place` runs on across all headers. If there were now more cars than when the
                // sections were made, at() would throw instead of reading past the end.
                _sections.at(place++)->Initialize(entryPoint, level,
                                                  collectionBookFunnel->IsLevelUnlocked(entryPoint, level),
                                                  IsCurrentCar(entryPoint, level), completed, total);
                areaCompleted += completed;
                area += total;
            }
            header->SetData(areaCompleted, area);
            allCompleted += areaCompleted;
            all += area;
        }
        fullCollection->SetData(allCompleted, all);
        // Sums up the races shown here, so it can be lower than the number of saved wins that
        // MarkRaceCompleted writes to the same parameter.
        colRaceCount->SetValue(allCompleted);
    }

    bool IsCurrentCar(CollectionEntryPoint entryPoint, int level) const {
        if (entryPoint == CollectionEntryPoint::MainFunnel)
            return currentLevel->GetWorld() == GameWorld::MainGarages &&
                   level == currentLevel->GetCurrentLevelID();
        if (entryPoint == CollectionEntryPoint::Dungeon) {
            // Car n has the levels after lastLevels[n - 1] up to lastLevels[n]: dungeon level 20
            // lies in 18 to 33 and belongs to car 2. Beyond 49 no car is the current one.
            constexpr int lastLevels[] = {0, 17, 33, 49};  // of each car
            const int reached = dungeonData->GetCurrentDungeonLevelID();
            return level >= 1 && level < static_cast<int>(std::size(lastLevels)) &&
                   reached > lastLevels[level - 1] && reached <= lastLevels[level];
        }
        const EventTypes event = currentEvent->GetCurrentEventType();
        // Without this test None would equal None when no event is on, and a section without an
        // event could pass for the current one.
        return event != EventTypes::None &&
               event == CollectionBookFunnel::GetEventTypeForEntryPoint(entryPoint) &&
               level == currentLevel->GetReachedMaxEventLevelID();
    }

    // The chosen one.

    /// None when the car is locked, or all its races are won.
    const RaceRivalData* NextRace(const CollectionBookCarSection& car) const {
        // Reads what Initialize of the section was last given, not the funnel's present answer
        // about the lock.
        if (!car.IsUnlocked) return nullptr;
        const auto& races =
            collectionBookFunnel->GetDataForEntryPoint(car.EntryPoint).GetRivalsForLevel(car.LevelId);
        const auto next = std::ranges::find_if(races, [&](const RaceRivalData& race) {
            return !collectionBookFunnel->IsRaceCompleted(car.EntryPoint, car.LevelId, race.RaceFunnelId);
        });
        // Points into the funnel's own races, so it must not be kept beyond another LoadExcel.
        return next == races.end() ? nullptr : &*next;
    }

    void OnCarSectionClicked(CollectionBookCarSection& section) {
        // A press on a car that is locked or finished leaves the present choice as it is.
        if (!NextRace(section)) return;
        // Must come before the new highlight: on a press on the chosen car itself, the other order
        // would leave it without one.
        if (_selectedSection) _selectedSection->SetSelected(false);
        Select(section);
        section.SetSelected(true);
        raceButton->SetInteractable(true);
    }

    void Select(CollectionBookCarSection& section) {
        _selectedSection = &section;
        // Automatic choices are saved too, so the next opening returns to the same car.
        SaveSystem::Save(SelectedCarSaveKey, SelectedCarData{section.EntryPoint, section.LevelId});
    }

    void RestoreOrAutoSelectSection() {
        _selectedSection = nullptr;
        const auto saved = SaveSystem::Load<SelectedCarData>(SelectedCarSaveKey);
        CollectionBookCarSection* first = nullptr;
        // One pass finds both the saved car and, as a fallback, the first with a race left. The
        // saved car counts only if it still has such a race itself.
        for (const Ref<CollectionBookCarSection>& section : _sections) {
            if (!NextRace(*section)) continue;
            if (!first) first = section.Get();
            if (section->EntryPoint == saved.entryPoint && section->LevelId == saved.levelId)
                return Select(*section);
        }
        if (first) Select(*first);
    }

    Task<> ScrollToSelectedSection() {
        // OnEnabled has just cleared the choice when it starts this, so without the wait there
        // would be nothing to scroll to. The screen may also be closed meanwhile, hence the test
        // after it.
        co_await Frames(3);
        if (!_selectedSection || !Object().IsActive()) co_return;
        const auto middle = [](const RectTransform& rect) {
            const auto corners = rect.WorldCorners();
            return (corners[0].y + corners[1].y) / 2;
        };
        const auto height = [](const RectTransform& rect) {
            const auto corners = rect.WorldCorners();
            return corners[1].y - corners[0].y;
        };
        const RectTransform& content = *carScrollRect->content;
        const float window = height(carScrollRect->View()), hidden = height(content) - window;
        // Everything fits into the window. This also keeps the division below from dividing by
        // zero.
        if (hidden <= 0) co_return;
        const float top =
            content.WorldCorners()[1].y - middle(*RectTransform::Of(_selectedSection->Object()));
        // Brings the car to the middle of the window. With a window of 600 and content of 1600,
        // 1000 is hidden; a car 800 below the top gives (800 - 300) / 1000 = 0.5. One 100 below it
        // gives -0.2, which is raised to 0. The scroll position counts from the bottom, so the
        // tween goes to 1 - share, here to the top.
        const float share = std::clamp((top - window / 2) / hidden, 0.0f, 1.0f);
        _scrollTween = Tween::Value(carScrollRect, &ScrollView::NormalisedPosition,
                                    &ScrollView::SetNormalisedPosition, glm::vec2(0, 1 - share), 0.35f)
                           .Ease(Ease::OutCubic);
    }

    void OnRaceButtonClicked() {
        if (!_selectedSection) return;
        // Looked up at the press and not kept from the choice, since the race may have been won in
        // between.
        const RaceRivalData* race = NextRace(*_selectedSection);
        if (!race) return;
        colRacePlace->SetValue(CollectionBookFunnel::GetPlaceName(_selectedSection->EntryPoint));
        rivalRaces->EnterFromBook(_selectedSection->EntryPoint, _selectedSection->LevelId, *race);
    }

    static void CloseScreen() {
        Hub::HidePopupScreen(ScreenType::CollectionBookScreen);
        Hub::UpdateCurrencyDisplays();
    }

    Inject<CollectionBookFunnel> collectionBookFunnel{this};
    Inject<Interfaces::ICurrentLevelProvider> currentLevel{this};
    Inject<Interfaces::IDungeonDataProvider> dungeonData{this};
    Inject<Events::Interface::ICurrentEventProvider> currentEvent{this};
    Inject<Race::Rival::RivalRaces> rivalRaces{this};
    Inject<GenericParameter<int>> colRaceCount{this, "colRaceCount"};
    Inject<GenericParameter<std::string>> colRacePlace{this, "colRacePlace"};
    std::vector<Ref<CollectionBookCarSection>> _sections;  // in the order of the headers
    // One of `_sections`, or null before Initialize has run and when no car has a race left.
    Ref<CollectionBookCarSection> _selectedSection;
    Tween _scrollTween;
};
REGISTER(CollectionBookScreenController)
CALLABLE(CollectionBookScreenController, CompleteSelectedCarOneRace)  // spare

}  // namespace CollectionBook
