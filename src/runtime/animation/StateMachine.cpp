/*
 * Runs layers of states that decide which clip plays. An update first lets the layers enter their
 * start states or take one change each, then erases the triggers those changes used, and only then
 * moves the playheads, raises events and writes values. Parameters of all kinds are floats in one
 * map, and a missing one counts as 0. Hooks and events run game code in the middle of an update,
 * so Advance and Play compare _resets and look at _isStopped before they go on.
 */
#include "runtime/animation/StateMachine.h"

#include "runtime/core/JsonNode.h"
#include "runtime/core/Log.h"
#include "runtime/core/SceneObject.h"
#include "runtime/core/ValueFiles.h"

DESCRIBE(StateMachine, Animated, _animation, _speed)

namespace {

// One warning for each.
template <class T>
bool IsNew(std::vector<T>& told, const T& thing) {
    if (std::find(told.begin(), told.end(), thing) != told.end()) return false;
    told.push_back(thing);
    return true;
}

}  // namespace

// ---- parameters ----

bool StateMachine::IsKnown(int id) const {
    // Without an animation there is nothing to check against, so no warning is given. SetAnimation
    // keeps _unknown, so an id is warned about once in the life of the machine.
    if (!_animation) return false;
    if (_animation->Parameters().contains(id)) return true;
    if (IsNew(_unknown, id)) Log::Warning("\"" + _animation->Name() + "\" has no such parameter", this);
    return false;
}

void StateMachine::Set(int id, float value) {
    if (IsKnown(id)) _parameters[id] = value;
}
float StateMachine::Get(int id) const {
    const auto found = IsKnown(id) ? _parameters.find(id) : _parameters.end();
    return found == _parameters.end() ? 0 : found->second;
}
void StateMachine::SetTrigger(int id) {
    if (Object().IsActive()) Set(id, 1);
}
void StateMachine::ClearTrigger(int id) { Set(id, 0); }

// ---- life ----

void StateMachine::SetAnimation(Animation* animation) {
    // The hooks are keyed by the addresses of states in the old animation and the layers hold
    // indices into it, so both go with it. Prepare makes new layers at the next update.
    _animation = animation;
    _hooks.clear();
    _layers.clear();
    _parameters.clear();
}

void StateMachine::OnActivation() {
    Animated::OnActivation();
    _isStopped = false;
}

void StateMachine::OnDeactivation() {
    Animated::OnDeactivation();
    Reset();
}

// Puts each layer back before its start state, but keeps its weight and the hook objects. The
// raised _resets tells an Advance or Play further up the stack that the states it worked on are
// gone.
void StateMachine::Reset() {
    ++_resets;
    _parameters.clear();
    for (Layer& layer : _layers) layer = {layer.weight, {}, {}, 0, 0};
}

// Adds just the layers that are missing, with their authored weights, so those that play already
// are left as they are.
void StateMachine::Prepare() {
    for (int i = int(_layers.size()); i < LayerCount(); ++i)
        _layers.push_back({_animation->Layers()[size_t(i)].weight, {}, {}, 0, 0});
}

// Prepares first, as a layer made later would take the authored weight instead. An index out of
// range is ignored.
void StateMachine::SetLayerWeight(int layer, float weight) {
    Prepare();
    if (layer >= 0 && layer < LayerCount()) _layers[size_t(layer)].weight = weight;
}

// ---- what it tells ----

float StateMachine::TimeOf(const Active& active, const MachineState& state) {
    // Passes plus the share of the present one: 3 passes and 0.5 s of a 2 s clip give 3.25.
    // Without a clip a pass lasts 1 s, as it does with `nothing` in Play; a length of 0 is taken
    // as 1, too, against a division by 0.
    const float length = state.clip && state.clip->length > 0 ? state.clip->length : 1;
    return active.head.isOver ? float(active.head.passes) : float(active.head.passes) + active.head.time / length;
}

