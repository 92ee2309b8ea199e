/*
 * Puts a test card on the screen and answers with the index of the button that was pressed.
 * TestCardScreen makes a copy of the card's template, lets the TestCardView in it ask, and
 * destroys the copy once the answer is there.
 */
#include "program/TestCardView.h"

#include <deque>

#include "platform/assets/Assets.h"
#include "platform/assets/Template.h"
#include "platform/data/Registry.h"
#include "platform/objects/Copy.h"
#include "platform/objects/World.h"
#include "platform/tasks/Waits.h"

REGISTER(TestCardView)

Task<int> TestCardView::Ask(TestCard card) {
    struct Choice {
        int index;
        int& answer;
        void Take() { answer = index; }
    };
    // Below zero means not answered yet, since the first button answers 0.
    int answer = -1;
    // The buttons keep pointers to these choices. A deque leaves its elements in place as it
    // grows, where a vector would move them. They live in the coroutine until it has its answer.
    std::deque<Choice> choices;
    text->SetText(card.text);
    for (size_t i = 0; i < card.buttons.size(); i++) {
        Button& next = i == 0 ? *button : *Copy(button->Object(), buttons).GetComponent<Button>();
        Ref(next.Object().GetComponentInChildren<Label>())->SetText(card.buttons[i]);
        next.onClick.Add(&choices.emplace_back(static_cast<int>(i), answer), &Choice::Take);
    }
    co_await Until([&answer] { return answer >= 0; });
    co_return answer;
}

Task<int> TestCardScreen::Ask(TestCard card) {
    SceneObject& screen = Copy(Assets::Load<Template>("partners/TestCard")->Root());
    // A scene that loads meanwhile must not take the card away, because the caller still waits for
    // it.
    World::KeepForever(screen);
    const int answer = co_await screen.Need<TestCardView>().Ask(std::move(card));
    World::Destroy(&screen);
    co_return answer;
}
