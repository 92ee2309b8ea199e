/*
 * Checks the form each time it is submitted and passes it on only when both texts are filled;
 * cancelling skips the check.
 */
#include "publishing/debug/BugReportPanel.h"
#include "platform/data/Registry.h"

REGISTER(BugReportPanel)

void BugReportPanel::OnEnabled() {
    Listen(submit->onClick, &BugReportPanel::Submit);
    Listen(cancel->onClick, &BugReportPanel::Cancel);
    if (background) Listen(background->onClick, &BugReportPanel::Cancel);
    subjectError->Object().SetActive(false);
    commentError->Object().SetActive(false);
    comment->label->wrap = true;  // a story takes several lines
}

void BugReportPanel::Submit() {
    // Both marks are set anew on each try, so the one for a field filled since then goes away.
    subjectError->Object().SetActive(subject->Text().empty());
    commentError->Object().SetActive(comment->Text().empty());
    if (!subject->Text().empty() && !comment->Text().empty())
        OnBugReportSubmitted(subject->Text(), comment->Text());
}
