/*
 * Opens the window with its OpenGL ES context, passes SDL's events to Input and Application and
 * shows the painter's frames. Both ways to open go through OpenAny, which also hooks Draw into the
 * game's PICTURE phase; PumpEvents feeds Handle. They share one State, and the painter in it tells
 * whether the window is open. The picture may have fewer pixels than the window, so mouse and
 * finger places are converted to the size that Screen holds.
 */
#include "runtime/picture/Window.h"

#include <SDL2/SDL.h>
#include <dlfcn.h>

#include <algorithm>
#include <cstdlib>

#include "runtime/core/Application.h"
#include "runtime/core/Game.h"
#include "runtime/core/Log.h"
#include "runtime/files/Preferences.h"
#include "runtime/picture/Gl.h"
#include "runtime/picture/Input.h"
#include "runtime/picture/Painter.h"
#include "runtime/picture/Texture.h"

namespace {

struct State {
    SDL_Window* window = nullptr;
    SDL_GLContext context = nullptr;
    std::unique_ptr<Painter> painter;
    bool isHidden = false;
    bool draws = true;
    bool isButtonStale = false;       // SDL has missed that the mouse's button came up, and will miss the next press
    std::optional<int> pictureLines;  // of the picture's shorter side; none: as the window has
};
// Made at first use and never destroyed, so that it can still be used while the program ends.
State& Get() {
    static State& state = *new State();
    return state;
}

// In pixels, which on dense screens are more than the points SDL counts windows and the mouse in.
ScreenSize DrawableSize() {
    ScreenSize size;
    SDL_GL_GetDrawableSize(Get().window, &size.width, &size.height);
    return size;
}

void FitPicture() {
    const ScreenSize window = DrawableSize();
    const int lines = std::min(window.width, window.height);
    // Never above 1, so the picture is not made larger than the window. With 720 lines, a window
    // of 1920 by 1080 gives 1280 by 720. The 1 avoids a division by 0 for an empty window.
    const float scale = float(std::min(Get().pictureLines.value_or(lines), lines)) / float(std::max(lines, 1));
    Screen::SetSize(int(std::lround(float(window.width) * scale)), int(std::lround(float(window.height) * scale)));
}

void Draw() {
    // Draw stays in the game's phase after Close, when there is no painter.
    if (!Get().painter) return;
    Get().painter->GoOn();
    // A picture that is kept in a texture, as those of ships on their cards, is drawn in one frame only.
    const auto isKept = [](const Camera* camera) { return bool(camera->Target()); };
    // With drawing switched off the frame is still drawn if an enabled camera has a target.
    if (!Get().draws && std::ranges::none_of(Camera::Enabled(), isKept)) return;
    Get().painter->DrawFrame(Get().isHidden ? ScreenSize() : DrawableSize());
    if (!Get().isHidden) SDL_GL_SwapWindow(Get().window);
}

// From the window's points, y down, to the picture's pixels, y up.
Vec2 ToPicture(float x, float y) {
    // In a window 600 points high with a picture of 1200 lines, y = 150 becomes (1 - 0.25) * 1200
    // = 900.
    int width = 1, height = 1;
    SDL_GetWindowSize(Get().window, &width, &height);
    return {x / float(width) * float(Screen::Width()), (1 - y / float(height)) * float(Screen::Height())};
}

Key KeyOf(SDL_Keycode code) {
    // Counts on from the first letter or digit, so Key must hold its letters and digits in
    // unbroken order.
    if (code >= SDLK_a && code <= SDLK_z) return Key(int(Key::A) + code - SDLK_a);
    if (code >= SDLK_0 && code <= SDLK_9) return Key(int(Key::Digit0) + code - SDLK_0);
    static constexpr std::pair<SDL_Keycode, Key> others[] = {
        {SDLK_ESCAPE, Key::Escape}, {SDLK_AC_BACK, Key::Escape}, {SDLK_SPACE, Key::Space},
        {SDLK_RETURN, Key::Enter},  {SDLK_KP_ENTER, Key::Enter}, {SDLK_BACKSPACE, Key::Backspace},
        {SDLK_DELETE, Key::Delete}, {SDLK_TAB, Key::Tab},        {SDLK_LEFT, Key::Left},
        {SDLK_RIGHT, Key::Right},   {SDLK_UP, Key::Up},          {SDLK_DOWN, Key::Down},
        {SDLK_HOME, Key::Home},     {SDLK_END, Key::End},        {SDLK_LSHIFT, Key::Shift},
        {SDLK_LCTRL, Key::Control}, {SDLK_F12, Key::F12},
    };
    for (const auto& [known, key] : others)
        if (known == code) return key;
    return Key::None;
}

// By place, whatever letters stand there: only so W, A, S and D lie together on all keyboards.
Key KeyOf(const SDL_Keysym& pressed) {
    const SDL_Scancode place = pressed.scancode;
    if (place >= SDL_SCANCODE_A && place <= SDL_SCANCODE_Z) return Key(int(Key::A) + place - SDL_SCANCODE_A);
    // SDL places 0 behind 9 in its scancodes, so it is asked for separately. What is neither
    // letter nor digit goes by its meaning.
    if (place >= SDL_SCANCODE_1 && place <= SDL_SCANCODE_9) return Key(int(Key::Digit1) + place - SDL_SCANCODE_1);
    return place == SDL_SCANCODE_0 ? Key::Digit0 : KeyOf(pressed.sym);
}

// The mouse is injected as a touch and needs an id apart from the fingers.
constexpr int MouseFinger = -1;

// As the desktop sees it, whichever window it is over.
bool IsButtonReallyDown() { return SDL_GetGlobalMouseState(nullptr, nullptr) & SDL_BUTTON_LMASK; }

void PressStaleButton() {
    // The exchange clears the mark, so a missed press is made up for once only.
    if (!std::exchange(Get().isButtonStale, false)) return;
    int x = 0, y = 0;
    SDL_GetMouseState(&x, &y);
    Input::InjectTouch(MouseFinger, ToPicture(float(x), float(y)), TouchPhase::Began);
}

void HandleWindow(const SDL_WindowEvent& event) {
    switch (event.event) {
        case SDL_WINDOWEVENT_SIZE_CHANGED: FitPicture(); break;
        case SDL_WINDOWEVENT_MINIMIZED: Application::SetPaused(true); break;
        case SDL_WINDOWEVENT_RESTORED: Application::SetPaused(false); break;
        case SDL_WINDOWEVENT_FOCUS_LOST:
        case SDL_WINDOWEVENT_FOCUS_GAINED:
            // SDL still counts the button as down, but the desktop says it is up: the release went
            // to another window.
            Get().isButtonStale = (SDL_GetMouseState(nullptr, nullptr) & SDL_BUTTON_LMASK) && !IsButtonReallyDown();
            // The button may come up where this window hears nothing of it, or has come up there.
            if (event.event == SDL_WINDOWEVENT_FOCUS_LOST || Get().isButtonStale)
                Input::InjectTouch(MouseFinger, Input::PointerPosition(), TouchPhase::Canceled);
            // The touch is cancelled above in any case; only the pause or sound that may hang on
            // focus is left to this setting.
            if (Application::HeedsFocus()) Application::SetFocus(event.event == SDL_WINDOWEVENT_FOCUS_GAINED);
            break;
        default: break;
    }
}

void Handle(const SDL_Event& event) {
    const auto touch = [&](int id, Vec2 place, TouchPhase phase) { Input::InjectTouch(id, place, phase); };
    const auto finger = [&](TouchPhase phase) {
        // The remainder brings SDL's 64-bit finger id into an int. Finger places are shares of the
        // window from 0 to 1 with y down.
        touch(int(event.tfinger.fingerId % 1000),
              {event.tfinger.x * float(Screen::Width()), (1 - event.tfinger.y) * float(Screen::Height())}, phase);
    };
    switch (event.type) {
        case SDL_QUIT: Application::Quit(); break;
        case SDL_WINDOWEVENT: HandleWindow(event.window); break;
        case SDL_MOUSEMOTION: {
            const Vec2 place = ToPicture(float(event.motion.x), float(event.motion.y));
            Input::InjectPointer(place);
            // Without the button held the mouse only points; it moves a touch just while it is
            // pressed.
            if (event.motion.state & SDL_BUTTON_LMASK) touch(MouseFinger, place, TouchPhase::Moved);
            break;
        }
        case SDL_MOUSEBUTTONDOWN:
        case SDL_MOUSEBUTTONUP:
            if (event.button.button != SDL_BUTTON_LEFT) break;
            // If the press was missed, it is made up for first, so that the end of a touch follows
            // a beginning.
            if (event.type == SDL_MOUSEBUTTONUP) PressStaleButton();
            touch(MouseFinger, ToPicture(float(event.button.x), float(event.button.y)),
                  event.type == SDL_MOUSEBUTTONDOWN ? TouchPhase::Began : TouchPhase::Ended);
            break;
        case SDL_FINGERDOWN: finger(TouchPhase::Began); break;
        case SDL_FINGERMOTION: finger(TouchPhase::Moved); break;
        case SDL_FINGERUP: finger(TouchPhase::Ended); break;
        case SDL_TEXTINPUT: Input::InjectText({event.text.text, Key::None}); break;
        case SDL_KEYDOWN:
        case SDL_KEYUP:
            // Repeats of a held key count only while text is edited, as for deleting several
            // letters; elsewhere a key goes down once.
            if (!event.key.repeat || Input::IsEditing())
                if (const Key key = KeyOf(event.key.keysym); key != Key::None)
                    Input::InjectKey(key, event.type == SDL_KEYDOWN);
            break;
        default: break;
    }
}

// With its title, beside the panels of the desktop.
bool FitsOnScreen(ScreenSize size) {
    constexpr int TitleHeight = 40;
    SDL_Rect free;
    // If the desktop does not tell its free space, the size is taken to fit, and OpenAny leaves
    // the window as it is.
    return SDL_GetDisplayUsableBounds(0, &free) != 0 || (size.width <= free.w && size.height + TitleHeight <= free.h);
}

// The library of X ends the program in the middle of a frame when its display goes: after this.
void FinishBeforeDisplayGoes() {
    // RTLD_NOLOAD finds the library only if it is in the program already, so nothing here makes X
    // necessary.
    void* const library = dlopen("libX11.so.6", RTLD_LAZY | RTLD_NOLOAD);
    void* const place = library ? dlsym(library, "XSetIOErrorHandler") : nullptr;
    if (!place) return;
    reinterpret_cast<void* (*)(int (*)(void*))>(place)([](void*) {
        // The game finishes before the flush, so that preferences changed by finishing are written
        // too.
        Game::Finish();
        return int(!Preferences::Flush());
    });
}

}  // namespace

