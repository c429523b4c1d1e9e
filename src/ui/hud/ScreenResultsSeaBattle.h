// Not built yet: who came where in the battle.
#pragma once

#include "presentation/screens/ScreenBaseProject.h"

class ScreenResultsSeaBattle : public ScreenBaseProject<ScreenResultsSeaBattle> {
    DESCRIBED(ScreenResultsSeaBattle)
};
