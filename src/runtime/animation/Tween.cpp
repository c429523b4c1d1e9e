/*
 * Moves values over time, as single tweens or lined up in sequences. The Tweens functions turn a
 * target into a Channel, and Make puts that into a shared state and plays it at once. In the
 * TWEENS phase the playing states in State::All advance through MoveTo, which starts them, shows
 * their values and ends them. A sequence is such a state as well, but it moves its parts by its
 * own clock, so they no longer play by themselves. Handles share the state and can steer it while
 * it runs.
 */
#include "runtime/animation/Tween.h"

#include "runtime/animation/TweenState.h"
#include "runtime/core/Game.h"
#include "runtime/core/Log.h"
#include "runtime/core/SceneObject.h"
#include "runtime/core/Time.h"

using State = Playable::State;

// ---- playing ----

namespace {

// The number has no use; its initialiser registers the update.
const int entered =
    (Game::InPhase(Phase::TWEENS,
                   [] {
                       // A copy, since a callback may play new tweens and so grow the list; those
                       // wait for the next phase. isPlaying is read when a state's turn comes, as
                       // an earlier callback may have stopped it.
                       for (const auto& state : std::vector(State::All()))
                           if (state->isPlaying)
                               state->Advance(state->isInRealTime ? Time::UnscaledDelta() : Time::Delta());
                       // A handle keeps a dropped state alive, and Play lists it again.
                       std::erase_if(State::All(), [](const auto& state) { return !state->isPlaying; });
                   }),
     0);

}  // namespace

std::vector<std::shared_ptr<State>>& State::All() {
    static std::vector<std::shared_ptr<State>> all;
    return all;
}

// An ended state begins anew, a paused one goes on. One that was paused a moment ago may still be
// listed, and a second entry would advance it twice in a phase.
void State::Play() {
    if (isInSequence || isPlaying) return;
    if (isEnded) Reset();
    isPlaying = true;
    if (std::find(All().begin(), All().end(), shared_from_this()) == All().end()) All().push_back(shared_from_this());
}

// A tween's hasValues stays set, so a later play starts from the same value as the first.
void State::Reset() {
    time = 0;
    isEnded = hasStarted = false;
    isFresh = true;
}

// A state whose target is gone stops here without onEnd. The first advance adds no time, so that a
// tween is seen at time 0 and not one frame in.
void State::Advance(float seconds) {
    if (IsGone()) {
        isPlaying = false;
        return;
    }
    MoveTo(std::exchange(isFresh, false) ? time : time + seconds);
}

// The flags are set before the callbacks run: onStart is not called twice if it moves the state
// itself, and onEnd can play it again at once. IsGone is asked anew because a callback may have
// destroyed the target.
void State::MoveTo(float at) {
    if (isEnded) return;
    if (!std::exchange(hasStarted, true)) {
        Log::Guarded(onStart);
        Start();
    }
    time = std::min(at, Length());
    if (!IsGone()) Show(time);
    if (time < Length()) return;
    isEnded = true;
    isPlaying = false;
    if (!IsGone()) Log::Guarded(onEnd);
}

// ---- handles ----

void Playable::Play() const {
    if (_state) _state->Play();
}
void Playable::Pause() const {
    if (_state) _state->isPlaying = false;
}
void Playable::Rewind() const {
    if (!_state || _state->isInSequence) return;
    _state->isPlaying = false;
    _state->ShowStart();
    _state->Reset();
}
void Playable::Restart() const {
    Rewind();
    Play();
}
// An endless state has no end to go to. The length includes the delay, so a tween that still waits
// is completed, too.
void Playable::Complete() const {
    if (_state && !_state->isInSequence && std::isfinite(_state->Length())) _state->MoveTo(_state->Length());
}
void Playable::Stop() const {
    if (_state && !_state->isInSequence) _state->Stop();
}
void Playable::UseRealTime() const {
    // This does nothing for a part, as the clock of its sequence moves it.
    if (_state) _state->isInRealTime = true;
}
void Playable::MoveTo(float seconds) const {
    if (!IsPlaying()) return;
    // Otherwise the next advance would count as the first one and add no time.
    _state->isFresh = false;
    _state->MoveTo(seconds);
}
bool Playable::IsPlaying() const { return _state && _state->isPlaying; }

// ---- tweens ----

float TweenState::Length() const {
    // The delay counts once, not for each loop: 0.5 s of delay and 3 loops of 2 s make 6.5 s.
    return loops ? delay + seconds * float(loops) : std::numeric_limits<float>::infinity();
}

