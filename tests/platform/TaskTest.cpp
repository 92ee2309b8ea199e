/*
 * Checks how coroutine tasks wait, resume, cancel, fail and end with their owners, and how work
 * from other threads reaches the main one. The tests start tasks with Forget, move time on by hand
 * through Frame::Run or RunFor, and then compare what the coroutines left in local variables or in
 * the shared string trace. Guards write to trace when a coroutine's locals are destroyed, so the
 * text shows the order of endings as well as of steps. It is compared whole, so a test counts on
 * an empty trace at its start or clears it first.
 */
#include "platform/tasks/Waits.h"

#include <gtest/gtest.h>

#include <stdexcept>
#include <string>
#include <thread>

#include "platform/app/Frame.h"
#include "platform/log/Log.h"
#include "platform/objects/World.h"
#include "platform/tasks/AnswerWithin.h"
#include "platform/tasks/MainThread.h"
#include "platform/tasks/Raised.h"
#include "platform/time/Clock.h"

namespace {

std::string trace;

struct Guard {
    const char* name;
    // Runs however the scope is left, by return, exception or the destruction of a suspended
    // coroutine, so a cancelled task leaves its mark too.
    ~Guard() { trace += name; }
};

Task<int> Answer(CancelToken token) {
    const Guard guard{"inner."};
    co_await Seconds(1, token);
    co_return 42;
}

Task<> Ask(int& result, CancelToken inner) {
    const Guard guard{"outer."};
    result = co_await Answer(inner);
    trace += "answered.";
}

TEST(Task, WaitsLastExactlyAsLongAsTheySay) {
    // The lambda captures nothing, because a coroutine would look for captures in the closure and
    // not in its own frame; wait is a by-value parameter and therefore lives in the frame.
    const auto run = [](double& ended, auto wait) -> Task<> {
        co_await wait();
        ended = Clock::RealTime();
    };
    Clock::SetTimeScale(0.5);
    double next = 0, third = 0, scaled = 0, unscaled = 0, until = 0;
    run(next, [] { return NextFrame(); }).Forget();
    run(third, [] { return Frames(3); }).Forget();
    run(scaled, [] { return Seconds(0.5); }).Forget();
    run(unscaled, [] { return UnscaledSeconds(0.5); }).Forget();
    run(until, [] { return Until([] { return Clock::RealTime() > 0.35; }); }).Forget();
    // Twenty frames of 0.1. At half speed 0.5 scaled seconds take 1.0 real ones, and the question
    // RealTime() > 0.35 is first true in the frame that reaches 0.4.
    Frame::RunFor(2, 0.1);
    EXPECT_NEAR(next, 0.1, 1e-6);
    EXPECT_NEAR(third, 0.3, 1e-6);
    EXPECT_NEAR(scaled, 1.0, 1e-6);
    EXPECT_NEAR(unscaled, 0.5, 1e-6);
    EXPECT_NEAR(until, 0.4, 1e-6);
}

TEST(Task, ResumeInTheOrderInWhichTheyBeganToWait) {
    const auto run = [](const char* name, int times) -> Task<> {
        for (int i = 0; i < times; i++) {
            co_await NextFrame();
            trace += name;
        }
    };
    run("a", 2).Forget();
    run("b", 1).Forget();
    run("c", 2).Forget();
    Frame::Run(0.1);
    Frame::Run(0.1);
    EXPECT_EQ(trace, "abcac");
}

TEST(Task, CancellingAWaitInsideATaskEndsBothQuietly) {
    int result = 0;
    CancelSource source;
    Ask(result, source.Token()).Forget();
    Frame::Run(0.1);
    source.Cancel();
    // No frame runs between Cancel and this check: the coroutines are torn down within Cancel, the
    // awaited one before the one awaiting it.
    EXPECT_EQ(trace, "inner.outer.");
    Ask(result, source.Token()).Forget();  // fails at its first wait
    EXPECT_EQ(trace, "inner.outer.inner.outer.");
    source.Renew();
    Ask(result, source.Token()).Forget();
    Frame::RunFor(1.2);
    EXPECT_EQ(result, 42);
    EXPECT_EQ(Log::ErrorCount(), 0);
}

TEST(Task, ErrorsReachWhoeverAwaitsAndElseTheLog) {
    const auto fail = []() -> Task<> {
        co_await NextFrame();
        throw std::runtime_error("no road");
    };
    const auto rescue = [](auto fail) -> Task<> {
        try {
            co_await fail();
        } catch (const std::runtime_error& error) {
            trace += error.what();
        }
    };
    LogCapture log;
    // Both tasks throw in the same frame. The awaited error is rethrown at co_await and caught
    // there; the forgotten task has nobody awaiting it, so its error becomes the single log line.
    rescue(fail).Forget();
    fail().Forget();
    Frame::Run(0.1);
    EXPECT_EQ(trace, "no road");
    EXPECT_EQ(log.Count("no road", LogLevel::Error), 1);
    EXPECT_EQ(log.lines.size(), 1u);
}

TEST(Task, LinkedSourcesFollowTheirLeaders) {
    CancelSource screen, game;
    int cancelled = 0;
    struct Counter {
        int& count;
        void Add() { count++; }
    } counter{cancelled};
    {
        // build is cancelled by either leader, but its event is raised just once: game brings the
        // count to 1 and screen leaves it there.
        CancelSource build({screen.Token(), game.Token()});
        build.Token().OnCancelled().Add(&counter, &Counter::Add);
        game.Cancel();
        EXPECT_TRUE(build.IsCancelled());
        screen.Cancel();
        EXPECT_EQ(cancelled, 1);
    }
    EXPECT_TRUE(CancelSource({screen.Token()}).IsCancelled());
}

TEST(Task, ARenewedSourceKeepsItsLeaders) {
    CancelSource game, build({game.Token()});
    const CancelToken old = build.Token();
    build.Renew();
    EXPECT_TRUE(old.IsCancelled());
    EXPECT_FALSE(build.IsCancelled());
    game.Cancel();
    EXPECT_TRUE(build.IsCancelled());
}

TEST(Task, AQuestionMayCancelItsOwnWaitOrFail) {
    const auto wait = [](auto question, CancelToken token) -> Task<> {
        const Guard guard{"end."};
        co_await Until(question, token);
        trace += "on.";
    };
    CancelSource source;
    for (const bool answer : {true, false}) {
        source.Renew();
        // The comma operator cancels first and then yields answer. Even an answer of true must not
        // let the task go on, so "on." is missing from the trace for both.
        wait([&source, answer] { return source.Cancel(), answer; }, source.Token()).Forget();
    }
    Frame::Run(0.1);
    EXPECT_EQ(trace, "end.end.");
    LogCapture log;
    // The exception leaves the question and comes out of co_await, so the task skips "on.", its
    // guard still writes "end.", and the error is logged because the task was forgotten.
    wait([]() -> bool { throw std::runtime_error("no answer"); }, {}).Forget();
    wait([] { return true; }, {}).Forget();
    Frame::Run(0.1);
    EXPECT_EQ(trace, "end.end.end.on.end.");
    EXPECT_EQ(log.Count("no answer", LogLevel::Error), 1);
}

TEST(Task, AnyNumberCanAwaitOne) {
    const auto load = [](bool fails) -> Task<std::string> {
        co_await NextFrame();
        if (fails) throw std::runtime_error("no car ");
        co_return "a car that is long enough to be moved ";
    };
    const auto await = [](Task<std::string>& loading, CancelToken token) -> Task<> {
        try {
            trace += co_await loading;
            loading.Forget();
        } catch (const std::runtime_error& error) {
            trace += error.what();
        }
    };
    for (const bool fails : {false, true}) {
        trace.clear();
        Task<std::string> loading = load(fails);
        // Copies of a task share one run and one result: load is called once per pass, yet three
        // waits get its text or its error. An awaiter that moved the string out could leave the
        // others with nothing.
        Task<std::string> same = loading;
        for (Task<std::string>* one : {&loading, &same}) await(*one, {}).Forget();
        Task<std::string> finished = loading;
        Frame::Run(0.1);
        await(finished, {}).Forget();
        const std::string result = fails ? "no car " : "a car that is long enough to be moved ";
        EXPECT_EQ(trace, result + result + result);
    }
    EXPECT_EQ(Log::ErrorCount(), 0);
}

class Walker : public Component {
public:
    int steps = 0;
    bool endsItself = false;
    bool EndItself() {
        // This destroys the component while its own method runs, so nothing after it may touch a
        // member; returning a constant does not.
        World::DestroyNow(&Object());
        return true;
    }
    Routine routine;

