/*
 * Records what analytics are told and lists it in a window for developers. Events and measurement
 * tokens are collected from the start, even while the window is hidden; DrawList catches up in
 * each frame in which it is open. It looks only at what came since the last time, and a changed
 * search or toggle sets isListOld, which makes it start over. Each entry becomes a copy of the
 * template row, which then searches its own parameters by itself.
 */
#include "publishing/debug/PipwhistleEventDebugger.h"

#include <algorithm>
#include <utility>

#include "platform/data/Registry.h"
#include "platform/device/Host.h"
#include "platform/objects/Copy.h"
#include "platform/objects/World.h"
#include "platform/text/Letters.h"
#include "platform/time/Clock.h"

namespace {

/// What the kit tracks without the game's asking.
constexpr std::string_view embeddedEventNames[] = {"abgroup",
                                                   "ad_impression",
                                                   "attribution",
                                                   "revenue_iap_sub",
                                                   "revenue_iap_consumable",
                                                   "revenue_iap_nonconsumable",
                                                   "deviceperformance",
                                                   "ombraopen"};

constexpr size_t mostRows = 100;  // the latest; more take long to lay out, and nobody reads them

// Large and small letters count the same, and an empty search fits everything.
bool Contains(const std::string& text, const std::string& wanted) {
    return Text::ToLower(text).find(Text::ToLower(wanted)) != text.npos;
}

}  // namespace

REGISTER(TrackedEventRow)
REGISTER(PipwhistleEventDebugger)

void TrackedEventRow::OnCreated() {
    Listen(foldout->onClick, &TrackedEventRow::Unfold);
    Listen(copyButton->onClick, &TrackedEventRow::CopyToClipboard);
    Listen(search->onValueChanged, &TrackedEventRow::ShowParameters);
}

void TrackedEventRow::Show(const std::string& event, DateTime time, const PipwhistleAPI::Parameters& told) {
    eventName->SetText(event);
    date->SetText(time.Format("HH:mm:ss"));
    // Kept so that the row's own search can pick from all of them again each time its text
    // changes.
    values = told;
    ShowParameters("");
}

void TrackedEventRow::Unfold() {
    // The parameters' state decides for both, so the search field always follows them.
    const bool unfolded = !parameters->Object().IsActive();
    parameters->Object().SetActive(unfolded);
    search->Object().SetActive(unfolded);
}

void TrackedEventRow::CopyToClipboard() { Host::SetClipboard(eventName->Text()); }

void TrackedEventRow::ShowParameters(const std::string& wanted) {
    std::string lines;
    for (const auto& [key, value] : values) {
        // With no search, every parameter is listed. With one, those without a value are left out,
        // and the rest fit by key or value: "12" finds "level: 12" as well as "slot12: gold".
        const bool fits =
            wanted.empty() || (!value.empty() && (Contains(key, wanted) || Contains(value, wanted)));
        if (fits) lines += (lines.empty() ? "" : "\n") + key + ": " + value;
    }
    parameters->SetText(lines);
}

void PipwhistleEventDebugger::OnCreated() {
    if (!PipwhistleAPI::IsDevModeEnabled()) {
        // Leaves before anything is registered, so outside developer mode there is neither an
        // entry in the debug console nor any recording.
        World::Destroy(&Object());
        return;
    }
    PipwhistleAPI::AddDebugMethod(
        "Show PW Event Tracker", [this] { ShowWindow(); }, "Pipwhistle");
    Listen(PipwhistleAPI::OnEventTrack, &PipwhistleEventDebugger::HandleEventTrack);
    Listen(PipwhistleAPI::OnMeasurementEventTrack, &PipwhistleEventDebugger::HandleMeasurementEventTrack);
    Listen(closeButton->onClick, &PipwhistleEventDebugger::HideWindow);
    Listen(searchField->onValueChanged, &PipwhistleEventDebugger::SearchChanged);
    Listen(embedEventsToggle->onValueChanged, &PipwhistleEventDebugger::FilterChanged);
    Listen(measurementEventsToggle->onValueChanged, &PipwhistleEventDebugger::FilterChanged);
    HideWindow();
}

void PipwhistleEventDebugger::ShowWindow() { root->SetActive(true); }
void PipwhistleEventDebugger::HideWindow() { root->SetActive(false); }

void PipwhistleEventDebugger::HandleEventTrack(std::string_view name,
                                               const PipwhistleAPI::Parameters& parameters) {
    events.push_back({std::string(name), parameters, Clock::UtcNow().ToLocal()});
}

void PipwhistleEventDebugger::HandleMeasurementEventTrack(std::string_view token) {
    // A token comes without parameters, so its row has nothing to unfold but empty text.
    measurementEvents.push_back({std::string(token), {}, Clock::UtcNow().ToLocal()});
}

void PipwhistleEventDebugger::OnFrame() {
    if (root->IsActive()) DrawList();
}

bool PipwhistleEventDebugger::IsWanted(const Event& event) const {
    const std::string name = Text::ToLower(event.name);
    // The names in the table are in small letters, so the event's name has to be made small before
    // the comparison.
    const bool isEmbedded = std::ranges::find(embeddedEventNames, name) != std::end(embeddedEventNames);
    // With the toggle on, "Ad_Impression" passes and "level_start" doesn't; with it off, only the
    // search decides.
    return (isEmbedded || !embedEventsToggle->IsOn()) && Contains(name, searchField->Text());
}

void PipwhistleEventDebugger::DrawList() {
    // Resetting the flag and the count together makes the loop below go through the whole record
    // again with the new filter.
    if (std::exchange(isListOld, false)) {
        for (SceneObject* old : list->Children()) World::Destroy(old);
        listed = 0;
    }
    const bool showsTokens = measurementEventsToggle->IsOn();
    // One count serves both records, so switching between them has to mark the list as old, which
    // FilterChanged does. Neither the search nor the other toggle applies to tokens.
    const std::vector<Event>& all = showsTokens ? measurementEvents : events;
    // These point into the record, so nothing may be added to it until the rows are made.
    std::vector<const Event*> wanted;
    // Counts the refused ones, too, so that each is looked at once and not again in every frame.
    for (; listed < all.size(); listed++) {
        if (showsTokens || IsWanted(all[listed])) wanted.push_back(&all[listed]);
    }
    // Spares making rows that would go at once: of 250 that fit, the first 150 are dropped.
    if (wanted.size() > mostRows) wanted.erase(wanted.begin(), wanted.end() - mostRows);

    for (const Event* event : wanted) {
        SceneObject& next = Copy(row->Object(), list);
        // Filled before it is made active, so it never appears with the template's texts.
        next.Need<TrackedEventRow>().Show(event->name, event->time, event->parameters);
        next.SetActive(true);
    }
    const std::vector<SceneObject*>& rows = list->Children();
    // New rows may take the list past mostRows, so it is trimmed from the front, where the oldest
    // stand. Adding on the left avoids a subtraction that would wrap around when there are fewer
    // rows than that.
    for (size_t i = 0; i + mostRows < rows.size(); i++) World::Destroy(rows[i]);
}
