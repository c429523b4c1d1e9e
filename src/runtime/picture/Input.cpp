/*
 * Collects touches, keys, typed text and the pointer as they are injected, and hands them out
 * frame by frame, so that they hold still while a frame is worked out. The Inject functions only
 * put them aside; Update, which runs in the input phase, moves them into the shared state that the
 * getters read. Each touch or key goes through one beginning or end a frame, and what is left over
 * waits its turn.
 */
#include "runtime/picture/Input.h"

#include <algorithm>
#include <bitset>
#include <deque>
#include <map>

#include "runtime/core/Game.h"
#include "runtime/core/Log.h"
#include "runtime/core/Time.h"
#include "runtime/picture/Window.h"

namespace {

constexpr float TapSeconds = 0.4f, TapDistance = 60;
constexpr int MostWaiting = 4;  // changes of a key, or presses of a finger: taps faster than frames don't pile up

struct Finger {
    int source;  // the device's number, which comes again with the next press
    TouchPoint2D touch;
    std::deque<std::pair<Vec2, TouchPhase>> waiting;  // not told yet
};
using Keys = std::bitset<size_t(Key::Count)>;

struct State {
    std::vector<Finger> fingers;  // the oldest first
    int shown = 0;                // those behind wait for the next frame
    std::vector<std::pair<Key, bool>> waitingKeys;
    Keys held, pressed, released;
    Vec2 pointer, nextPointer, stick;
    std::vector<Input::Typed> typed, waitingTyped;
    bool isEditing = false;
    Vec2 lastTap;
    double lastTapAt = -1;
    int taps = 0;
};
State& Get() {
    // Made at the first call and never destroyed, so it can be used while other statics are still
    // being set up or taken down.
    static State& state = *new State();
    return state;
}

void CountTap(TouchPoint2D& touch) {
    State& state = Get();
    // Measured from one beginning to the next: presses at 1.0 and 1.3 seconds in one place count 1
    // and 2, another at 1.8 counts 1 again.
    const bool isNext = state.lastTapAt >= 0 && Time::RealNow() - state.lastTapAt < TapSeconds &&
                        Distance(touch.position, state.lastTap) < TapDistance;
    state.taps = isNext ? state.taps + 1 : 1;
    state.lastTap = touch.position;
    state.lastTapAt = Time::RealNow();
    touch.tapCount = state.taps;
}

// A finger moves on by one beginning or end a frame, so that a quick tap shows both.
void Advance(Finger& finger) {
    TouchPoint2D& touch = finger.touch;
    touch.phase = TouchPhase::Stationary;
    // Moves are run together, and the last one stands. With Began, Moved and Ended waiting, one
    // frame shows Began and the next Ended, at the place where it ended.
    while (!finger.waiting.empty()) {
        const auto [position, phase] = finger.waiting.front();
        const bool isMove = phase == TouchPhase::Moved || phase == TouchPhase::Stationary;
        finger.waiting.pop_front();
        // A move to the same place must not make a resting finger look moved, nor wipe out a real
        // move just before it.
        if (isMove && position == touch.position) continue;
        touch.position = position;
        touch.phase = phase;
        if (phase == TouchPhase::Began) CountTap(touch);
        if (!isMove) return;
    }
}

// Who lets go and presses again between two frames does so one after the other.
void AdvanceFingers() {
    auto& fingers = Get().fingers;
    int& shown = Get().shown;
    // These have shown their end for a whole frame. Nothing can be waiting in them, since
    // InjectTouch opens a new finger after an end.
    std::erase_if(fingers, [](const Finger& finger) { return IsLeaving(finger.touch.phase); });
    shown = 0;
    for (auto finger = fingers.begin(); finger != fingers.end(); ++finger) {
        const auto next = fingers.begin() + shown;
        // Two quick taps of one source show the first beginning, then the first end together with
        // the second beginning, then the second end.
        const bool isBehind = std::any_of(fingers.begin(), next, [&](const Finger& other) {
            return other.source == finger->source && !IsLeaving(other.touch.phase);
        });
        if (isBehind) continue;
        Advance(*finger);
        // Brings the finger to the end of the shown ones and moves the skipped ones back by one,
        // with both groups still in order. Nothing is added or removed, so the iterators stay
        // good.
        std::rotate(next, finger, finger + 1);
        ++shown;
    }
}

void Update() {
    // Comes before the queues are read, so that whatever it injects counts in this frame already.
    Window::PumpEvents();
    State& state = Get();
    AdvanceFingers();
    state.pointer = state.nextPointer;

    state.pressed.reset(), state.released.reset();
    // Taken out whole, because the loop puts back into the emptied list what has to wait.
    auto waiting = std::exchange(state.waitingKeys, {});
    for (const auto& [key, down] : waiting) {
        const auto index = size_t(key);
        // A key changes once a frame, too.
        const bool isBehind =
            std::ranges::any_of(state.waitingKeys, [&](const auto& other) { return other.first == key; });
        // Of down, up, down for one key, the first is told now. The up waits because the key was
        // just pressed, and the second down because that up is waiting before it.
        if (isBehind || state.pressed[index] || state.released[index]) {
            state.waitingKeys.emplace_back(key, down);
            continue;
        }
        if (down && !state.held[index]) state.pressed[index] = true;
        if (!down && state.held[index]) state.released[index] = true;
        state.held[index] = down;
    }
    state.typed = std::exchange(state.waitingTyped, {});
}
// Setting up this constant is what enters Update into the input phase; the 0 itself is not used.
const int entered = (Game::InPhase(Phase::INPUT, &Update), 0);

}  // namespace

