/*
 * Turns the command line into an Options value, or prints what it couldn't use. Parse walks
 * through pairs of name and value and hands most values to the Read overload that fits the field's
 * type, which tells whether the text will do. The first pair that is refused ends the reading.
 * What depends on several options is settled after the loop, so that their order doesn't matter.
 */
#include "program/Options.h"

#include <DeveloperBuild.h>

#include <cstdio>

#include "core/vocabulary/Screens.h"
#include "platform/text/Parse.h"

namespace {
constexpr const char* program = DEVELOPER_BUILD ? "./play" : "./game";

// This is a format for printf, filled with the program's name, so a percent sign added here has to
// be doubled. The developers' text below is printed as it stands.
constexpr const char* help = R"(Usage: %s [OPTION]...

  --data DIR          where the player's progress is kept; ~/.local/share/endless-road without it
  --size WxH          the window's, in pixels; 540x960 without it, more on a large screen
  --help              shows this
)";

constexpr const char* helpForDevelopers = R"(
Players' builds don't take these:

  --headless SECONDS  plays so many seconds without a window, as fast as it goes
  --seed N            the same chance every time
  --date YYYY-MM-DD   plays on another day, such as a Saturday: each has its live event
  --content DIR       plays with the content in this folder
  --touches FILE      plays what a file says a player does, a line for each deed: the seconds
                      since the start, and what he does. A place is a widget's path or two
                      shares of the screen, from its left and from its lower edge:
                          1.5  tap   Screen/Shop/buyCarButton
                          3    hold  0.5 0.2  2.5            (so many seconds)
                          8    drag  0.5 0.5  0.5 0.8  0.3   (from, to, within seconds)
                          9    type  Zoe
                          9.5  key   Shift+F1
                          10   down  0.5 0.5                 (then move, up)
  --screenshot FILE   writes a picture (PNG) at the end; a window then closes after the
                      touches, or after 3 seconds
  --sound FILE        writes what would be heard (WAV) without a window
  --screen NAME       opens a screen as soon as the car drives: Shop, Settings, ...;
                      RaceScreenMechanics begins a race against a rival, Hall enters the hall,
                      Order as a new player does; without a window he has met his first customer
  --scene NAME        begins in a scene to which the game doesn't lead: Workshop
  --set NAME=VALUE    begins with another value of a shared parameter (content/parameters),
                      such as LastSelectedActiveCarID=12 or SoftCurrency=1000
  --notch PIXELS      lays all out as on a phone whose camera hides so much above, and
                      whose system needs half of it below
  --report FILE       writes what happened (JSON): frames, seconds, logged errors,
                      and every shared parameter
)";

template <class Number>
    requires std::is_arithmetic_v<Number>
bool Read(const std::string& text, std::optional<Number>& value) {
    // Numbers are read as double and then cast, so an option of an integer type drops the
    // fraction: 2.7 becomes 2. A negative number isn't stored.
    const auto number = Parse<double>(text);
    if (number && *number >= 0) value = static_cast<Number>(*number);
    return value.has_value();
}

bool Read(const std::string& text, std::optional<DateTime>& date) {
    date = DateTime::Parse(text);
    return date.has_value();
}

bool Read(const std::string& text, glm::ivec2& size) {
    // 800x600 is split at the first x into 800 and 600. Both have to be above 0; 0x600 does reach
    // size, but is refused, and then Parse returns no options at all.
    const size_t cross = text.find('x');
    const auto width = Parse<int>(text.substr(0, cross));
    const auto height = Parse<int>(cross == text.npos ? "" : text.substr(cross + 1));
    if (width && height) size = {*width, *height};
    return width && height && size.x > 0 && size.y > 0;
}

bool Read(const std::string& text, std::vector<std::pair<std::string, std::string>>& parameters) {
    // The first equals sign splits, so a value may hold more of them: A=B=C sets A to B=C. Pairs
    // are added to those before, so the option can be given several times.
    const size_t equals = text.find('=');
    if (equals != text.npos) parameters.emplace_back(text.substr(0, equals), text.substr(equals + 1));
    return equals != text.npos;
}

template <NamedEnum Name>
bool Read(const std::string& text, std::optional<Name>& name) {
    // A name that the enum doesn't have is refused rather than replaced by a default.
    name = EnumFrom<Name>(text);
    return name.has_value();
}
}  // namespace

std::optional<Options> Options::Parse(int count, char** arguments, int& exitCode) {
    Options options;
    // Holds for each refusal below; only help and a complete reading set 0. A caller that gets no
    // options tells the two cases apart by this code.
    exitCode = 2;
    for (int i = 1; i < count; i++) {
        const std::string name = arguments[i];
        // Looked for before a value is taken, as it has none. Arguments after it aren't read.
        if (name == "--help") {
            std::printf(help, program);
            if (DEVELOPER_BUILD) std::printf("%s", helpForDevelopers);
            exitCode = 0;
            return {};
        }
        // The next argument is taken even if it looks like an option: --data --size makes --size
        // the folder. After the last argument the value is empty, which is refused below.
        const std::string value = i + 1 < count ? arguments[++i] : "";
        const bool isForPlayers = name == "--data" || name == "--size";
        // The first two tests come before any Read, so an option that isn't allowed changes
        // nothing. In a players' build a developers' option thus ends like an unknown one, with
        // the same message.
        const bool isFine = !value.empty() && (DEVELOPER_BUILD || isForPlayers) &&
                            (name == "--headless"     ? Read(value, options.headless)
                             : name == "--seed"       ? Read(value, options.seed)
                             : name == "--date"       ? Read(value, options.date)
                             : name == "--data"       ? (options.data = value, true)
                             : name == "--content"    ? (options.content = value, true)
                             : name == "--touches"    ? (options.touches = value, true)
                             : name == "--screenshot" ? (options.screenshot = value, true)
                             : name == "--size"       ? Read(value, options.size)
                             : name == "--notch"      ? Read(value, options.notch)
                             : name == "--sound"      ? (options.sound = value, true)
                             : name == "--screen"     ? Read(value, options.screen)
                             : name == "--scene"      ? Read(value, options.scene)
                             : name == "--set"        ? Read(value, options.parameters)
                             : name == "--report"     ? (options.report = value, true)
                                                      : false);
        if (isFine) continue;
        std::fprintf(stderr, "Can't do \"%s %s\". What can be asked for: %s --help\n", name.c_str(),
                     value.c_str(), program);
        return {};
    }
    // Pictures are to be the same on all machines.
    if (!options.screenshot.empty() && options.size.y == 0) options.size = {540, 960};
    // A named screen decides alone: Order means a new player and any other screen doesn't, with or
    // without a window. Where none is named, a player is new unless --headless is given. So
    // --headless 5 gives false, and --headless 5 --screen Order gives true.
    options.isNewPlayer = options.screen ? options.screen == ScreenType::Order : !options.headless;
    exitCode = 0;
    return options;
}