void TweenState::TakeStart() {
    // Set already by From or by an earlier play. Otherwise other punches on the channel are put
    // back first, or the middle of their swing would be read as the value at rest.
    if (std::exchange(hasValues, true)) return;
    if (halfWaves) EndOtherPunches();
    start = channel.Read();
    goal = to;
    if (isRelative)
        for (size_t i = 0; i < goal.size(); ++i) goal[i] += start[i];
}

// Puts the value back to where the other punch began, then ends that punch. In a sequence this
// concerns only parts under way, and the sequence itself goes on.
void TweenState::EndOtherPunches() const {
    const auto end = [this](State& state) {
        auto* other = dynamic_cast<TweenState*>(&state);
        if (!other || other == this || !other->halfWaves || !(other->channel == channel)) return;
        other->ShowStart();
        other->Stop();
    };
    for (const auto& state : std::vector(All())) {
        if (!state->isPlaying) continue;
        end(*state);
        if (const auto* sequence = dynamic_cast<SequenceState*>(state.get()))
            for (const auto& part : sequence->parts)
                if (part.state->hasStarted && !part.state->isEnded) end(*part.state);
    }
}

void TweenState::ShowStart() {
    if (hasValues && channel) channel.Write(start);
}

void TweenState::Show(float at) {
    // Nothing is read or written during the delay, so the start value is the one found when it is
    // over.
    if (at < delay) return;
    TakeStart();
    const float passed = at - delay;
    // With 2 s for a pass, 5 s are pass 2 and share 0.5. A tween of 0 s with loops gets pass =
    // loops here, which the check below turns into its end.
    float pass = seconds > 0 ? std::floor(passed / seconds) : float(std::max(loops, 1));
    float share = seconds > 0 ? passed / seconds - pass : 0;
    // Passes are taken off in pairs, so that BackAndForth keeps its direction: with 2 s for a
    // pass, 11 s is in pass 5 and becomes 3 s, in pass 1.
    if (!loops && pass >= 2) time -= 2 * seconds * std::floor(pass / 2);  // after days its steps would be lost in it
    // The end belongs to the last pass. After 3 loops of 2 s, 6 s would otherwise be share 0 of
    // pass 3, and the start value would be shown.
    if (loops && pass >= float(loops)) {
        pass = float(loops - 1);
        share = 1;
    }
    if (mode == LoopMode::BackAndForth && std::fmod(pass, 2.f) == 1) share = 1 - share;
    if (!halfWaves) return channel.Write(Mix(start, goal, Eased(ease, share, overshoot)));
    // With 4 half waves, share 0.375 is the middle of wave 1. Its height is 0.75 * sin(Pi / 2) =
    // 0.75, and being odd it goes the other way, times the elasticity. The cap keeps share 1
    // within the last wave.
    const float wave = std::min(std::floor(share * float(halfWaves)), float(halfWaves - 1));
    const float height = (1 - wave / float(halfWaves)) * std::sin(Pi * (share * float(halfWaves) - wave));
    const float way = std::fmod(wave, 2.f) == 1 ? -elasticity : 1;
    // `goal` holds start + strength. At the end the very start value stands there.
    channel.Write(share >= 1 ? start : Mix(start, goal, height * way));
}

// Like the setters below, it needs a handle that has a state. The state is shared, so copies of
// the handle are changed with it.
Tween& Tween::Ease(::Ease ease) {
    static_cast<TweenState&>(*_state).ease = ease;
    return *this;
}
Tween& Tween::Overshoot(float overshoot) {
    static_cast<TweenState&>(*_state).overshoot = overshoot;
    return *this;
}
Tween& Tween::Delay(float seconds) {
    static_cast<TweenState&>(*_state).delay = std::max(0.f, seconds);
    return *this;
}
// The goal given to the making function is not used: MoveLocalX(target, 5, 1).From(0) at an x of 3
// goes from 0 to 3. As hasValues is set, TakeStart reads nothing later.
Tween& Tween::From(const Floats& value) {
    auto& state = static_cast<TweenState&>(*_state);
    if (!state.channel) return *this;
    state.goal = state.channel.Read();
    state.start = value;
    state.hasValues = true;
    state.channel.Write(value);
    return *this;
}
Tween& Tween::Relative() {
    static_cast<TweenState&>(*_state).isRelative = true;
    return *this;
}
Tween& Tween::Loops(int count, LoopMode mode) {
    // A negative count becomes 0, and so endless.
    static_cast<TweenState&>(*_state).loops = std::max(0, count);
    static_cast<TweenState&>(*_state).mode = mode;
    return *this;
}
Tween& Tween::OnEnd(Callback<void()> callback) {
    _state->onEnd = std::move(callback);
    return *this;
}

