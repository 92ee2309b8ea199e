#pragma once
#include "core/hub/PipwhistleAPI.h"
#include "platform/objects/Component.h"
#include "platform/time/DateTime.h"
#include "platform/ui/Button.h"
#include "platform/ui/InputField.h"
#include "platform/ui/Label.h"
#include "platform/ui/Toggle.h"

/// An entry in the list of what was tracked. A tap unfolds what the event tells.
class TrackedEventRow : public Component {
public:
    Ref<Button> foldout;
    Ref<Label> eventName;
    Ref<Label> date;
    Ref<Button> copyButton;
    Ref<InputField> search;  // among the parameters
    Ref<Label> parameters;
    FIELDS(foldout, eventName, date, copyButton, search, parameters)

    void Show(const std::string& event, DateTime time, const PipwhistleAPI::Parameters& told);

private:
    void OnCreated() override;
    void Unfold();
    void CopyToClipboard();
    void ShowParameters(const std::string& wanted);
    PipwhistleAPI::Parameters values;
};

/// Shows developers all that analytics are told, in developer mode only. The debug console opens it.
class PipwhistleEventDebugger : public Component {
public:
    Ref<SceneObject> root;
    Ref<Button> closeButton;
    Ref<InputField> searchField;
    Ref<Toggle> embedEventsToggle;        // only what the kit tracks by itself
    Ref<Toggle> measurementEventsToggle;  // the tokens instead
    Ref<SceneObject> list;
    Ref<TrackedEventRow> row;  // of which all are copies
    FIELDS(root, closeButton, searchField, embedEventsToggle, measurementEventsToggle, list, row)

private:
    struct Event {
        std::string name;
        PipwhistleAPI::Parameters parameters;
        DateTime time;  // local
    };

    void OnCreated() override;
    void OnFrame() override;
    void ShowWindow();
    void HideWindow();
    void HandleEventTrack(std::string_view name, const PipwhistleAPI::Parameters& parameters);
    void HandleMeasurementEventTrack(std::string_view token);
    void SearchChanged(const std::string&) { isListOld = true; }
    void FilterChanged(bool) { isListOld = true; }
    bool IsWanted(const Event& event) const;
    /// New events come below those that are there, which somebody may be reading.
    void DrawList();

    std::vector<Event> events;
    std::vector<Event> measurementEvents;
    size_t listed = 0;       // so many have been looked at
    bool isListOld = false;  // it shows what another search found
};
