/*
 * Runs motions and method calls that are described in JSON and checks the state between frames.
 * Make writes a panel to a file, loads it as a template and returns a copy, on which PrizePanel
 * records the calls it gets as text. A test then moves time on with Frame::Run and compares scale,
 * alpha or that text with what the steps should have reached.
 */
#include "platform/motion/Animator.h"

#include "ContentTest.h"
#include "platform/app/Frame.h"
#include "platform/assets/Template.h"
#include "platform/data/Registry.h"
#include "platform/log/Log.h"
#include "platform/ui/Image.h"

ENUM(Prize, Money, Chest)

namespace {

class PrizePanel : public Component {
public:
    std::vector<MethodCall> onClaimed;
    FIELDS(onClaimed)

    void Show(Prize prize) { trace += NameOf(prize); }
    // The leading space keeps the calls apart: Show with Money and then Close leave "Money
    // closed".
    void Close() { trace += " closed"; }
    std::string trace;
};
REGISTER(PrizePanel)
CALLABLE(PrizePanel, Show)
CALLABLE(PrizePanel, Close)

struct AnimatorTest : ContentTest {
    SceneObject& Make(std::string_view panel) {
        Write("Panel.json", panel);
        return Copy(Assets::Load<Template>("Panel")->Root());
    }
};

TEST_F(AnimatorTest, ContentCallsMethodsNowAndLater) {
    const SceneObject& panel = Make(R"({ "type": "Template",
        "components": [{ "type": "PrizePanel", "onClaimed": [
            { "call": "Close", "after": 0.5 },
            { "on": "Inner", "call": "Show", "with": "Chest" },
            { "call": "Show", "with": "Boat" },
            { "call": "Clse" } ] }],
        "children": [{ "name": "Inner", "components": [{ "type": "PrizePanel" }] }] })");
    auto* outer = panel.GetComponent<PrizePanel>();
    auto* inner = panel.Find("Inner")->GetComponent<PrizePanel>();
    LogCapture log;
    // One call is late, one goes to a child, one names an unknown prize and one a misspelt method.
    // The last two must be logged without keeping the others from working.
    MethodCall::All(outer->onClaimed, *outer);
    EXPECT_EQ(inner->trace, "Chest");
    EXPECT_EQ(log.Count("failed to call Show of Panel(Clone): it takes a name of the enumeration"), 1);
    EXPECT_EQ(log.Count("did you mean Close"), 1);
    EXPECT_EQ(outer->trace, "");
    // 0.3 s is short of the delay of 0.5 s, and the second run ends past it at 0.6 s.
    Frame::Run(0.3);
    EXPECT_EQ(outer->trace, "");
    Frame::Run(0.3);
    EXPECT_EQ(outer->trace, " closed");
}

TEST_F(AnimatorTest, ALightFadesFromWhereItIs) {
    SceneObject& light = Make(R"({ "type": "Template", "components": [
        { "type": "Image", "colour": "#FFFFFF00" }, { "type": "Animator", "motions": [{ "when": "Shine",
            "steps": [{ "alpha": 1, "seconds": 0.25 },
                      { "alpha": 0, "at": 0.25, "seconds": 0.5, "ease": "Linear" }] }] }] })");
    light.GetComponent<Animator>()->SetTrigger("Shine");
    Frame::Run(0.25);
    // The second step starts at 0.25 s from the alpha reached by then, 1, and after half its time
    // shows 0.5. Had it started from the 0 at the beginning of the motion, the light would stay
    // dark.
    Frame::Run(0.25);
    EXPECT_FLOAT_EQ(light.GetComponent<Image>()->Alpha(), 0.5f);
}

TEST_F(AnimatorTest, PlaysTheMotionOfAValueAndItsCalls) {
    SceneObject& panel = Make(R"({ "type": "Template",
        "components": [{ "type": "PrizePanel" }, { "type": "Animator", "motions": [
            { "when": "Open", "steps": [{ "scale": 3, "seconds": 1, "ease": "Linear" },
                                        { "part": "Lid", "position": [0, 4, 0], "at": 1, "seconds": 1 }],
              "calls": [{ "call": "Show", "with": "Money", "after": 1 }, { "call": "Close", "after": 2 }] },
            { "when": "Status", "is": 2, "steps": [{ "scale": 1 }] }] }],
        "children": [{ "name": "Lid" }] })");
    auto* animator = panel.GetComponent<Animator>();
    const auto* shown = panel.GetComponent<PrizePanel>();
    animator->SetTrigger("Open");
    Frame::Run(0.25);
    Frame::Run(0.25);
    // Linear from 1 to 3, so half of the second gives 1 + 2 * 0.5 = 2.
    EXPECT_FLOAT_EQ(panel.transform.LocalScale().x, 2);
    EXPECT_EQ(shown->trace, "");
    Frame::Run(0.3);
    Frame::Run(0.3);
    // At 1.1 s the call due after 1 s has come, and the one due after 2 s has not.
    EXPECT_EQ(shown->trace, "Money");
    // Complete jumps to the end: the outstanding call is made and the lid stands at its final
    // height.
    animator->Complete();
    EXPECT_EQ(shown->trace, "Money closed");
    EXPECT_FLOAT_EQ(panel.Find("Lid")->transform.LocalPosition().y, 4);

    animator->Set("Status", 2);
    EXPECT_FLOAT_EQ(panel.transform.LocalScale().x, 1);  // before anybody sees it as it was
    Frame::Run(0.1);
    // Neither motion leads to 5, so it shows whether the step plays again, which would bring the
    // scale back to 1.
    panel.transform.SetLocalScale(5);
    animator->Set("Status", 2);  // as it was: nothing plays
    Frame::Run(0.1);
    EXPECT_FLOAT_EQ(panel.transform.LocalScale().x, 5);

    // Nothing stays halfway when the screen closes.
    animator->SetTrigger("Open");
    Frame::Run(0.5);
    panel.SetActive(false);
    // Hiding the panel takes the scale straight to its end at 3. Unlike Complete it makes no
    // outstanding calls, so the trace stays as it was.
    EXPECT_FLOAT_EQ(panel.transform.LocalScale().x, 3);
    EXPECT_EQ(shown->trace, "Money closed");
}

}  // namespace
