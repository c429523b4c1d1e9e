// Not built yet: who takes part in the next battle.
#pragma once

#include "presentation/screens/ScreenBaseProject.h"

class ScreenLobbySeaBattle : public ScreenBaseProject<ScreenLobbySeaBattle> {
    DESCRIBED(ScreenLobbySeaBattle)
};
