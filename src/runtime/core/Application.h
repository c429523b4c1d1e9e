// The program as the system sees it.
#pragma once

class Application {
public:
    static void Quit();  // at the end of the frame
    static bool IsQuitting();
    static bool IsPlaying();  // false in tools

    // Reported by the window, or by hand; components get their notices in the next frame.
    static void SetPaused(bool paused);
    static bool IsPaused();
    static void SetFocus(bool focused);
    static bool HasFocus();
    // Whether the window reports its focus: off for several windows on one machine.
    static void HeedFocus(bool on);
    static bool HeedsFocus();
};