// ---- sequences ----

float SequenceState::Length() const {
    // The parts are asked each time, as a tween may get a delay or loops after it was added. `end`
    // covers a wait behind the last part.
    float length = end;
    for (const Part& part : parts) length = std::max(length, part.begin + part.state->Length());
    return length;
}

void SequenceState::Add(float at, const std::shared_ptr<State>& part) {
    part->isPlaying = false;  // it is the sequence's alone
    part->isInSequence = true;
    lastBegin = at;
    // Kept in order of their begin, which Show relies on to stop early. Parts with the same begin
    // stay in the order in which they were added.
    const auto after =
        std::upper_bound(parts.begin(), parts.end(), at, [](float t, const Part& p) { return t < p.begin; });
    parts.insert(after, {at, part});
}

void SequenceState::Show(float at) {
    const bool isOver = at >= Length();  // then rounding must not leave a part before its end
    // A copy, as the callbacks of a part may add to the sequence. Parts that have ended ignore the
    // call.
    for (const Part& part : std::vector(parts)) {
        if (at < part.begin) break;
        part.state->MoveTo(isOver ? part.state->Length() : at - part.begin);
    }
}

// Played again, its parts begin again, too.
void SequenceState::Start() {
    // After a full play the parts are still marked as ended and would ignore MoveTo, so they are
    // reset here. After Rewind that is done already.
    if (std::any_of(parts.begin(), parts.end(), [](const Part& part) { return part.state->hasStarted; })) ShowStart();
}

void SequenceState::ShowStart() {
    // Backwards, so that the earliest of several parts on one value has the last word: if x went
    // from 0 to 1 and then to 3, first 1 is written, then 0.
    for (auto part = parts.rbegin(); part != parts.rend(); ++part) {
        part->state->ShowStart();
        part->state->Reset();
    }
}

Sequence::Sequence() : Playable(std::make_shared<SequenceState>()) { Play(); }

Sequence& Sequence::Append(const Tween& tween) {
    auto& state = static_cast<SequenceState&>(*_state);
    if (!tween) return *this;
    // Placed by the length it has now: with `end` at 0.3, a tween of 0.5 s begins at 0.3 and moves
    // `end` to 0.8. A delay or loops given to it afterwards do not shift what follows.
    state.Add(state.end, tween._state);
    state.end += tween._state->Length();
    return *this;
}
Sequence& Sequence::Join(const Tween& tween) {
    auto& state = static_cast<SequenceState&>(*_state);
    return Insert(state.lastBegin, tween);
}
Sequence& Sequence::Insert(float time, const Tween& tween) {
    auto& state = static_cast<SequenceState&>(*_state);
    if (!tween) return *this;
    // Add notes each begin, but Join goes by the tween appended last, so the old value is put
    // back.
    const float lastBegin = state.lastBegin;
    state.Add(time, tween._state);
    state.lastBegin = lastBegin;
    state.end = std::max(state.end, time + tween._state->Length());
    return *this;
}
Sequence& Sequence::Wait(float seconds) {
    static_cast<SequenceState&>(*_state).end += seconds;
    return *this;
}
Sequence& Sequence::OnStart(Callback<void()> callback) {
    _state->onStart = std::move(callback);
    return *this;
}
Sequence& Sequence::OnEnd(Callback<void()> callback) {
    _state->onEnd = std::move(callback);
    return *this;
}

// ---- what can be tweened ----

Tweens::Target::Target(SceneObject& object) : component(&object.transform()) {}
Tweens::Target::Target(SceneObject* object) : component(object ? &object->transform() : nullptr) {}

Tween Tweens::Make(const Channel& channel, const Floats& to, float seconds) {
    // A tween with a state comes back even so, and the setters chained to the call have something
    // to work on.
    if (!channel) Log::Error("There is nothing to tween");
    auto state = std::make_shared<TweenState>();
    state->channel = channel;
    state->to = to;
    state->seconds = std::max(0.f, seconds);
    // It is listed at once, but shows nothing before the next TWEENS phase, so settings chained to
    // the call count from the first frame.
    state->Play();
    return Tween(std::move(state));
}

