// Lets the game begin in the middle: in a scene that is played in a room.
#pragma once

#include "runtime/core/Component.h"

// Stands before everything that belongs to the match. When nothing has been there before, it brings what the title would
// have brought, a room of the player's own, and bots for all other places.
class OwnRoom : public Component {
    DESCRIBED(OwnRoom)
public:
    void OnCreation() override;
    void OnActivation() override;

private:
    Routine Open();

    bool _isNeeded = false;
};
