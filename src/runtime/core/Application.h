// The program as the system sees it.
#pragma once

class Application {
public:
    static void Quit();  // at the end of the frame
    static bool IsQuitting();
    static bool IsPlaying();  // false in tools
    // Nobody looks, as in simulations: components that are only for the eye rest. To be said before the game starts.
    static void RunUnseen() { _isUnseen = true; }
    static bool IsUnseen() { return _isUnseen; }

    // Reported by the window, or by hand; components get their notices in the next frame.
    static void SetPaused(bool paused);
    static bool IsPaused();
    static void SetFocus(bool focused);
    static bool HasFocus();
    // Whether the window reports its focus: off for several windows on one machine.
    static void HeedFocus(bool on);
    static bool HeedsFocus();

private:
    static inline bool _isUnseen = false;
};
