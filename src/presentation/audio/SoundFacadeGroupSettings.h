// The volume of a group of the mixer: the player's own, times what the game adds for a while.
#pragma once

#include <memory>
#include <string>
#include <vector>

#include "runtime/audio/Mixer.h"
#include "runtime/core/Callback.h"

class SoundFacadeGroupSettings {
public:
    // A factor on the group's volume, from its adding to its removal.
    class VolumeMultiplier : public Referable {
    public:
        float _pVolume() const { return _volume; }
        void _pVolume(float volume) {
            _volume = volume;
            _OnVolumeChanged();
        }

    private:
        friend class SoundFacadeGroupSettings;

        float _volume = 1;
        Callback<void()> _OnVolumeChanged;
    };

    SoundFacadeGroupSettings(const Ref<Mixer>& mixer, std::string exposedParameterName)
        : _mixer(mixer), _groupVolumeExposedParameterName(std::move(exposedParameterName)) {}
    SoundFacadeGroupSettings(const SoundFacadeGroupSettings&) = delete;  // multipliers know their group

    bool _pMute() const { return _mute; }
    void _pMute(bool mute);
    float _pVolume() const { return _volume; }  // linear
    void _pVolume(float volume);
    float _pEffectiveVolumeDB() const;

    Ref<VolumeMultiplier> AddVolumeMultiplier(float volume = 1);
    void RemoveVolumeMultiplier(const Ref<VolumeMultiplier>& multiplier);

private:
    void ApplyEffectiveVolumeToMixer() const;

    bool _mute = false;
    float _volume = 1;
    Ref<Mixer> _mixer;
    std::string _groupVolumeExposedParameterName;
    std::vector<std::unique_ptr<VolumeMultiplier>> _activeVolumeMultipliers;
};
