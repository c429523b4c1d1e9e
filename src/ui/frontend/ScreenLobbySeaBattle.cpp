#include "ui/frontend/ScreenLobbySeaBattle.h"

DESCRIBE(ScreenLobbySeaBattle, ScreenBaseProject<ScreenLobbySeaBattle>)
