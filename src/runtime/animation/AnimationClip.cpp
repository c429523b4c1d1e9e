/*
 * Reads clips from JSON and applies them to objects. Reading sorts keys and events by time, which
 * the search in `At` and the playhead's walk through the events rely on. A `BoundClip` looks up
 * the target of each track once, when it is made; `Write` then takes the numbers of each track at
 * a time and hands them to the channel with the same index. Events go another way: the player
 * passes them to `RaiseAnimationEvent`, which calls the operation on the object's own components.
 */
#include "runtime/animation/AnimationClip.h"

#include <algorithm>

#include "runtime/core/JsonNode.h"
#include "runtime/core/Log.h"
#include "runtime/core/Maths.h"
#include "runtime/core/SceneObject.h"
#include "runtime/core/ValueFiles.h"

// ---- reading ----

namespace {

using Track = AnimationClip::Track;

// Fills only the places it has numbers for, so the caller passes zeros: true gives {1, 0, 0, 0}
// and [1, 2] gives {1, 2, 0, 0}. False for an empty list or one of more than four.
bool ReadNumbers(const JsonNode& node, Floats& numbers) {
    if (node.GetKind() == JsonNode::Kind::Boolean) numbers[0] = node.Boolean();
    else if (node.IsNumber()) numbers[0] = float(node.Number());
    else if (const auto colour = TryParse<Colour>(node.Text())) numbers = {colour->r, colour->g, colour->b, colour->a};
    else if (node.Count() == 0 || node.Count() > numbers.size()) return false;
    else
        for (size_t i = 0; i < node.Count(); ++i) numbers[i] = float(node.Element(i)->Number());
    return true;
}

std::optional<Track> ReadTrack(const JsonNode& node, ReadContext& context) {
    static const std::map<std::string, Channel::Kind> kinds = {{"position", Channel::Kind::Position},
                                                               {"rotation", Channel::Kind::Rotation},
                                                               {"scale", Channel::Kind::Scale},
                                                               {"active", Channel::Kind::Active}};
    Track track;
    const auto object = node.Member("object"), value = node.Member("value"), keys = node.Member("keys"),
               step = node.Member("step");
    if (!value || !keys) {
        context.Warn("a track needs \"value\" and \"keys\"");
        return std::nullopt;
    }
    if (object) track.object = object->Text();
    track.value = value->Text();
    track.isStepped = step && step->Boolean();
    if (const auto kind = kinds.find(track.value); kind != kinds.end()) track.kind = kind->second;
    else {
        // The first dot parts component and member: "Light.intensity" gives "Light" and
        // "intensity". Without a dot the whole text becomes the component and the value is left
        // empty; the `min` keeps the + 1 from wrapping to 0 there.
        const size_t dot = track.value.find('.');
        track.kind = Channel::Kind::Member;
        track.component = track.value.substr(0, dot);
        track.value.erase(0, std::min(dot, track.value.size() - 1) + 1);
    }
    for (const auto& key : keys->Elements()) {
        Floats numbers{};
        if (key->Count() == 2 && ReadNumbers(*key->Element(1), numbers))
            track.keys.emplace_back(float(key->Element(0)->Number()), numbers);
        else context.Warn("a key is [time, value]");
    }
    // Stable, so two keys at the same time keep their order and make a jump: up to that time the
    // value nears the first, from then on it starts at the second.
    std::stable_sort(track.keys.begin(), track.keys.end(),
                     [](const auto& a, const auto& b) { return a.first < b.first; });
    // `At` reads the first key unasked, so a track without keys must not get through.
    return track.keys.empty() ? std::nullopt : std::optional(track);
}

// The JSON kind decides the type that the operation is given: a double is narrowed to float, and
// whatever has no case of its own is read as a whole number.
Value ReadArgument(const JsonNode& node) {
    switch (node.GetKind()) {
        case JsonNode::Kind::Boolean: return node.Boolean();
        case JsonNode::Kind::String: return node.Text();
        case JsonNode::Kind::Double: return float(node.Double());
        default: return int32_t(node.Whole());
    }
}

}  // namespace

