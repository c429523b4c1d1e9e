// Not built yet: shows while a room is looked for.
#pragma once

#include "presentation/screens/ScreenBaseProject.h"

class ScreenMpFrontEnd : public ScreenBaseProject<ScreenMpFrontEnd> {
    DESCRIBED(ScreenMpFrontEnd)
public:
    void AbortLoad() {}
    void _pNetworkSceneToLoad(const std::string& /*sceneName*/) {}  // once in a room
};
