/*
 * Shows the live event in the hub: its popup, the time it has left and the button with its icon.
 * Popup and button ask the settings for the assets of the current event and state, and put them
 * into slots that rebuild only when the template changes. The popup then opens each content part
 * with the event. EventInitialized makes all three refresh, so a new event replaces the old one
 * while they are on screen.
 */
#include "live/EventPopup.h"

#include "core/data/events/WeekendEvent.h"
#include "core/data/looks/UISpriteMappingSO.h"
#include "core/data/rewards/RewardKind.h"
#include "core/hub/events/LiveEvents.h"
#include "core/hub/events/OpenScreens.h"
#include "core/hub/events/Screens.h"
#include "core/interfaces/ICurrencyFlyActionHandler.h"
#include "core/screens/IInitializable.h"
#include "core/time/TimeLeft.h"
#include "core/util/FormatTime.h"
#include "core/vocabulary/Screens.h"
#include "live/EventRecords.h"
#include "platform/data/Registry.h"
#include "platform/objects/World.h"
#include "platform/tasks/Waits.h"
#include "platform/ui/Button.h"
#include "platform/ui/Image.h"
#include "platform/ui/Label.h"

namespace Hub = Managers::EventManager;

namespace Events::UI {

// A chest is given by GivePrize, which needs to know its source, and Show then follows in place of
// Pay. For any other reward Pay does the whole work, and the source plays no part.
void EventContent::Give(ICurrencyFlyActionHandler& fly, RewardType type, double amount, ChestDropType from,
                        int mostIcons) {
    const RewardKind& kind = RewardKind::Of(type);
    if (!kind.IsChest()) {
        fly.Pay(type, amount, mostIcons);
        return;
    }
    kind.GivePrize(amount, from);
    fly.Show(type, amount, mostIcons);
}

/// A place for what the live event shows there in its present state.
class EventSlot final : public Component {
public:
    /// Answers what stands there, or none.
    SceneObject* Fill(const AssetRef<Template>& asset) {
        const Template* wanted = asset.Get();
        // The same template again keeps the copy that stands there, with its state. This also
        // covers an empty slot that is asked for nothing: null equals null, and it answers null.
        if (std::exchange(_asset, wanted) == wanted) return _shown;
        if (_shown) World::Destroy(_shown.Get());
        // Without a template the slot forgets the destroyed copy, so that the next call doesn't
        // answer it.
        _shown = wanted ? &Copy(wanted->Root(), &Object()) : nullptr;
        return _shown;
    }

private:
    Ref<const Template> _asset;
    Ref<SceneObject> _shown;
};
REGISTER(EventSlot)

/// How much time is left of the live event.
class EventTimeIndicator final : public Component {
public:
    Ref<Label> timeIndicatorLabel;
    bool eventEndText = false;           // tells of its end, too
    bool showPlayerElapsedTime = false;  // spare; how long the player has taken part instead
    FIELDS(timeIndicatorLabel, eventEndText, showPlayerElapsedTime)

private:
    void OnEnabled() override {
        Listen(Hub::EventInitialized, &EventTimeIndicator::ShowTime);  // midnight brings another one
        TellTimeLeft(*this, &EventTimeIndicator::ShowTime);
    }
    void ShowTime() {
        const TimeSpan time =
            showPlayerElapsedTime ? current->GetPlayerElapsedTime() : current->GetEventRemainingTime();
        // Only a countdown can end. With eventEndText set, a remaining time of zero or less shows
        // the end text; an elapsed time of zero is still shown as a time.
        const bool isOver = eventEndText && !showPlayerElapsedTime && time <= TimeSpan();
        timeIndicatorLabel->SetText(isOver ? "Event End!" : Utilities::FormatTime(time));
    }
    Inject<CurrentEvent> current{this};
};
REGISTER(EventTimeIndicator)

/// The live event that runs, with what there is to do.
class EventPopup final : public Component, public Interfaces::IInitializable {
public:
    Ref<Label> headerText;
    Ref<Image> eventUIBackgroundImage;
    Ref<EventSlot> headerPanel, contentPanel, footerPanel;
    Ref<Button> closeButton;
    FIELDS(headerText, eventUIBackgroundImage, headerPanel, contentPanel, footerPanel, closeButton)

