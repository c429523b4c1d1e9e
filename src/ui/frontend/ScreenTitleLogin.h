// The title.
#pragma once

#include "presentation/screens/ScreenBaseProject.h"

class ScreenTitleLogin : public ScreenBaseProject<ScreenTitleLogin> {
    DESCRIBED(ScreenTitleLogin)
};