namespace {

Channel PoseOf(const Tweens::Target& target, Channel::Kind kind, int axis = -1) {
    return target.component ? Channel(kind, *target.component, axis) : Channel();
}

Floats ToFloats(Vec3 v) { return {v.x, v.y, v.z, 0}; }

// A member of the component itself, else of the first one beside it that has it.
Channel FindMember(const Tweens::Target& target, std::string_view name, int axis = -1) {
    if (!target.component) return {};
    if (const Channel own = Channel::OfMember(*target.component, name, axis)) return own;
    for (const auto& component : target.component->Object().Components())
        if (const Channel channel = Channel::OfMember(*component, name, axis)) return channel;
    return {};
}

}  // namespace

Tween Tweens::MoveLocal(Target target, Vec3 to, float seconds) {
    return Make(PoseOf(target, Channel::Kind::Position), ToFloats(to), seconds);
}
Tween Tweens::MoveLocalX(Target target, float to, float seconds) {
    return Make(PoseOf(target, Channel::Kind::Position, 0), {to}, seconds);
}
Tween Tweens::MoveLocalY(Target target, float to, float seconds) {
    return Make(PoseOf(target, Channel::Kind::Position, 1), {to}, seconds);
}
Tween Tweens::MoveWorld(Target target, Vec3 to, float seconds) {
    return Make(PoseOf(target, Channel::Kind::WorldPosition), ToFloats(to), seconds);
}
Tween Tweens::MoveAnchored(Target target, Vec2 to, float seconds) {
    // Found by its name as text, so a renamed member has to be renamed here, too.
    return Make(FindMember(target, "_anchoredPosition"), {to.x, to.y}, seconds);
}
Tween Tweens::Scale(Target target, Vec3 to, float seconds) {
    return Make(PoseOf(target, Channel::Kind::Scale), ToFloats(to), seconds);
}
Tween Tweens::ScaleX(Target target, float to, float seconds) {
    return Make(PoseOf(target, Channel::Kind::Scale, 0), {to}, seconds);
}
Tween Tweens::RotateLocal(Target target, Vec3 eulerNumbers, float seconds) {
    return Make(PoseOf(target, Channel::Kind::Rotation), ToFloats(eulerNumbers), seconds);
}
Tween Tweens::Fade(Target target, float toAlpha, float seconds) {
    // An _alpha on one of the object's components goes before the fourth number of a _colour, even
    // if the target itself has the colour.
    const Channel alpha = FindMember(target, "_alpha");
    return Make(alpha ? alpha : FindMember(target, "_colour", 3), {toAlpha}, seconds);
}

Tween Tweens::PunchScale(Target target, Vec3 strength, float seconds, float vibrations, float elasticity) {
    return Punch(PoseOf(target, Channel::Kind::Scale), strength, seconds, vibrations, elasticity);
}
Tween Tweens::PunchPosition(Target target, Vec3 strength, float seconds, float vibrations, float elasticity) {
    return Punch(PoseOf(target, Channel::Kind::Position), strength, seconds, vibrations, elasticity);
}
// Earlier punches on the channel end right here; TakeStart looks again, as others may begin during
// a delay. 10 vibrations over 0.5 s give 5 half waves. There is at least 1, because 0 marks a
// tween that is no punch.
Tween Tweens::Punch(const Channel& channel, Vec3 strength, float seconds, float vibrations, float elasticity) {
    const Tween tween = Make(channel, ToFloats(strength), seconds);
    auto& state = static_cast<TweenState&>(*tween._state);
    state.EndOtherPunches();
    state.isRelative = true;
    state.halfWaves = std::max(1, int(vibrations * seconds));
    state.elasticity = elasticity;
    return tween;
}

namespace {

// A tween just put into a sequence may stay listed until the phase drops it, hence the test of
// isInSequence. Sequences fail the cast and are passed over.
void StopWhere(const auto& isMeant) {
    for (const auto& state : State::All()) {
        const auto* tween = dynamic_cast<TweenState*>(state.get());
        if (tween && !tween->isInSequence && tween->channel && isMeant(*tween->channel.Target())) state->Stop();
    }
}

}  // namespace

void Tweens::Stop(Component* component) {
    StopWhere([&](const Component& target) { return &target == component; });
}
void Tweens::Stop(SceneObject* object) {
    StopWhere([&](const Component& target) { return &target.Object() == object; });
}
