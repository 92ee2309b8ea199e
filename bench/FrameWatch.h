/*
 * Steps a game by a sixtieth of a second at a time, then fills one reused picture from the stage
 * and draws it with the interface on top. Play returns the processor time of both halves. Window
 * and sound output are set up once, in the constructor, and serve whatever game is passed in
 * afterwards.
 */
#pragma once
#include <cstdlib>
#include <ctime>
#include <glm/vec2.hpp>
#include <memory>

#include "core/hub/events/OpenScreens.h"
#include "core/hub/events/Screens.h"
#include "core/vocabulary/Screens.h"
#include "platform/drawing/Picture.h"
#include "platform/drawing/Portraits.h"
#include "platform/drawing/Stage.h"
#include "platform/sound/speakers/Speakers.h"
#include "platform/ui/Ui.h"
#include "platform/window/Renderer.h"
#include "platform/window/Window.h"
#include "program/Program.h"

/// Plays frames, does all that drawing them and their sounds ask of the game's own thread, and measures that.
class FrameWatch {
public:
    struct Frame {
        double step = 0, draw = 0;  // milliseconds
        bool isCovered = false;     // while something loads
        double Length() const { return step + draw; }
    };

    explicit FrameWatch(glm::ivec2 size) : window("Frames", size) {
        window.Read();
        // Has to come before Speakers::Open, since OpenAL Soft reads this variable when it chooses
        // its driver.
        setenv("ALSOFT_DRIVERS", "null", true);  // a sound device that nobody hears
        speakers = Speakers::Open();
        Sound::SetOutput(speakers.get());
    }
    // The members go after this body, so the output is taken back while the speakers still exist.
    ~FrameWatch() { Sound::SetOutput(nullptr); }

    Frame Play(Program& game) {
        const double start = Now();
        game.Step(1.0 / 60);
        const double stepped = Now();
        Portraits::Allow(1);  // as in play
        Stage::Fill(picture);
        renderer.Draw(picture, &Ui::Draw());
        // Braces evaluate from left to right, so asking about the screens is not part of the
        // drawing time.
        return {stepped - start, Now() - stepped, IsCovered()};
    }

private:
    // Processor time of the calling thread in milliseconds: 2 s and 500000 ns give 2000.5. Time in
    // which the thread sleeps or waits does not count.
    static double Now() {
        timespec time;
        clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
        return static_cast<double>(time.tv_sec) * 1e3 + static_cast<double>(time.tv_nsec) * 1e-6;
    }
    static bool IsCovered() {
        namespace Hub = Managers::EventManager;
        return !Hub::Transitioning &&
               (Hub::IsScreenActive(ScreenType::Transition) || Hub::IsScreenActive(ScreenType::Loading));
    }

    Window window;
    Renderer renderer{window, Renderer::Card::None};
    Picture picture;
    std::unique_ptr<Speakers> speakers;
};
