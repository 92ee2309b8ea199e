#include "platform/input/Input.h"

#include <algorithm>
#include <bitset>
#include <utility>

namespace {
constexpr int buttonCount = 3;
constexpr int keyCount = static_cast<int>(Key::Ctrl) + 1;

/// One thing that was told and has not been shown yet.
struct Change {
    enum class Source : uint8_t { Finger, Mouse, Key };
    Source source;
    bool isMove;  // several moves fit in one frame; all else ends the source's frame
    int id;
    TouchPhase phase;
    glm::vec2 position;
    bool SameSource(const Change& other) const {
        return source == other.source && (source == Source::Mouse || id == other.id);
    }
};

struct State {
    std::vector<Change> waiting;
    std::vector<Change> shown;  // this frame's changes that nothing of the same source may follow

    std::vector<Touch> touches;
    std::vector<Touch> presses;
    Touch mouse{.id = Input::mousePointer, .phase = TouchPhase::Ended};
    std::bitset<buttonCount> held, down, up;
    std::bitset<keyCount> keysHeld, keysDown;
    glm::vec2 scroll{0}, nextScroll{0};
    std::string text, nextText;
    glm::vec2 screen{1080, 1920};
    Area safeArea{{0, 0}, {1080, 1920}};
    bool multiTouch = true;
    int mouseFinger = 0;  // moves the mouse for as long as it stays, then the next that comes
};

State& Get() {
    static State state;
    return state;
}

bool IsOver(TouchPhase phase) { return phase == TouchPhase::Ended || phase == TouchPhase::Cancelled; }

void Rest(Touch& touch) {
    touch.phase = TouchPhase::Stationary;
    touch.delta = {0, 0};
}

void Move(Touch& touch, const Change& change) {
    touch.delta += change.position - touch.position;
    touch.position = change.position;
    touch.phase = change.phase;
}

void ShowFinger(State& state, const Change& change) {
    const auto touch = std::find_if(state.touches.begin(), state.touches.end(),
                                    [&](const Touch& touch) { return touch.id == change.id; });
    if (touch != state.touches.end()) {
        Move(*touch, change);
    } else if (change.phase == TouchPhase::Began && (state.multiTouch || state.touches.empty())) {
        if (std::ranges::none_of(state.touches, Input::IsMouse)) state.mouseFinger = change.id;
        state.touches.push_back({change.id, change.phase, change.position, {0, 0}});
    }
}

void ShowMouse(State& state, const Change& change) {
    if (change.isMove) return Move(state.mouse, change);
    const bool isDown = change.phase == TouchPhase::Began;
    if (state.held[change.id] == isDown) return;
    state.held[change.id] = isDown;
    if (change.id == 0) state.mouse.phase = change.phase;
    // X11 tells nothing of fingers while the mouse is captured, not even that they are lifted.
    for (Touch& finger : state.touches) {
        if (isDown && !IsOver(finger.phase)) finger.phase = TouchPhase::Cancelled;
    }
    (isDown ? state.down : state.up)[change.id] = true;
}

void ShowKey(State& state, const Change& change) {
    const bool isDown = change.phase == TouchPhase::Began;
    if (state.keysHeld[change.id] == isDown) return;
    state.keysHeld[change.id] = isDown;
    if (isDown) state.keysDown[change.id] = true;
}

/// Answers false when the change has to wait for the next frame.
bool Show(State& state, const Change& change) {
    for (const Change& before : state.shown) {
        if (before.SameSource(change)) return false;
    }
    // Who changes thumbs in one frame lifts the first, and then begins with the other.
    const auto wasMouse = [](const Touch& touch) { return Input::IsMouse(touch) && IsOver(touch.phase); };
    if (change.source == Change::Source::Finger && change.phase == TouchPhase::Began &&
        std::ranges::any_of(state.touches, wasMouse)) {
        state.shown.push_back(change);  // so that what follows waits, too
        return false;
    }
    switch (change.source) {
        case Change::Source::Finger:
            ShowFinger(state, change);
            break;
        case Change::Source::Mouse:
            ShowMouse(state, change);
            break;
        case Change::Source::Key:
            ShowKey(state, change);
            break;
    }
    if (!change.isMove) state.shown.push_back(change);
    return true;
}

const Touch* MouseFinger() {
    const auto finger = std::ranges::find_if(Get().touches, Input::IsMouse);
    return finger == Get().touches.end() ? nullptr : &*finger;
}
}  // namespace

