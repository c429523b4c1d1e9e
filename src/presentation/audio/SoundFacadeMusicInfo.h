// A group of music: the game plays it by name and hears one of its clips.
#pragma once

#include <string>
#include <vector>

#include "runtime/audio/AudioClip.h"
#include "runtime/core/Describe.h"

class SoundFacadeMusicInfo : public Referable {
    DESCRIBED(SoundFacadeMusicInfo)
public:
    const std::string& _pMusicGroupName() const { return musicGroupName; }
    float _pVolume() const { return volume; }
    float _pPan() const { return pan; }
    // In the player's language.
    std::string _pTrackTitle() const;
    std::string _pTrackArtist() const;
    Ref<AudioClip> GetClip() const;

private:
    std::string musicGroupName;
    std::vector<Ref<AudioClip>> audioClips;
    std::vector<std::string> resourceLoadedAudioClips;  // when there are none above: loaded when they are chosen
    float volume = 1, pan = 0;
    std::string _trackTitleNode, _trackArtistNode;  // keys of texts
};