std::unique_ptr<AnimationClip> AnimationClip::Read(const std::string& name, const JsonNode& node,
                                                   const std::string& file) {
    ReadContext context(file);
    context.object = name;
    auto clip = std::make_unique<AnimationClip>();
    clip->name = name;
    // Must be known before the events, which are clamped to it: with a length of 0.5 an event at
    // 0.7 moves to 0.5. Without a length they all land at 0.
    if (const auto length = node.Member("length")) clip->length = std::max(0.f, float(length->Number()));
    if (const auto loop = node.Member("loop")) clip->isLoop = loop->Boolean();
    if (const auto tracks = node.Member("tracks"))
        for (const auto& entry : tracks->Elements())
            if (auto track = ReadTrack(*entry, context)) clip->tracks.push_back(std::move(*track));
    if (const auto events = node.Member("events"))
        for (const auto& entry : events->Elements()) {
            if (entry->Count() < 2) context.Warn("an event is [time, operation] or [time, operation, value]");
            else
                clip->events.push_back({std::clamp(float(entry->Element(0)->Number()), 0.f, clip->length),
                                        entry->Element(1)->Text(),
                                        entry->Count() > 2 ? ReadArgument(*entry->Element(2)) : Value()});
        }
    std::stable_sort(clip->events.begin(), clip->events.end(),
                     [](const auto& a, const auto& b) { return a.time < b.time; });
    return clip;
}

// ---- playing ----

Floats AnimationClip::Track::At(float time) const {
    // Finds the first key later than the time. Before the first key and after the last one the
    // nearest value holds. Between 10 at 0 s and 20 at 2 s, the time 0.5 gives the factor 0.25 and
    // so 12.5. The divisor cannot be 0, because the next key is later than the time and the one
    // before it is not.
    const auto next =
        std::upper_bound(keys.begin(), keys.end(), time, [](float t, const auto& key) { return t < key.first; });
    if (next == keys.begin()) return keys.front().second;
    if (next == keys.end() || isStepped) return next[-1].second;
    return Mix(next[-1].second, next->second, (time - next[-1].first) / (next->first - next[-1].first));
}

BoundClip::BoundClip(const AnimationClip& clip, SceneObject& object) : _clip(clip) {
    for (const Track& track : clip.tracks) {
        Transform* const target =
            track.object.empty() ? &object.transform() : object.transform().FindChild(track.object);
        Channel channel;
        if (target && track.kind != Channel::Kind::Member) channel = Channel(track.kind, *target);
        else if (target) {
            const Type* type = Type::Find(track.component);
            Component* component = type ? target->Object().NthComponent(*type, 0) : nullptr;
            if (component) channel = Channel::OfMember(*component, track.value);
        }
        if (!channel)
            Log::Warning("The clip \"" + clip.name + "\" finds no " + track.component +
                             (track.component.empty() ? "" : ".") + track.value + " on \"" + track.object + "\"",
                         &object);
        // Added even when nothing was found: `Write` pairs channels and tracks by index, and skips
        // the empty ones.
        _channels.push_back(channel);
    }
}

void BoundClip::Write(float time, float weight) const {
    if (!_clip || weight <= 0) return;
    for (size_t i = 0; i < _channels.size(); ++i) {
        const Channel& channel = _channels[i];
        if (!channel) continue;
        const Floats numbers = _clip->tracks[i].At(time);
        // At full weight the present value is not read at all, so nothing of it remains.
        if (weight >= 1) channel.Write(numbers);
        else channel.Blend(numbers, weight);
    }
}

bool RaiseAnimationEvent(const AnimationClip::Event& event, SceneObject& object) {
    // Collected before the first call, because a handler may add or remove components of this
    // object. For the same reason each one is checked again just before its turn.
    std::vector<Ref<Component>> components;
    for (const auto& component : object.Components())
        if (component->DescribedClass().FindOperation(event.operation)) components.push_back(*component);
    for (const auto& component : components) {
        if (!component || component->IsDoomed()) continue;
        const Operation& operation = *component->DescribedClass().FindOperation(event.operation);
        // At most one value is passed: an operation without parameters gets none, even if the
        // event carries one.
        const std::span<const Value> values(&event.argument, std::min<size_t>(1, operation.ParameterCount()));
        bool fits = true;
        Log::Guarded([&] { fits = operation.Call(PlaceOf(*component), values); }, component.Get());
        if (!fits) Log::Warning("The event \"" + event.operation + "\" has a value that does not fit", component.Get());
    }
    // True as soon as a component had the operation, even if it was skipped or the value did not
    // fit.
    return !components.empty();
}
