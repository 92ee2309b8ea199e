/*
 * Lets the player choose the difficulty of a weekend event and then starts it. Initialize shows
 * the buttons up to the next uncompleted difficulty and flags that one. A click leads to Choose,
 * which saves the choice and registers it for the country, so that WeekendFooter::Enter doesn't
 * ask again, and builds the event. The place of a button in its list decides its difficulty, so
 * both lists have to follow the order of the enum.
 */
#include "core/data/events/CurrentEvent.h"
#include "core/hub/events/LiveEvents.h"
#include "core/hub/events/Screens.h"
#include "core/save/SaveSystem.h"
#include "core/screens/IInitializable.h"
#include "core/vocabulary/Screens.h"
#include "live/EventRecords.h"
#include "platform/data/Registry.h"
#include "platform/ui/Button.h"

namespace Hub = Managers::EventManager;
using Managers::SaveSystem;

namespace Events::UI {

/// Who has completed a country may choose a later round for the weekend there, which gives more.
class WeekendDifficultyPopup final : public Component, public Interfaces::IInitializable {
public:
    std::vector<Ref<Button>> difficultyButtons;      // from Normal on
    std::vector<Ref<SceneObject>> uncompletedFlags;  // of each, for the one that he completes next
    FIELDS(difficultyButtons, uncompletedFlags)

    void Initialize() override {
        if (!current->event) return;
        const auto next =
            Model::EventDifficultiesData::Load().GetNextUncompletedDifficulty(current->event->EventType);
        // If the next one is Normal + 1, the buttons at places 0 and 1 show and later ones are
        // hidden. With nothing left to complete, next is empty and every button shows.
        for (size_t i = 0; i < difficultyButtons.size(); i++)
            difficultyButtons[i]->Object().SetActive(!next || DifficultyAt(i) <= *next);
        // An empty next equals no difficulty, so no flag shows when everything is completed.
        for (size_t i = 0; i < uncompletedFlags.size(); i++)
            uncompletedFlags[i]->SetActive(DifficultyAt(i) == next);
    }

private:
    static EventDifficulty DifficultyAt(size_t place) {
        // Counts on from Normal, so place 2 is Normal + 2. The values of the enum have to be
        // consecutive from there on.
        return static_cast<EventDifficulty>(static_cast<int>(EventDifficulty::Normal) +
                                            static_cast<int>(place));
    }
    void OnEnabled() override {
        // The place is captured by value, as the loop variable is gone when the click comes.
        for (size_t i = 0; i < difficultyButtons.size(); i++)
            Listen(difficultyButtons[i]->onClick, [this, i] { Choose(DifficultyAt(i)); });
    }
    void Choose(EventDifficulty difficulty) {
        const ActiveEventInstance* event = current->event;
        // The current event may have changed since the popup was opened.
        if (!event || event->Category != EventCategory::Weekend) return Hub::ChangeScreen(ScreenType::Idle);
        auto difficulties = Model::EventDifficultiesData::Load();
        difficulties.selectedEventDifficulty = difficulty;
        difficulties.dictionary[event->EventType].register_ = true;
        // Saved before the event is built, so that a load during building gives the new choice.
        SaveSystem::Save(Model::EventDifficultiesData::key, difficulties);
        Hub::WeekendEventLoaded = true;
        Hub::BuildWeekendEvent();
    }
    Inject<CurrentEvent> current{this};
};
REGISTER(WeekendDifficultyPopup)

}  // namespace Events::UI