const std::vector<Touch>& Input::Touches() { return Get().touches; }
const std::vector<Touch>& Input::Presses() { return Get().presses; }

bool Input::MouseDown(int button) {
    const Touch* finger = button == 0 ? MouseFinger() : nullptr;
    return Get().down[button] || (finger && finger->phase == TouchPhase::Began);
}
bool Input::MouseHeld(int button) {
    const Touch* finger = button == 0 ? MouseFinger() : nullptr;
    return Get().held[button] || (finger && !IsOver(finger->phase));
}
bool Input::MouseUp(int button) {
    const Touch* finger = button == 0 ? MouseFinger() : nullptr;
    return Get().up[button] || (finger && IsOver(finger->phase));
}
glm::vec2 Input::MousePosition() { return Get().mouse.position; }
bool Input::IsMouse(const Touch& finger) { return finger.id == Get().mouseFinger; }
glm::vec2 Input::Scroll() { return Get().scroll; }

bool Input::AnyKeyDown() { return Get().keysDown.any(); }
bool Input::KeyDown(Key key) { return Get().keysDown[static_cast<size_t>(key)]; }
bool Input::KeyHeld(Key key) { return Get().keysHeld[static_cast<size_t>(key)]; }
const std::string& Input::TypedText() { return Get().text; }

glm::vec2 Input::ScreenSize() { return Get().screen; }
float Input::ShorterSide() { return std::min(Get().screen.x, Get().screen.y); }
Area Input::SafeArea() { return Get().safeArea; }
void Input::SetMultiTouch(bool on) { Get().multiTouch = on; }

void Input::TouchChanged(int id, TouchPhase phase, glm::vec2 position) {
    Get().waiting.push_back({Change::Source::Finger, phase == TouchPhase::Moved, id, phase, position});
}
void Input::MouseMoved(glm::vec2 position) {
    Get().waiting.push_back({Change::Source::Mouse, true, 0, TouchPhase::Moved, position});
}
void Input::MouseButton(int button, bool down) {
    if (button < 0 || button >= buttonCount) return;
    Get().waiting.push_back(
        {Change::Source::Mouse, false, button, down ? TouchPhase::Began : TouchPhase::Ended, {}});
}
void Input::WheelTurned(glm::vec2 notches) { Get().nextScroll += notches; }
void Input::KeyChanged(Key key, bool down) {
    const int id = static_cast<int>(key);
    if (id < 0 || id >= keyCount) return;
    Get().waiting.push_back(
        {Change::Source::Key, false, id, down ? TouchPhase::Began : TouchPhase::Ended, {}});
}
void Input::TextTyped(std::string_view text) { Get().nextText += text; }

void Input::SetScreen(glm::vec2 size) { SetScreen(size, {{0, 0}, size}); }
void Input::SetScreen(glm::vec2 size, Area safeArea) {
    Get().screen = size;
    Get().safeArea = safeArea;
}

void Input::ReleaseAll() {
    State& state = Get();
    state.waiting.clear();
    for (const Touch& touch : state.touches) TouchChanged(touch.id, TouchPhase::Cancelled, touch.position);
    for (int button = 0; button < buttonCount; button++) {
        if (state.held[button])
            state.waiting.push_back({Change::Source::Mouse, false, button, TouchPhase::Cancelled, {}});
    }
    for (int key = 0; key < keyCount; key++) {
        if (state.keysHeld[key]) KeyChanged(static_cast<Key>(key), false);
    }
}

void Input::NextFrame() {
    State& state = Get();
    std::erase_if(state.touches, [](const Touch& touch) { return IsOver(touch.phase); });
    for (Touch& touch : state.touches) Rest(touch);
    Rest(state.mouse);
    state.down.reset(), state.up.reset();
    state.keysDown.reset();
    state.scroll = std::exchange(state.nextScroll, {0, 0});
    state.text.swap(state.nextText);
    state.nextText.clear();

    state.shown.clear();
    std::erase_if(state.waiting, [&](const Change& change) { return Show(state, change); });
    const Touch* finger = MouseFinger();
    if (finger && finger->phase != TouchPhase::Cancelled) state.mouse.position = finger->position;
    state.presses = state.touches;
    if (state.held[0] || state.up[0]) state.presses.push_back(state.mouse);
}
