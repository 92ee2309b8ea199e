#pragma once
#include "platform/objects/Component.h"
#include "platform/tasks/Task.h"

class BugReportPanel;
class IReview;
class LogStore;
class RemoteValues;

/// Takes the player's bug reports to the maker, and asks players for a rating in the store.
class Support : public Component {
private:
    void OnCreated() override;
    void ShowBugReportPanel();
    void HideBugReportPanel();
    void SendBugReport(const std::string& subject, const std::string& comment);
    Task<> Send(std::string subject, std::string comment);
    void ShowRateUsPopUp() { AskForRating().Forget(); }
    Task<> AskForRating();

    Inject<IReview> review{this};
    Inject<RemoteValues> remoteValues{this};
    Inject<LogStore> log{this};
    Ref<BugReportPanel> panel;  // while it is open
};
