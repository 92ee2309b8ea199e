#include <DeveloperBuild.h>
#include <fcntl.h>
#include <fmt/core.h>
#include <unistd.h>

#include <climits>
#include <csignal>
#include <cstdio>
#include <ctime>
#include <exception>
#include <optional>
#include <stdexcept>
#include <utility>

#include "platform/app/Frame.h"
#include "platform/device/Host.h"
#include "platform/drawing/Picture.h"
#include "platform/drawing/Portraits.h"
#include "platform/drawing/Stage.h"
#include "platform/log/Log.h"
#include "platform/net/Http.h"
#include "platform/objects/World.h"
#include "platform/sound/speakers/SoundRecorder.h"
#include "platform/sound/speakers/Speakers.h"
#include "platform/storage/Preferences.h"
#include "platform/time/Clock.h"
#include "platform/ui/GuiPanel.h"
#include "platform/ui/InputField.h"
#include "platform/ui/Ui.h"
#include "platform/window/Renderer.h"
#include "platform/window/Window.h"
#include "program/Program.h"
#include "publishing/ServiceSettings.h"

namespace {

/// Where the log is closed (`2>&-`), it would go into what opens next, such as the window's connection.
void OpenWhatIsClosed() {
    int file = open("/dev/null", O_RDWR);
    while (file >= 0 && file <= STDERR_FILENO) file = open("/dev/null", O_RDWR);
    close(file);
}

/// Seconds that also pass while the machine sleeps.
double Now() {
    timespec time;
    clock_gettime(CLOCK_BOOTTIME, &time);
    return static_cast<double>(time.tv_sec) + static_cast<double>(time.tv_nsec) * 1e-9;
}

Window OpenWindow(glm::ivec2 size) {
    try {
        return Window("Endless Road", size);
    } catch (const std::exception& error) {
        if (!DEVELOPER_BUILD) throw;
        throw std::runtime_error(fmt::format("{}. Without a window: ./play --headless 60", error.what()));
    }
}

/// The window, its picture and its sound.
class Face {
public:
    Face(glm::ivec2 size, int notch) : window(OpenWindow(size)), renderer(window) {
        window.notch = notch;
        window.Read();  // a new window shows nothing before it has heard of its size
    }
    ~Face() { Sound::SetOutput(nullptr); }

    void Look() { Stage::Fill(picture); }
    void Show() {
        Portraits::Allow(1);  // the others come with the next frames, so that none takes long
        Look();
        renderer.Draw(picture, &Ui::Draw());
    }
    bool Screenshot(const std::string& file) {
        Show();
        Portraits::Allow(INT_MAX);
        return renderer.Screenshot(picture, &Ui::Draw(), file);
    }
    /// Passes on what the player and the system do. Who hears that the game is back finds the new time.
    void Read(double& lastFrame) {
        constexpr double longestFrame = 60;  // seconds
        window.SetTextEntry(InputField::WantsKeyboard() || GuiPanel::WantsKeyboard());
        // Nobody is told that the machine goes to sleep. The game hears of that pause when it is over.
        const bool hasSlept = !window.paused && Now() - lastFrame > longestFrame;
        if (hasSlept) Pause(true);
        const bool wasPaused = window.paused || hasSlept, wasFocused = window.focused;
        window.Read();
        if (wasPaused && !window.paused) {
            const double now = Now();
            Clock::Advance(now - std::exchange(lastFrame, now));
        }
        if (window.focused != wasFocused) World::Focus(window.focused);
        if (window.focused < wasFocused) Preferences::FlushNow();
        if (window.paused != wasPaused) Pause(window.paused);
    }
    void OpenSpeakers() {
        speakers = Speakers::Open();
        if (!speakers) Log::Warning("This machine has no sound device; the game stays silent");
        Sound::SetOutput(speakers.get());
    }
    /// A sound server that was started anew takes a moment to come back.
    void KeepSpeakers(double now) {
        constexpr double betweenTries = 2;      // seconds
        constexpr double mostTimeSpent = 0.01;  // of the game's: one that hangs holds it up for half a minute
        if (!speakers || speakers->AreConnected() || now < nextTry) return;
        std::unique_ptr<Speakers> others = Speakers::Open();
        nextTry = now + betweenTries + (Now() - now) / mostTimeSpent;
        if (!others) return;
        speakers = std::move(others);
        Sound::SetOutput(speakers.get());
    }
    void Pause(bool paused) {
        World::Pause(paused);
        if (paused) Preferences::FlushNow();
        if (speakers) speakers->Pause(paused);
    }

    Window window;

private:
    Renderer renderer;
    Picture picture;
    std::unique_ptr<Speakers> speakers;
    double nextTry = 0;  // to open others
};

void PlayInWindow(Program& program, Face& face, bool endsItself) {
    constexpr double shownBeforeScreenshot = 3;
    Http::UseRealTime();
    // A copy that knows no service of ours can be played anywhere.
    if (!ServiceSettings::Get().address.empty()) Host::hooks.hasNetwork = Host::IsOnline;
    face.OpenSpeakers();
    program.ShowTestCards();
    const double start = Now();
    Frame::OnDraw.Add(&face, &Face::Show);
    for (double last = start; !face.window.quit; face.window.WaitForNextFrame()) {
        face.Read(last);
        if (face.window.paused) {
            Frame::Rest();
            continue;  // the next frame knows how long it was
        }
        const double now = Now();
        face.KeepSpeakers(now);
        if (!program.Step(now - last)) break;
        last = now;
        if (endsItself && program.IsTouchedOut() && now - start > shownBeforeScreenshot) break;
    }
    Frame::OnDraw.Remove(&face, &Face::Show);
    face.Pause(true);  // phones end games in the background, and so what is to be kept is saved with a pause
}

}  // namespace

int main(int count, char** arguments) {
    OpenWhatIsClosed();
    // Who has read the log may be gone; the game plays on. The browser of a link would inherit `SIG_IGN`.
    std::signal(SIGPIPE, [](int) {});
    // A closed terminal ends the game as a closed window does, unless it was started with nohup.
    if (std::signal(SIGHUP, [](int) { std::raise(SIGTERM); }) == SIG_IGN) std::signal(SIGHUP, SIG_IGN);
    int exitCode = 0;
    const std::optional<Options> options = Options::Parse(count, arguments, exitCode);
    if (!options) return exitCode;
    try {
        std::optional<Face> face;
        if (!options->headless || !options->screenshot.empty())
            face.emplace(options->size, options->notch.value_or(0));
        Program program(*options);
        if (options->headless) {
            // Smoke and tyre marks come to be while somebody looks.
            if (face) Frame::OnDraw.Add(&*face, &Face::Look);
            std::optional<SoundRecorder> recorder;
            if (!options->sound.empty()) Sound::SetOutput(&recorder.emplace(options->sound));
            program.Play(*options->headless);
            Sound::SetOutput(nullptr);
        } else {
            PlayInWindow(program, *face, !options->screenshot.empty());
        }
        if (!options->screenshot.empty() && !face->Screenshot(options->screenshot)) exitCode = 1;
        if (!options->report.empty() && !program.Report(options->report)) exitCode = 1;
    } catch (const std::exception& error) {
        std::fprintf(stderr, "%s\n", error.what());
        exitCode = 1;
    }
    return exitCode;
}