bool Window::Open(const std::string& title, ScreenSize size) { return OpenAny(title, size, false); }
bool Window::OpenHidden(ScreenSize size) {
    // Has to be set before SDL starts its video part in OpenAny, which also reads it to tell a
    // wanted driver from a fallback.
    setenv("SDL_VIDEODRIVER", "offscreen", 1);
    return OpenAny("", size, true);
}

// Each step needs the one before it, and fail may be called after any of them, as Close only takes
// down what is there.
bool Window::OpenAny(const std::string& title, ScreenSize size, bool isHidden) {
    const auto fail = [] {
        // Read before Close, whose SDL calls could replace the message.
        Log::Error(std::string("No picture can be drawn: ") + SDL_GetError());
        Close();
        return false;
    };
    // Fingers and mouse both reach Input as touches. If SDL also turned one into the other, a
    // single press would arrive twice.
    SDL_SetHint(SDL_HINT_TOUCH_MOUSE_EVENTS, "0");
    SDL_SetHint(SDL_HINT_MOUSE_TOUCH_EVENTS, "0");
    // SDL then leaves interrupt and termination signals to the program instead of turning them
    // into SDL_QUIT.
    SDL_SetHint(SDL_HINT_NO_SIGNAL_HANDLERS, "1");
    if (SDL_InitSubSystem(SDL_INIT_VIDEO) != 0) return fail();
    // SDL falls back to a window that nobody sees.
    const std::string_view driver = SDL_GetCurrentVideoDriver();
    if (!isHidden && !std::getenv("SDL_VIDEODRIVER") && (driver == "offscreen" || driver == "dummy")) {
        // Gives fail a message to log, as SDL itself sees no error here.
        SDL_SetError("There is no display");
        return fail();
    }
    // SDL reads these attributes when it makes the window and context, so they come before both.
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_PROFILE_MASK, SDL_GL_CONTEXT_PROFILE_ES);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MAJOR_VERSION, 3);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MINOR_VERSION, 0);
    for (const auto part : {SDL_GL_RED_SIZE, SDL_GL_GREEN_SIZE, SDL_GL_BLUE_SIZE, SDL_GL_STENCIL_SIZE})
        SDL_GL_SetAttribute(part, 8);
    SDL_GL_SetAttribute(SDL_GL_DEPTH_SIZE, 24);
    const int flags =
        SDL_WINDOW_OPENGL | (isHidden ? SDL_WINDOW_HIDDEN : SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI);
    Get().window = SDL_CreateWindow(title.c_str(), SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED, size.width,
                                    size.height, Uint32(flags));
    if (!Get().window) return fail();
    // Maximised, the window gets the size the desktop has room for.
    if (!isHidden && !FitsOnScreen(size)) SDL_MaximizeWindow(Get().window);
    Get().context = SDL_GL_CreateContext(Get().window);
    if (!Get().context) {
        // The old message is copied first, because SDL_SetError writes to the place that
        // SDL_GetError points to.
        SDL_SetError("The graphics driver offers no OpenGL ES 3.0 (%s)", std::string(SDL_GetError()).c_str());
        return fail();
    }
    if (driver == "x11") FinishBeforeDisplayGoes();
    if (driver == "wayland") SDL_GL_SetSwapInterval(0);  // else the game stands still while nobody sees its window
    Get().isHidden = isHidden;
    // Only once the context is current, and from here on IsOpen is true.
    Get().painter = std::make_unique<Painter>();
    if (!isHidden) Quality::SetSceneScale(gl::HasCard() ? 2 : 0.75f);
    const ScreenSize drawable = isHidden ? size : DrawableSize();
    Screen::SetSize(drawable.width, drawable.height);
    // SDL can start with text input switched on; it should wait until something is typed into.
    SetTyping(false);
    // A static is initialised once, so Draw is hooked in a single time, however often a window is
    // opened.
    static const int entered = (Game::InPhase(Phase::PICTURE, &Draw), 0);
    static_cast<void>(entered);
    return true;
}

