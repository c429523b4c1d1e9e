// How values of an object and of those below it change over time, and what happens meanwhile.
#pragma once

#include <memory>
#include <string>
#include <vector>

#include "runtime/animation/Channel.h"
#include "runtime/core/Resources.h"

class JsonNode;

// { "length": 0.5, "loop": true, "tracks": [ { "object": "Model", "value": "scale", "keys": [ [0, [1, 1, 1]] ] } ],
//   "events": [ [0.1, "OnAnimTrigPop", 3] ] }
class AnimationClip : public Resource {
public:
    // Straight lines between the keys, or jumps.
    struct Track {
        std::string object;     // path below the animated one
        std::string component;  // for members
        std::string value;
        Channel::Kind kind = Channel::Kind::None;
        bool isStepped = false;
        std::vector<std::pair<float, Floats>> keys;  // by time

        Floats At(float time) const;
    };
    // Calls an operation of the components beside the player.
    struct Event {
        float time;
        std::string operation;
        Value argument;
    };

    std::string name;
    float length = 0;
    bool isLoop = false;
    std::vector<Track> tracks;
    std::vector<Event> events;  // by time

    static std::unique_ptr<AnimationClip> Read(const std::string& name, const JsonNode& node, const std::string& file);
};

// A clip's tracks, found on an object.
class BoundClip {
public:
    BoundClip() = default;
    BoundClip(const AnimationClip& clip, SceneObject& object);  // a warning for what is not there

    void Write(float time, float weight = 1) const;  // below 1: blended with the present values

private:
    Ref<const AnimationClip> _clip;
    std::vector<Channel> _channels;  // of its tracks
};

// Where a clip stands.
class Playhead {
public:
    float time = 0;  // within the present pass
    int passes = 0;  // that are complete
    bool isOver = false;

    // Plays again, from where it stands.
    void Begin() {
        passes = 0;
        isOver = false;
        _nextFrom = -1;
    }
    // Moves on and raises the events on the way, each once a pass; none on the way back, when seconds are below 0.
    // `raise(event)` answers whether to go on; `end()` comes when a clip without loop is over, before the events at its
    // very end.
    template <class Raise, class End>
    void Advance(const AnimationClip& clip, bool isLoop, float seconds, Raise&& raise, End&& end);

private:
    template <class End>
    void GoBack(const AnimationClip& clip, bool isLoop, float seconds, End&& end) {
        time -= seconds;
        if (time > 0) return;
        time = isLoop && clip.length > 0 ? clip.length - std::fmod(-time, clip.length) : 0;
        isOver = !isLoop;
        if (isOver) end();
    }

    size_t _next = 0;      // event to come in this pass
    float _nextFrom = -1;  // the time it was found for
};

// Calls an event's operation on all components of the object that have it; false when none has.
bool RaiseAnimationEvent(const AnimationClip::Event& event, SceneObject& object);

template <class Raise, class End>
void Playhead::Advance(const AnimationClip& clip, bool isLoop, float seconds, Raise&& raise, End&& end) {
    if (isOver) return;
    if (seconds < 0) return GoBack(clip, isLoop, -seconds, end);
    if (time != _nextFrom) {  // somebody set it
        _next = 0;
        while (_next < clip.events.size() && clip.events[_next].time < time) ++_next;
    }
    const auto stopAt = [this](float at) { time = _nextFrom = at; };
    while (true) {
        const bool hasEvent = _next < clip.events.size() && clip.events[_next].time <= time + seconds &&
                              (isLoop || clip.events[_next].time < clip.length);
        if (hasEvent) {
            const AnimationClip::Event& event = clip.events[_next++];
            seconds -= std::max(0.f, event.time - time);
            stopAt(std::max(time, event.time));
            if (!raise(event)) return;
        } else if (time + seconds < clip.length) return stopAt(time + seconds);
        else if (isLoop && clip.length > 0) {
            seconds -= clip.length - time;
            ++passes;
            stopAt(0);
            _next = 0;
        } else {
            size_t last = _next;
            stopAt(clip.length);
            isOver = true;
            ++passes;
            end();
            while (last < clip.events.size() && raise(clip.events[last])) ++last;
            return;
        }
    }
}
