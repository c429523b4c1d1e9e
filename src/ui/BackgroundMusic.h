// Plays the music of the arena in which the player sails.
#pragma once

#include "engine/core/ControllerBase.h"

// Stands in the front end's scene and in those of matches.
class BackgroundMusic : public ControllerBase<BackgroundMusic> {
    DESCRIBED(BackgroundMusic)
public:
    // That of the weekly event's arena, or of the one on the trophy road.
    void SetBackgroundMusic(bool isEvent, float crossFadeTime);

protected:
    bool TakesPlaceOf(BackgroundMusic& /*first*/) override { return false; }
};
