// Gives up the line when the game goes to the background, and tells the player afterwards.
#pragma once

#include "runtime/core/Component.h"

class ConnectionLostHelper : public Component {
    DESCRIBED(ConnectionLostHelper)
public:
    void OnPause(bool isPaused) override;
};