bool StateMachine::InTransition(int layer) const { return NextState(layer) != 0; }
int StateMachine::CurrentState(int layer) const {
    // _layers is empty before it is prepared, and a layer that has not begun has state -1. Both
    // give 0.
    if (layer < 0 || layer >= int(_layers.size()) || _layers[size_t(layer)].current.state < 0) return 0;
    return _animation->Layers()[size_t(layer)].states[size_t(_layers[size_t(layer)].current.state)].id;
}
int StateMachine::NextState(int layer) const {
    if (layer < 0 || layer >= int(_layers.size()) || _layers[size_t(layer)].next.state < 0) return 0;
    return _animation->Layers()[size_t(layer)].states[size_t(_layers[size_t(layer)].next.state)].id;
}
float StateMachine::StateTime(int layer) const {
    if (!CurrentState(layer)) return 0;
    const Active& current = _layers[size_t(layer)].current;
    return TimeOf(current, _animation->Layers()[size_t(layer)].states[size_t(current.state)]);
}

// ---- an update ----

void StateMachine::Advance(float seconds) {
    if (!_animation || _isStopped) return;
    Prepare();
    const uint32_t resets = _resets;
    // Asked again after calls into game code: a reset leaves the states at -1, which must not
    // become an index.
    const auto goesOn = [&] { return resets == _resets && !_isStopped; };
    for (int i = 0; i < LayerCount() && goesOn(); ++i) {
        if (_layers[size_t(i)].current.state < 0) {
            const int start = _animation->Layers()[size_t(i)].start;
            _layers[size_t(i)].current = Begin(i, start);
            CallHooks(i, start, &StateHook::OnStateEntered);
        }
        const StateChange* change = goesOn() ? FindChange(i) : nullptr;
        if (change) Change(i, *change);
    }
    // Erased after the layers have looked for changes, so one trigger can move several of them in
    // the same update.
    for (const int trigger : std::exchange(_usedTriggers, {})) _parameters.erase(trigger);
    for (int i = 0; i < LayerCount() && goesOn(); ++i) {
        Layer& layer = _layers[size_t(i)];
        const float passed = seconds * _speed;
        if (layer.next.state >= 0) {
            // The blend runs with _speed as well, so a speed of 0 holds it, too. The state that is
            // left writes first and without events, then the entered one writes with its share.
            layer.blended += passed;
            Play(i, layer.current, passed, false);
            if (goesOn()) Play(i, layer.next, passed, true);
            if (!goesOn() || layer.blended < layer.blend) continue;
            // The blend is over. The entered state becomes the current one with its playhead and
            // bound clip, so it goes on without a jump.
            layer.current = std::exchange(layer.next, {});
        } else Play(i, layer.current, passed, true);
    }
}

StateMachine::Active StateMachine::Begin(int layer, int state) {
    const Ref<const AnimationClip>& clip = _animation->Layers()[size_t(layer)].states[size_t(state)].clip;
    return {state, {}, clip ? BoundClip(*clip, Object()) : BoundClip()};
}

// A negative `at` means no test of time; 0.5 waits for half of the first pass. All conditions must
// hold, so an empty list does. A parameter that was never set is 0, and so passes Below 0.1.
bool StateMachine::Holds(const StateChange& change, float stateTime) const {
    if (change.at >= 0 && stateTime < change.at) return false;
    return std::all_of(change.when.begin(), change.when.end(), [this](const StateChange::Condition& condition) {
        const auto found = _parameters.find(condition.parameter);
        const float value = found == _parameters.end() ? 0 : found->second;
        switch (condition.test) {
            case StateChange::Test::IsSet: return value != 0;
            case StateChange::Test::IsNotSet: return value == 0;
            case StateChange::Test::Above: return value > condition.number;
            case StateChange::Test::Below: return value < condition.number;
            case StateChange::Test::Equal: return value == condition.number;
        }
        return false;
    });
}

bool StateMachine::UsesTrigger(const StateChange& change) const {
    return std::any_of(change.when.begin(), change.when.end(), [this](const StateChange::Condition& condition) {
        return _animation->Parameters().at(condition.parameter) == ParameterKind::Trigger;
    });
}

// The first change that holds wins, so the authored order is the priority, with `always` ahead of
// the state's own. The layer must have a current state, which Advance sees to.
const StateChange* StateMachine::FindChange(int layer) const {
    const MachineLayer& authored = _animation->Layers()[size_t(layer)];
    const Layer& playing = _layers[size_t(layer)];
    const float time = StateTime(layer);
    const int present = playing.next.state >= 0 ? playing.next.state : playing.current.state;
    // A lasting condition does not enter its state anew in every frame.
    for (const StateChange& change : authored.always)
        if (Holds(change, time) && (change.to != present || UsesTrigger(change))) return &change;
    // During a blend only the `always` changes can break in; the others wait until it is over.
    if (playing.next.state >= 0) return nullptr;
    for (const StateChange& change : authored.states[size_t(playing.current.state)].next)
        if (Holds(change, time)) return &change;
    return nullptr;
}