Window::Card Window::GetCard() {
    if (!IsOpen()) return {};
    const auto text = [](GLenum what) {
        const auto* found = reinterpret_cast<const char*>(glGetString(what));
        // glGetString can return null, which a string must not be made from.
        return std::string(found ? found : "");
    };
    Card card{text(GL_RENDERER), text(GL_VENDOR), text(GL_VERSION)};
    glGetIntegerv(GL_MAX_TEXTURE_SIZE, &card.maxTextureSize);
    return card;
}

std::vector<Window::Shader> Window::Shaders() {
    std::vector<Shader> shaders;
    for (const gl::Program* program : gl::Program::All()) shaders.push_back({program->Name(), program->MemoryBytes()});
    return shaders;
}

bool Window::IsOpen() { return Get().painter != nullptr; }

void Window::Close() {
    // The painter goes first, while the context for its graphics objects still exists, then the
    // context, then its window. The exchanges leave null behind, so a second Close does not free
    // them twice.
    Get().painter.reset();
    if (Get().context) SDL_GL_DeleteContext(std::exchange(Get().context, nullptr));
    if (Get().window) SDL_DestroyWindow(std::exchange(Get().window, nullptr));
    SDL_QuitSubSystem(SDL_INIT_VIDEO);
}

void Window::PumpEvents() {
    if (!Get().window) return;
    SDL_Event event;
    while (SDL_PollEvent(&event)) Handle(event);
    const bool isPointedAt = SDL_GetKeyboardFocus() && SDL_GetMouseFocus();  // else the press is another window's
    // After a missed release SDL takes the button for still held and reports no new press. So the
    // desktop is asked once the events are through, and the press is made up for.
    if (Get().isButtonStale && isPointedAt && IsButtonReallyDown()) PressStaleButton();
}

