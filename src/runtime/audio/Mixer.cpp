/*
 * Works out the loudness of sound groups by climbing from a group through its parents and
 * multiplying their gains. OnLoaded enters each group's parameter with its starting value, and
 * only names entered there can be set or read later. MixerGroup is the handle that sources hold,
 * and it asks its mixer anew at each call.
 */
#include "runtime/audio/Mixer.h"

#include <cmath>

#include "runtime/core/Log.h"

DESCRIBE(Mixer::Group, void, name, parent, parameter, start)
DESCRIBE(Mixer, DataAsset, _groups)

bool Mixer::HasGroup(const std::string& name) const {
    return std::any_of(_groups.begin(), _groups.end(), [&](const Group& group) { return group.name == name; });
}

// Each group is made once: by the resources, or here for a mixer that is not packaged.
MixerGroup* Mixer::GetGroup(const std::string& name) const {
    if (!HasGroup(name)) return nullptr;
    // Goes through the resources, so that files and code naming the same group get the same
    // object.
    if (!Name().empty()) return Resources::Load<MixerGroup>(Name() + "#" + name);
    Ref<MixerGroup>& made = _made[name];
    if (!made) made = Resources::Make<MixerGroup>(const_cast<Mixer*>(this), name);
    return made.Get();
}

static const int kind =
    (Resources::AddKind<MixerGroup>(
         "data", ".json",
         [](const std::filesystem::path& file, const std::string& part) -> std::unique_ptr<MixerGroup> {
             // Turns the file back into an asset name: "menu/Main.json" below the data folder
             // becomes "menu/Main".
             const auto path = std::filesystem::relative(file, Resources::Folder() / "data");
             Mixer* mixer = Resources::Load<Mixer>((path.parent_path() / path.stem()).string());
             return mixer && mixer->HasGroup(part) ? std::make_unique<MixerGroup>(mixer, part) : nullptr;
         }),
     0);

float MixerGroup::Gain() const { return _mixer ? _mixer->GainOf(_group) : 1; }

void Mixer::OnLoaded() {
    // Where groups share a parameter, the last one's start counts.
    for (const Group& group : _groups) _parameters[group.parameter] = group.start;
}

void Mixer::SetParameter(const std::string& name, float decibels) {
    const auto found = _parameters.find(name);
    if (found == _parameters.end()) return Log::Error("The mixer has no parameter \"" + name + "\"");
    // NaN is dropped and the old value stays, as it would pass the -80 test and spoil the whole
    // product.
    if (!std::isnan(decibels)) found->second = decibels;
}
float Mixer::Parameter(const std::string& name) const {
    const auto found = _parameters.find(name);
    if (found != _parameters.end()) return found->second;
    Log::Error("The mixer has no parameter \"" + name + "\"");
    return 0;
}

float Mixer::GainOf(const std::string& name) const {
    float gain = 1;
    const std::string* next = &name;
    // The bound ends the climb even if parents form a circle. Otherwise it ends at a name no group
    // bears.
    for (size_t depth = 0; depth <= _groups.size(); ++depth) {
        const auto group =
            std::find_if(_groups.begin(), _groups.end(), [&](const Group& g) { return g.name == *next; });
        if (group == _groups.end()) break;
        const float decibels = Parameter(group->parameter);
        // -20 dB is a factor of 0.1, so a group and its parent both at -20 give 0.01.
        gain *= decibels <= -80 ? 0 : std::pow(10.f, decibels / 20);
        next = &group->parent;
    }
    return gain;
}
