#pragma once
#include <string>
#include <vector>

#include "core/vocabulary/Tutorials.h"
#include "platform/assets/Asset.h"

namespace Tutorial::Scriptables {

/// What a step of a chat does.
ENUM(TutorialActionType,
     None,                   // says something, until the player goes on
     HighlightWithGuide,     // says something, then lifts a button and waits until it is tapped
     AutoProceed,            // says something for a while
     Highlight,              // lifts a button without a word
     HighlightWithoutForce)  // shows a button, and ends the chat

/// One tutorial: a chat, or, without messages, only the mark that its button has opened.
class TutorialDataSO : public Asset {
public:
    ::TutorialType TutorialType{};
    std::string SaveKey;  // its id in the saved progress; unless content says so, the tutorial's name
    std::vector<std::string> TutorialMessages;
    /// One for each message. The button of a step is the `BaseTutorial` whose `ButtonID` is the step.
    std::vector<TutorialActionType> MessageActions;
    float AnaYPos = 0;  // of the message box, from the middle of the screen
    FIELDS(TutorialType, SaveKey, TutorialMessages, MessageActions, AnaYPos)

    bool IsCompleted = false;

    /// A step that content forgot only says its message.
    TutorialActionType ActionOf(size_t step) const {
        return step < MessageActions.size() ? MessageActions[step] : TutorialActionType::None;
    }

private:
    void Read(const Json& content, DataReader& reader) override;
};

}  // namespace Tutorial::Scriptables
