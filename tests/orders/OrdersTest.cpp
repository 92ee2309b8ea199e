#include "GameTest.h"
#include "core/hub/events/Garages.h"
#include "core/hub/events/Pause.h"
#include "core/hub/events/Worlds.h"
#include "core/screens/UIScreen.h"
#include "platform/assets/Template.h"
#include "platform/objects/Copy.h"

namespace Hub = Managers::EventManager;

namespace {

struct OrdersTest : GameTest {
    OrdersTest() {
        PlayToTheRoad();
        Play(1);
        Hub::FetchAndBuild.Add(this, &OrdersTest::OnDone);
    }
    ~OrdersTest() override { Hub::FetchAndBuild.Remove(this, &OrdersTest::OnDone); }
    void OnDone() { done++; }

    static UI::Screens::UIScreen& Open(const char* name) {
        SceneObject& object = Copy(Assets::Load<Template>(name)->Root());
        object.name = "Talk";
        auto& screen = *object.GetComponent<UI::Screens::UIScreen>();
        screen.Show();
        return screen;
    }
    /// What the customer says after a tap, "" for none.
    std::string After(const char* button) {
        EXPECT_TRUE(Taps::Press(std::string("Talk/Panel/") + button)) << button;
        Play(2);
        return Line();
    }
    static std::string Line() { return TextOf("Talk/Panel/Message/Text"); }

    int done = 0;
};

TEST_F(OrdersTest, TheGuideSpeaksOnceThenTheCustomerOrders) {
    Open("orders/Order");
    Play(2);
    EXPECT_EQ(Line().substr(0, 7), "Welcome");
    After("Skip");
    EXPECT_EQ(After("Skip"), "And there comes our first customer.");
    EXPECT_FALSE(World::FindObject("Talk/Panel/Skip"));
    After("Start");
    Play(3);  // the truck comes
    EXPECT_EQ(Line(), "Hey! I found eight old cars in my uncle's barn.");
    EXPECT_EQ(TextOf("Talk/Panel/Customer/Title"), "\"Street Racer\"");
    After("Skip");
    After("Play");
    EXPECT_EQ(done, 1);

    World::DestroyNow(World::FindObject("Talk"));
    Play(3);
    Open("orders/Order");
    Play(5);
    EXPECT_EQ(Line(), "Hey! I found eight old cars in my uncle's barn.");
}

TEST_F(OrdersTest, ADialogueThatShowsAgainBeginsAgainAndEndsOnce) {
    UI::Screens::UIScreen& talk = Open("orders/Delivery");
    Play(2);
    After("Skip");
    talk.ReinitializeControllers();
    EXPECT_FALSE(World::FindObject("Talk/Panel/Deliver"));
    Play(2);
    EXPECT_EQ(Line(), "Listen to that engine! It never sounded like this.");
    After("Skip");
    Hub::DeliverCarsOpened = true;
    After("Deliver");
    EXPECT_FALSE(Hub::DeliverCarsOpened);
    EXPECT_EQ(done, 1);
}

TEST_F(OrdersTest, TheMapPausesTheGameOnlyWhileItIsOpen) {
    static int pauses;
    pauses = 0;
    struct Counter {
        void Pause() { pauses++; }
        void Resume() { pauses--; }
    } counter;
    Hub::PauseGame.Add(&counter, &Counter::Pause);
    Hub::ResumeGame.Add(&counter, &Counter::Resume);
    Open("orders/Projects");
    EXPECT_EQ(Find("Talk/Panel/Content").Children().size(), 8u);
    Taps::Press("Talk/Panel/Map");
    Play(0.5);
    EXPECT_EQ(pauses, 1);
    EXPECT_FALSE(World::FindObject("Talk/Map/Panel/Found"));
    EXPECT_TRUE(World::FindObject("Talk/Map/Panel/Garage1/Current"));
    EXPECT_TRUE(World::FindObject("Talk/Map/Panel/Garage2/Locked"));
    EXPECT_EQ(Find("Talk/Map/Panel/Plane").transform.Scale().x, 0);  // it flies with a new order only
    Taps::Press("Talk/Map/Panel/Back");
    EXPECT_LE(pauses, 0);
    Hub::PauseGame.Remove(&counter, &Counter::Pause);
    Hub::ResumeGame.Remove(&counter, &Counter::Resume);
}

TEST_F(OrdersTest, ANewOrderFliesHomeAndCanThenBeAccepted) {
    Open("orders/OrderMap");
    Play(0.5);
    EXPECT_TRUE(World::FindObject("Talk/Panel/Found"));
    EXPECT_FALSE(World::FindObject("Talk/Panel/Accept"));
    Play(4);
    EXPECT_TRUE(World::FindObject("Talk/Panel/Accept"));
}

}  // namespace
