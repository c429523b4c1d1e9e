// Groups of sounds, and how loud they are.
#pragma once

#include <map>
#include <string>
#include <vector>

#include "runtime/core/DataAsset.h"

class Mixer;

// An output for sources, compared by identity. In files "Mixer#Music": asset and group.
class MixerGroup : public Resource {
public:
    MixerGroup(const Ref<Mixer>& mixer, std::string name) : _mixer(mixer), _group(std::move(name)) {}
    const std::string& GroupName() const { return _group; }
    float Gain() const;  // with those of all groups above

private:
    Ref<Mixer> _mixer;
    std::string _group;
};

// Volumes are parameters in decibels; they read back as they were written.
class Mixer : public DataAsset {
    DESCRIBED(Mixer)
public:
    struct Group {
        DESCRIBED(Group)
        std::string name, parent, parameter;
        float start = 0;
    };

    bool HasGroup(const std::string& name) const;
    MixerGroup* GetGroup(const std::string& name) const;
    void SetParameter(const std::string& name, float decibels);
    float Parameter(const std::string& name) const;
    float GainOf(const std::string& group) const;  // silence from -80 dB down, no upper limit
    void OnLoaded() override;

private:
    std::vector<Group> _groups;
    std::map<std::string, float> _parameters;
    mutable std::map<std::string, Ref<MixerGroup>> _made;
};
