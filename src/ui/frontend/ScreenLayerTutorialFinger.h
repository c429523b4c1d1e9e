// Not built yet: a finger that shows where to tap.
#pragma once

#include "presentation/screens/ScreenBaseProject.h"

class ScreenLayerTutorialFinger : public ScreenBaseProject<ScreenLayerTutorialFinger> {
    DESCRIBED(ScreenLayerTutorialFinger)
public:
    static void ShowFinger(Vec3 /*position*/) {}  // in the world
    void StopSlideAnim() {}
    void CloseScreen() { EndFlow(); }

protected:
    bool _pDoConfigureScreenLayerFrontEndCommon() const override { return false; }
};