    void Initialize() override {
        const ActiveEventInstance* event = current->event;
        headerText->SetText(event ? TitleOf(event->EventType) : "");
        if (event)
            eventUIBackgroundImage->SetSprite(
                Scriptables::UISpriteMappingSO::Instance().GetEventBgSprite(event->EventType));
        const Model::EventTypeAssetMap& assets = settings->GetAssets(*current);
        // The slots are filled in the order header, content, footer, and the contents of one are
        // opened before those of the next.
        for (SceneObject* part :
             {headerPanel->Fill(assets.headerUIAssetKey), contentPanel->Fill(assets.contentUIAssetKey),
              footerPanel->Fill(assets.footerUIAssetKey)}) {
            // A slot without an asset answers null. When no event runs this has to be so for all
            // three, because the next line dereferences the event.
            if (!part) continue;
            // Parts that the slot has kept are opened again too. That is how they get the new
            // event when two events share a template, as the weekends do.
            for (EventContent* content : part->GetComponentsInChildren<EventContent>()) content->Open(*event);
        }
        // Comes last, so that listeners find the parts filled and opened.
        Hub::EventPopupInitialized();
    }

private:
    void OnEnabled() override {
        Listen(closeButton->onClick, [] {
            // The closing is announced before the screen changes, so its listeners run while the
            // popup's screen is still the current one.
            Hub::OnEventPopupClosed();
            Hub::ChangeScreen(Hub::RecentMainScreen);
        });
        Listen(Hub::EventInitialized, &EventPopup::Initialize);
    }

    static std::string TitleOf(EventTypes type) {
        // Weekends are looked up first, since their titles are built from the region and the
        // switch has no case for them. A type known to neither gets an empty title.
        if (const WeekendEvent* weekend = WeekendEvent::Find(type)) return weekend->region + " WEEKEND";
        switch (type) {
            case EventTypes::Challenge:
                return "CHALLENGES";
            case EventTypes::Milestone:
                return "LONG RACE";
            case EventTypes::BlackMarket:
                return "NIGHT MARKET";
            default:
                return "";
        }
    }
    Inject<CurrentEvent> current{this};
    Inject<Model::EventConfigurationSettings> settings{this};
};
REGISTER(EventPopup)

/// The button of the live event looks as the event does now. Until a slow time service has told which day it
/// is, there is none.
class IdleEventIconLoader final : public Component {
public:
    Ref<EventSlot> iconSlot;
    FIELDS(iconSlot)

private:
    void OnEnabled() override {
        Listen(Hub::EventInitialized, &IdleEventIconLoader::LoadIdleIcon);
        Listen(Hub::UtcMidnightReached, [this] { ComeWithEvent().Forget(); });  // the new day may have none
        LoadIdleIcon();
        // Without an event at the start the button takes the same way as at midnight: it hides and
        // waits.
        if (!current->event) ComeWithEvent().Forget();
    }
    // Hides the button until there is an event. The task has to go on while the object is
    // inactive, since it is what activates it again.
    Task<> ComeWithEvent() {
        co_await NextFrame();  // its tutorial begins first: level rewards ask for that
        // Looked at after the wait, so an event that began within that frame leaves the button
        // visible all along.
        if (current->event) co_return;
        Object().SetActive(false);
        co_await Until([this] { return current->event != nullptr; });
        Object().SetActive(true);
    }
    void LoadIdleIcon() {
        const auto& icon = settings->GetAssets(*current).idleIconUIAssetKey;
        // A state without an icon leaves the last one standing; filling the slot with nothing
        // would clear it.
        if (icon) iconSlot->Fill(icon);
    }
    Inject<CurrentEvent> current{this};
    Inject<Model::EventConfigurationSettings> settings{this};
};
REGISTER(IdleEventIconLoader)

}  // namespace Events::UI
