/*
 * Answers four hub events: two switch the log store on and off, one opens the bug report panel,
 * one starts a request for a store rating. A submitted report passes through SendBugReport, which
 * starts the upload in the background and closes the panel without waiting for it, so its outcome
 * shows only as a line written through PipwhistleAPI. The rating request runs in the background
 * too and ends in such a line, whether it fails or completes.
 */
#include "publishing/debug/Support.h"

#include "core/hub/PipwhistleAPI.h"
#include "platform/assets/Assets.h"
#include "platform/assets/Template.h"
#include "platform/data/JsonWriter.h"
#include "platform/device/Device.h"
#include "platform/net/Http.h"
#include "platform/net/Url.h"
#include "platform/objects/World.h"
#include "platform/partners/IReview.h"
#include "platform/text/Culture.h"
#include "platform/text/Format.h"
#include "publishing/RemoteValues.h"
#include "publishing/ServiceSettings.h"
#include "publishing/debug/BugReportPanel.h"
#include "publishing/debug/LogStore.h"

void Support::OnCreated() {
    Listen(PipwhistleAPI::StartLogStoring, [this] { log->isStoring = true; });
    Listen(PipwhistleAPI::StopLogStoring, [this] { log->isStoring = false; });
    Listen(PipwhistleAPI::ShowBugReportPanel, &Support::ShowBugReportPanel);
    Listen(PipwhistleAPI::ShowRateUsPopUp, &Support::ShowRateUsPopUp);
}

void Support::ShowBugReportPanel() {
    // One panel and one pair of listeners at a time: a request while it is open does nothing, and
    // HideBugReportPanel clears the reference so that the next one gets through.
    if (panel) return;
    const auto look = Assets::Load<Template>("publishing/BugReportPanel");
    panel = Copy(look->Root()).GetComponent<BugReportPanel>();
    Listen(panel->OnBugReportSubmitted, &Support::SendBugReport);
    Listen(panel->OnBugReportCancelled, &Support::HideBugReportPanel);
}

void Support::HideBugReportPanel() {
    panel->Object().SetActive(false);  // it goes with this frame, in which another finger may press it
    World::Destroy(&panel->Object());
    panel = nullptr;
}

void Support::SendBugReport(const std::string& subject, const std::string& comment) {
    // Send takes both texts by value, since its coroutine may still wait for the reply when the
    // panel, and what these references point into, is gone.
    Send(subject, comment).Forget();
    HideBugReportPanel();
}

Task<> Support::Send(std::string subject, std::string comment) {
    const Device& device = Device::This();
    JsonWriter json;
    json.BeginObject()
        .Member("appId", device.application.identifier)
        .Member("deviceInfo", device.model)
        .Member("errorMessage", comment)
        .Member("stackTrace", log->Lines())
        .Member("subject", subject)
        .Member("deviceId", device.uniqueId)
        .Member("appVersion", device.application.version)
        .Member("platform", device.platform)
        .Member("abGroup", remoteValues->GetExperimentStatus())
        .Member("osVersion", device.system)
        .Member("country", Culture::Current().name)
        .Member("engineVersion", device.application.version)
        .EndObject();
    const std::string url = ServiceSettings::Get().address + "/general/error-log";
    // The body holds the device's id and the stored log lines, so an address that IsPrivate turns
    // down ends the task before any request is made.
    if (!IsPrivate(url)) {
        PipwhistleAPI::WriteLine("Bug report sending failed. Error: others could read it on its way");
        co_return;
    }
    // The request is bound to the lifetime of this component, not to that of the panel, which
    // closes meanwhile.
    const HttpReply reply = co_await Http::Send(
        {.method = "POST", .url = url, .headers = {{"Content-Type", "application/json"}}, .body = json.text},
        Lifetime());
    PipwhistleAPI::WriteLine(reply.IsSuccess() ? "Bug report sent successfully. Response: " + reply.body
                                               : "Bug report sending failed. Error: " + reply.Problem());
}

Task<> Support::AskForRating() {
    // Two steps, each with its own error: Launch runs only after Request gave no error and said
    // that a review is possible.
    const IReview::Answer answer = co_await review->Request();
    if (answer.error != ReviewError::NoError) {
        PipwhistleAPI::WriteLine(Text::Format("Google Play Review Request Failed: {0}", answer.error));
    } else if (!answer.isPossible) {
        PipwhistleAPI::WriteLine("Google Play Review Info is null");
    } else if (const ReviewError error = co_await review->Launch(); error != ReviewError::NoError) {
        PipwhistleAPI::WriteLine(Text::Format("Google Play Review Launch Failed: {0}", error));
    } else {
        PipwhistleAPI::WriteLine("Google Play Review Flow Complete");
    }
}