int Input::TouchCount() { return Get().shown; }
// Outside the range it answers a touch with id 0, which no press has, as their ids begin at 1.
TouchPoint2D Input::GetTouch(int index) {
    return index >= 0 && index < TouchCount() ? Get().fingers[size_t(index)].touch : TouchPoint2D();
}
Vec2 Input::PointerPosition() { return TouchCount() ? GetTouch(0).position : Get().pointer; }
bool Input::PointerPressed() {
    return std::any_of(Get().fingers.begin(), Get().fingers.begin() + TouchCount(),
                       [](const Finger& finger) { return finger.touch.phase == TouchPhase::Began; });
}

bool Input::AnyPressed() { return Get().pressed.any() || PointerPressed(); }
bool Input::AnyHeld() { return Get().held.any() || TouchCount() > 0; }
bool Input::KeyPressed(Key key) { return Get().pressed[size_t(key)]; }
bool Input::KeyReleased(Key key) { return Get().released[size_t(key)]; }
bool Input::KeyHeld(Key key) { return Get().held[size_t(key)]; }
float Input::Axis(const std::string& name) {
    const auto axis = [](Key low, Key high, float stick) {
        // Opposite keys cancel out and leave the stick. Right held with the stick at 0.5 gives 1,
        // not 1.5.
        return Clamp(float(KeyHeld(high)) - float(KeyHeld(low)) + stick, -1, 1);
    };
    if (name == "Horizontal") return axis(Key::Left, Key::Right, Get().stick.x);
    if (name == "Vertical") return axis(Key::Down, Key::Up, Get().stick.y);
    Log::Error("There is no axis \"" + name + "\"");
    return 0;
}

void Input::BeginText() {
    Get().isEditing = true;
    Window::SetTyping(true);
}
void Input::EndText() {
    Get().isEditing = false;
    Window::SetTyping(false);
}
bool Input::IsEditing() { return Get().isEditing; }
const std::vector<Input::Typed>& Input::TypedText() { return Get().typed; }

void Input::InjectTouch(int id, Vec2 position, TouchPhase phase) {
    static int presses = 0;
    auto& fingers = Get().fingers;
    const auto isOfIt = [id](const Finger& finger) { return finger.source == id; };
    // Searched from the newest, since several presses of one source may be in the list and only
    // the last can still be going on.
    const auto last = std::find_if(fingers.rbegin(), fingers.rend(), isOfIt);
    if (last != fingers.rend() && !IsLeaving(last->waiting.empty() ? last->touch.phase : last->waiting.back().second))
        return void(last->waiting.emplace_back(position, phase));
    if (phase != TouchPhase::Began) return;  // nobody knows where it came from
    // With four presses of this source waiting, the last of them makes room, so that the newest is
    // always kept. It stands behind the shown ones, so their count stays right.
    if (std::count_if(fingers.begin() + Get().shown, fingers.end(), isOfIt) == MostWaiting)
        fingers.erase(std::next(last).base());
    // The beginning goes into the queue and not into the touch, so that Advance tells it and
    // counts the tap.
    fingers.push_back({id, {++presses, position, TouchPhase::Stationary, 1, position}, {{position, phase}}});
}
void Input::InjectTap(Vec2 position) {
    // Each tap is a source of its own, from 1001 on, so that taps don't wait for one another as
    // presses of one finger do.
    static int id = 1000;
    InjectTouch(++id, position, TouchPhase::Began);
    InjectTouch(id, position, TouchPhase::Ended);
}
void Input::InjectKey(Key key, bool down) {
    // A key that went down before the text is let go as a game key.
    if (IsEditing() && down) {
        // Relies on the order of Key: what stands before A goes to the text as a key, while
        // letters and digits are dropped here and have to come through InjectText.
        if (key < Key::A) InjectText({"", key});
        return;
    }
    auto& waiting = Get().waitingKeys;
    const auto isOfIt = [key](const auto& other) { return other.first == key; };
    if (std::ranges::count_if(waiting, isOfIt) < MostWaiting) return void(waiting.emplace_back(key, down));
    const auto last = std::find_if(waiting.rbegin(), waiting.rend(), isOfIt);
    // With down, up, down, up waiting, a new down removes the last up, and the queue ends with the
    // key down. A change equal to the last one is simply dropped.
    if (last->second != down) waiting.erase(std::next(last).base());
}
void Input::InjectText(Typed typed) { Get().waitingTyped.push_back(std::move(typed)); }
void Input::InjectPointer(Vec2 position) { Get().nextPointer = position; }
void Input::InjectStick(Vec2 position) { Get().stick = position; }
