// The game, frame by frame, and four pictures of it a second.
#pragma once

#include <string>

#include "runtime/core/Time.h"

class Film {
public:
    static bool Open(const std::string& folder);  // for 1280 x 720; false: nothing can be drawn here
    static void Keep(bool on);                    // off: what goes on isn't worth a picture
    static int _pPictures() { return _pictures; }

    static void Step();  // the game by one frame
    // Steps until then. False: it has not come.
    template <class Condition>
    static bool Until(float seconds, Condition isSo) {
        for (const double end = Time::Now() + seconds; !isSo(); Step())
            if (Time::Now() > end) return false;
        return true;
    }
    static void Wait(float seconds) {
        Until(seconds, [] { return false; });
    }

private:
    static inline std::string _folder;  // none: no pictures
    static inline int _pictures = 0;
    static inline bool _keeps = true;
    static inline float _next = 0;  // real seconds: big moments are slow
};
