// The front door of all sound: effects by the id of their group, music, and the player's volumes.
#pragma once

#include "engine/core/InitialisationObject.h"
#include "runtime/audio/AudioSource.h"

class SoundFacadeSoundEffectInfo;

// How a sound is played, besides its group and place.
struct SoundRequest {
    float delay = 0;  // real seconds
    Callback<void(SoundFacadeSoundEffectInfo&)> onCompletedAction;
    std::string tagName;
    std::string spawnBehaviour = "SoundSpawnBehaviourBase";
};

// A start-up job. Ask _pExists first: the game runs without it, too.
class SoundFacade : public InitialisationObject {
    DESCRIBED(SoundFacade)
public:
    static Ref<SoundFacade> _pInstance() { return _instance; }
    static bool _pExists() { return bool(_instance); }

    // Each answers the source that plays, or none. Looping ones play until they are stopped.
    Ref<AudioSource> PlayOneShotSFX(const std::string& soundGroupID, const SoundRequest& request = {});
    Ref<AudioSource> PlayOneShotSFX(const std::string& soundGroupID, Vec3 location, const SoundRequest& request = {});
    Ref<AudioSource> PlayOneShotSFX(const std::string& soundGroupID, const Ref<Transform>& followTarget,
                                    const SoundRequest& request = {});
    Ref<AudioSource> PlayLoopingSFX(const std::string& soundGroupID, const SoundRequest& request = {});
    Ref<AudioSource> PlayLoopingSFX(const std::string& soundGroupID, Vec3 location, const SoundRequest& request = {});
    Ref<AudioSource> PlayLoopingSFX(const std::string& soundGroupID, const Ref<Transform>& followTarget,
                                    const SoundRequest& request = {});
    void StopLoopingAudioByAudioSource(const Ref<AudioSource>& source);

private:
    static inline Ref<SoundFacade> _instance;
};