std::unique_ptr<Texture> Window::ReadPicture() { return IsOpen() ? Get().painter->ReadPicture() : nullptr; }

void Window::SetDraws(bool draws) { Get().draws = draws; }

void Window::SetPictureSize(ScreenSize size) {
    // The exact size holds until the window changes; then FitPicture keeps the shorter side only
    // and takes the proportions from the window.
    Get().pictureLines = std::min(size.width, size.height);
    Screen::SetSize(size.width, size.height);
}
void Window::SetIcon(const Texture& picture) {
    SDL_Surface* const icon =
        SDL_CreateRGBSurfaceWithFormat(0, picture.Width(), picture.Height(), 32, SDL_PIXELFORMAT_RGBA32);
    if (!icon) return;
    // Four bytes for each pixel, so the picture must be of Kind::COLOURS.
    const size_t row = size_t(picture.Width()) * 4;
    // Textures begin with the lowest row, SDL's surfaces with the top one, so row 0 of the icon is
    // the last of the picture. The surface's rows may be longer than the pixels need, hence pitch.
    for (int y = 0; y < picture.Height(); ++y)
        std::copy_n(&picture.Bytes()[size_t(picture.Height() - 1 - y) * row], row,
                    static_cast<uint8_t*>(icon->pixels) + y * icon->pitch);
    SDL_SetWindowIcon(Get().window, icon);
    SDL_FreeSurface(icon);
}
void Window::SetFullScreen(bool fullScreen) {
    // The desktop's resolution stays as it is; the window's new size reaches FitPicture as an
    // event.
    if (Get().window && !Get().isHidden)
        SDL_SetWindowFullscreen(Get().window, fullScreen ? SDL_WINDOW_FULLSCREEN_DESKTOP : 0);
}
void Window::SetVerticalSync(int count) {
    // Counts above 1 become 1, and negative ones 0, as SDL gives -1 a meaning of its own.
    if (Get().context) SDL_GL_SetSwapInterval(std::clamp(count, 0, 1));
}
void Window::SetSleeps(bool sleeps) {
    if (!Get().window) return;
    if (sleeps) SDL_EnableScreenSaver();
    else SDL_DisableScreenSaver();
}
void Window::Copy(const char* text) {
    if (Get().window) SDL_SetClipboardText(text);
}
void Window::SetTyping(bool types) {
    if (!Get().window) return;
    // SDL_TEXTINPUT events, which Handle passes on, come only while this is on.
    if (types) SDL_StartTextInput();
    else SDL_StopTextInput();
}
