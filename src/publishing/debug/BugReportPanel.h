/*
 * Collects a subject and a comment and reports the outcome through two events; sending the report
 * and closing the panel are left to whoever listens.
 */
#pragma once
#include "platform/objects/Component.h"
#include "platform/ui/Button.h"
#include "platform/ui/InputField.h"
#include "platform/ui/Label.h"

/// Where a player tells what went wrong.
class BugReportPanel : public Component {
public:
    Ref<InputField> subject;
    Ref<Label> subjectError;
    Ref<InputField> comment;
    Ref<Label> commentError;
    Ref<Button> submit;
    Ref<Button> cancel;
    // May be unset: OnEnabled checks this one before it listens.
    Ref<Button> background;  // cancels too
    FIELDS(subject, subjectError, comment, commentError, submit, cancel, background)

    Event<const std::string&, const std::string&> OnBugReportSubmitted;  // subject, comment
    Event<> OnBugReportCancelled;

private:
    void OnEnabled() override;
    void Submit();
    void Cancel() { OnBugReportCancelled(); }
};