void StateMachine::Change(int layer, const StateChange& change) {
    // Noted, not erased, as later layers may still go by the same trigger.
    for (const StateChange::Condition& condition : change.when)
        if (_animation->Parameters().at(condition.parameter) == ParameterKind::Trigger)
            _usedTriggers.push_back(condition.parameter);
    Layer& playing = _layers[size_t(layer)];
    // In the middle of a blend the entered state is the one that is left. Going from A to B and
    // then to C, B becomes the current state at once, its hooks hear that it is left, and C blends
    // in over it.
    const int left = playing.next.state >= 0 ? playing.next.state : playing.current.state;
    if (playing.next.state >= 0) playing.current = std::exchange(playing.next, {});
    Active entered = Begin(layer, change.to);
    playing.blend = change.blend;
    playing.blended = 0;
    (change.blend > 0 ? playing.next : playing.current) = std::move(entered);
    // The hooks come last, so that one which asks the machine finds the new states in place.
    CallHooks(layer, left, &StateHook::OnStateLeft);
    CallHooks(layer, change.to, &StateHook::OnStateEntered);
}

void StateMachine::Play(int index, Active& active, float seconds, bool raisesEvents) {
    const MachineState& state = _animation->Layers()[size_t(index)].states[size_t(active.state)];
    // A state without a clip still has to count passes for `at`, so it plays an empty loop of 1 s.
    static const AnimationClip nothing = [] {
        AnimationClip clip;
        clip.length = 1;
        clip.isLoop = true;
        return clip;
    }();
    const AnimationClip& clip = state.clip ? *state.clip : nothing;
    const uint32_t resets = _resets;
    const float speed = _speed;
    // False once an event has reset or stopped the machine or changed its speed, since `seconds`
    // was worked out with the old speed.
    const auto raise = [&](const AnimationClip::Event& event) {
        if (!raisesEvents) return true;
        if (!RaiseAnimationEvent(event, Object()) && IsNew(_unheard, event.operation))
            Log::Warning("Nothing has the operation \"" + event.operation + "\" of an animation event", this);
        return resets == _resets && !_isStopped && _speed == speed;
    };
    // A speed parameter takes the place of the state's own speed. At 0.5, with a _speed of 2, an
    // update of 0.1 s moves the head by 0.1 s.
    const float factor = state.speedParameter ? Get(state.speedParameter) : state.speed;
    active.head.Advance(clip, clip.isLoop, seconds * factor, raise, [] {});
    if (resets != _resets || _isStopped) return;
    const Layer& layer = _layers[size_t(index)];
    // `blend` is above 0 whenever there is a next state. After 0.1 s of 0.4 s it writes with a
    // quarter of the layer's weight. The last step may go past `blend`, hence the cap at 1.
    const float share = &active == &layer.next ? layer.blended / layer.blend : 1;
    active.clip.Write(active.head.time, layer.weight * std::min(share, 1.f));
}

void StateMachine::CallHooks(int layer, int state, void (StateHook::*hook)(StateMachine&)) {
    const MachineState& authored = _animation->Layers()[size_t(layer)].states[size_t(state)];
    if (!authored.hooks) return;
    // Hooks are made when first needed and kept until SetAnimation, so their members last from one
    // visit to the next. The entry stays even if nothing could be made, so a wrong name is
    // reported once.
    const auto [hooks, isNew] = _hooks.try_emplace(&authored);
    if (isNew) {
        ReadContext context("animation " + _animation->Name());
        for (const auto& entry : authored.hooks->Elements())
            for (const auto& [name, members] : entry->Members()) {
                const Type* type = Type::Find(name);
                // The check of the type comes before the making, and the cast below relies on it.
                // The list then owns the object.
                auto made = type && type->Is(TypeOf<StateHook>()) ? type->Make() : nullptr;
                if (!made) {
                    context.Error("there is no state hook \"" + name + "\"");
                    continue;
                }
                ReadMembers(PlaceOf(*made), *members, context);
                hooks->second.emplace_back(static_cast<StateHook*>(made.release()));
            }
    }
    for (const auto& object : hooks->second) Log::Guarded([&] { (object.get()->*hook)(*this); }, this);
}
