// What rolls down the race track at the runners.
#pragma once

#include "islands/traps/ObstacleBall.h"

class AudioSource;

// It is gone after its time, as those on islands, or once it has fallen into the sea.
class Ball : public ObstacleBall {
    DESCRIBED(Ball)
public:
    void EachFrame() override;
    void OnDestruction() override;

private:
    Ref<AudioSource> _audioLoopSource;  // authored: its rolling
};