    Task<> Walk() {
        const Guard guard{"walk."};
        for (;;) {
            co_await NextFrame();
            steps++;
            // The coroutine is still running here and cannot be freed under its own feet. It ends
            // once it reaches the next co_await, and the loop touches no member on the way there.
            if (endsItself) World::DestroyNow(&Object());
        }
    }
    Task<> Ask() {
        const Guard guard{"ask."};
        co_await Until([this] { return EndItself(); });
        trace += "on.";
    }
    Routine Blink() {
        const Guard guard{"blink."};
        for (;;) co_await Seconds(0.1);
    }
};

TEST(Task, MemberTasksEndWithTheirComponentAndRoutinesWithItsActivity) {
    SceneObject& object = SceneObject::New("Walker");
    auto& walker = object.AddComponent<Walker>();
    walker.Walk().Forget();
    walker.routine = walker.Blink();
    Frame::Run(0.1);
    object.SetActive(false);
    EXPECT_EQ(trace, "blink.");
    EXPECT_FALSE(walker.routine.IsRunning());
    Frame::Run(0.1);
    EXPECT_EQ(walker.steps, 2);  // tasks go on while their object is inactive
    {
        LogCapture log;
        walker.Blink().Forget();
        EXPECT_EQ(log.Count("inactive", LogLevel::Error), 1);
    }
    World::Destroy(&object);
    trace.clear();
    Frame::Run(0.1);
    EXPECT_EQ(trace, "walk.");
}

TEST(Task, AQuestionMayDestroyTheObjectOfItsTask) {
    SceneObject::New("Walker").AddComponent<Walker>().Ask().Forget();
    Frame::Run(0.1);
    EXPECT_EQ(trace, "ask.");
}

TEST(Task, AMemberTaskMayDestroyItsOwnObject) {
    SceneObject& object = SceneObject::New("Walker");
    auto& walker = object.AddComponent<Walker>();
    const Ref<Walker> reference = &walker;
    walker.endsItself = true;
    walker.Walk().Forget();
    Frame::Run(0.1);
    EXPECT_EQ(trace, "walk.");
    EXPECT_FALSE(reference);
    EXPECT_EQ(Log::ErrorCount(), 0);
}

TEST(Task, ACompletionWakesAllWhoWait) {
    const auto wait = [](Completion& loaded, CancelToken token) -> Task<> {
        co_await loaded.Wait(token);
        trace += "x";
    };
    CancelSource source;
    {
        Completion loaded, never;
        wait(loaded, {}).Forget();
        wait(loaded, source.Token()).Forget();
        wait(loaded, {}).Forget();
        wait(never, {}).Forget();
        source.Cancel();
        loaded.Finish();
        // The first and third wait go on within Finish. The second was cancelled, and never is
        // another completion. A later wait on loaded passes straight through.
        EXPECT_EQ(trace, "xx");
        wait(loaded, {}).Forget();
        EXPECT_EQ(trace, "xxx");
    }
    EXPECT_EQ(trace, "xxx");
}

TEST(Task, AnEventCanBeAwaited) {
    static Event<> start;
    static Event<const std::string&, int> overtaken;
    const auto race = [](CancelToken token) -> Task<> {
        co_await Raised(start, token);
        for (;;) {
            const auto [name, place] = co_await Raised(overtaken, token);
            trace += name + std::to_string(place);
        }
    };
    CancelSource source;
    race(source.Token()).Forget();
    overtaken("early", 0);
    start();
    // Nobody listens yet when "early" is raised, so it is lost, and this second start finds the
    // task past its wait for start. The loop waits anew before each raise returns, so Ann and Bob
    // are both caught.
    start();
    overtaken("Ann", 2);
    overtaken("Bob", 1);
    EXPECT_EQ(trace, "Ann2Bob1");
    source.Cancel();
    EXPECT_TRUE(start.IsEmpty());
    EXPECT_TRUE(overtaken.IsEmpty());
    race({}).Forget();
    World::Quit();
    EXPECT_TRUE(start.IsEmpty());
}

TEST(Task, ATokenEndsTheWaitForATaskButNotTheTask) {
    const auto load = []() -> Task<> {
        co_await Seconds(1);
        trace += "loaded.";
    };
    const auto wait = [](Task<> loading, CancelToken token) -> Task<> {
        const Guard guard{"gave up."};
        // Cancelling destroys this coroutine along with its copy of the task, and the load still
        // runs to its end after one second.
        co_await loading.Wait(token);
        trace += "never.";
    };
    CancelSource source;
    wait(load(), source.Token()).Forget();
    source.Cancel();
    Frame::RunFor(2, 0.1);
    EXPECT_EQ(trace, "gave up.loaded.");
}

}  // namespace

