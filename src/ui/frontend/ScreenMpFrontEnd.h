// Not built yet: shows while a room is looked for.
#pragma once

#include "presentation/screens/ScreenBaseProject.h"

class ScreenMpFrontEnd : public ScreenBaseProject<ScreenMpFrontEnd> {
    DESCRIBED(ScreenMpFrontEnd)
public:
    void AbortLoad() {}
};
