// Plays the music of the arena in which the player sails.
#pragma once

#include "runtime/core/Component.h"

// Stands in the front end's scene and in those of matches.
class BackgroundMusic : public Component {
    DESCRIBED(BackgroundMusic)
public:
    static const Ref<BackgroundMusic>& _pInstance() { return _instance; }

    // That of the weekly event's arena, or of the one on the trophy road.
    void SetBackgroundMusic(bool isEvent, float crossFadeTime);

    void OnCreation() override;

private:
    static inline Ref<BackgroundMusic> _instance;
};
