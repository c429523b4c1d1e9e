// What the player touches and presses. Everything stays the same for a whole frame. Places in pixels of the picture.
#pragma once

#include <string>
#include <vector>

#include "runtime/core/Enum.h"
#include "runtime/core/Maths.h"

enum class TouchPhase { Began, Moved, Stationary, Ended, Canceled };
DESCRIBE_ENUM(TouchPhase, Began, Moved, Stationary, Ended, Canceled)
inline bool IsLeaving(TouchPhase phase) { return phase == TouchPhase::Ended || phase == TouchPhase::Canceled; }

struct TouchPoint2D {
    int id = 0;  // of this press; no other has it
    Vec2 position;
    TouchPhase phase = TouchPhase::Stationary;
    int tapCount = 1;
    Vec2 start = {};  // where it came down
};

enum class Key {
    None,
    Escape,
    Space,
    Enter,
    Backspace,
    Delete,
    Tab,
    Left,
    Right,
    Up,
    Down,
    Home,
    End,
    Shift,
    Control,
    F12,
    A,
    B,
    C,
    D,
    E,
    F,
    G,
    H,
    I,
    J,
    K,
    L,
    M,
    N,
    O,
    P,
    Q,
    R,
    S,
    T,
    U,
    V,
    W,
    X,
    Y,
    Z,
    Digit0,
    Digit1,
    Digit2,
    Digit3,
    Digit4,
    Digit5,
    Digit6,
    Digit7,
    Digit8,
    Digit9,
    Count
};
DESCRIBE_ENUM(Key, None, Escape, Space, Enter, Backspace, Delete, Tab, Left, Right, Up, Down, Home, End, Shift, Control,
              F12, A, B, C, D, E, F, G, H, I, J, K, L, M, N, O, P, Q, R, S, T, U, V, W, X, Y, Z, Digit0, Digit1, Digit2,
              Digit3, Digit4, Digit5, Digit6, Digit7, Digit8, Digit9)

class Input {
public:
    static int TouchCount();
    static TouchPoint2D GetTouch(int index);  // the oldest finger first; the held left mouse button is one
    static Vec2 PointerPosition();            // the first touch, else the mouse
    static bool PointerPressed();             // a touch began, or the left button went down

    static bool AnyPressed();  // a key, button or touch, in this frame
    static bool AnyHeld();
    static bool KeyPressed(Key key);
    static bool KeyReleased(Key key);
    static bool KeyHeld(Key key);
    static float Axis(const std::string& name);  // "Horizontal", "Vertical": -1 to 1

    // While a text is edited, keys go to it and are no game keys.
    static void BeginText();
    static void EndText();
    static bool IsEditing();
    struct Typed {
        std::string letters;
        Key key = Key::None;  // Enter, Escape, Backspace, Delete, arrows
    };
    static const std::vector<Typed>& TypedText();  // in this frame

    // By the window, and by tests; they count from the next frame on.
    static void InjectTouch(int id, Vec2 position, TouchPhase phase);
    static void InjectTap(Vec2 position);  // down in one frame, up in the next
    static void InjectKey(Key key, bool down);
    static void InjectText(Typed typed);
    static void InjectPointer(Vec2 position);  // the mouse without a button
    static void InjectStick(Vec2 position);
};