TEST(MainThreadTest, TakesWorkFromAnyThreadInOrder) {
    std::string done;
    std::thread([&done] {
        MainThread::Run([&done] {
            done += "a";
            // Work queued while the queue runs goes behind what is already there but still into
            // the same frame: c comes after b. The empty function is skipped.
            MainThread::Run([&done] { done += "c"; });
        });
        MainThread::Run({});
        MainThread::Run([&done] { done += "b"; });
    }).join();
    EXPECT_EQ(done, "");
    Frame::Run(0.01);
    EXPECT_EQ(done, "abc");
}

TEST(AnswerWithinTest, AnAnswerThatTakesTooLongIsReplaced) {
    const auto answerAfter = [](double seconds) -> Task<int> {
        if (seconds > 0) co_await RealSeconds(seconds);
        co_return 1;
    };
    const struct {
        double seconds, pause;  // what asks the player may be a pause
        int expected;
    } cases[] = {{0, 0, 1}, {0.5, 0, 1}, {2, 0, 7}, {60.5, 60, 1}};
    for (const auto& [seconds, pause, expected] : cases) {
        int answer = 0;
        [](Task<int> task, int& answer) -> Task<> { answer = co_await AnswerWithin(1, std::move(task), 7); }(
                                               answerAfter(seconds), answer)
                                               .Forget();
        // Moves the clock without running a frame. Of 60.5 seconds 0.5 are left, so the answer 1
        // comes in time: the leap must not count towards the limit of one second.
        if (pause > 0) Clock::Advance(pause);
        Frame::RunFor(1.2, 0.1);
        EXPECT_EQ(answer, expected) << seconds;
    }
    Frame::RunFor(1, 0.1);  // the late answer comes, too
}

TEST(AnswerWithinTest, ACallFromAnyThreadIsAnAnswer) {
    int answer = 0;
    [](int& answer) -> Task<> {
        answer = co_await AnswerOf<int>([](auto call) {
            // Both calls are made from another thread before join returns; the first one counts,
            // so the answer is 3 and the 4 is dropped.
            std::thread([call] {
                call(3);
                call(4);
            }).join();
        });
    }(answer)
                           .Forget();
    Frame::RunFor(0.3, 0.1);
    EXPECT_EQ(answer, 3);
}
