// Not built yet: what one sees of a runner. So far he only knows where he is on the track.
#pragma once

#include <optional>

#include "actors/ActorVisualProject.h"
#include "race/TrackDataCollector.h"

class ActorVisualCharacter : public ActorVisualProject {
    DESCRIBED(ActorVisualCharacter)
public:
    // Of the player of this machine, or none.
    static ActorVisualCharacter* FindLocalPlayerCharacterVisual();

    void SetUpTrackData();  // when he is given to somebody
    TrackDataCollector* _pTrackData() { return _trackData ? &*_trackData : nullptr; }

    void EachFrame() override;

private:
    std::optional<TrackDataCollector> _trackData;
};
