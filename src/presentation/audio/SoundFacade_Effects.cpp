/*
 * Plays sound effects by the name of their group and finds or stops them later. The PlayOneShotSFX
 * and PlayLoopingSFX overloads differ in pool and place and meet in PlaySFX, which needs an
 * instance. PlayFrom then looks up the group, takes an element that already plays it or a free
 * one, and lets the element load the sound. The stops work on the looping pool alone, while the
 * queries ask both pools. Both choose elements by predicates such as HasTag and HasClip.
 */
#include "presentation/audio/SoundFacade.h"
#include "runtime/core/Log.h"
#include "runtime/core/Random.h"
#include "runtime/core/Time.h"

namespace {

using Element = SoundFacadePooledElement;

auto HasTag(const std::string& tag) {
    // Holds a reference to the caller's string, so the predicate must not outlive the call it is
    // passed to.
    return [&tag](const Element& element) { return element._pTag() == tag; };
}
// A source without a clip has no name.
auto HasClip(const std::string& name) {
    // ClipName is empty for a source without a clip, so an empty name would otherwise match each
    // of those. The match is exact, and a file extension in the clip's name counts.
    return [&name](const Element& element) { return !name.empty() && element.ClipName() == name; };
}

}  // namespace

Ref<AudioSource> SoundFacade::PlayOneShotSFX(const std::string& soundGroupID, const SoundRequest& request) {
    return PlaySFX(&SoundFacade::_oneShotPool, soundGroupID, {}, nullptr, request);
}
Ref<AudioSource> SoundFacade::PlayOneShotSFX(const std::string& soundGroupID, Vec3 location,
                                             const SoundRequest& request) {
    constexpr double Latest = 0.2;  // seconds: any later it would not belong to what is seen
    if (!_instance) return nullptr;
    const double now = Time::RealNow();  // delays don't count, or a late sound would silence those before it
    // A group heard for the first time gets 0 here, which the max below turns into now. The
    // reference lets the new time be written back without a second lookup.
    double& next = _instance->_nextStarts[soundGroupID];
    if (next > now + Latest) return nullptr;  // among so many it would only make them louder
    const double start = std::max(next, now);
    next = start + LooksRandom::Float(0.03f, 0.06f);
    SoundRequest inTurn = request;
    // Added to the delay that the caller asked for: 0.5 with a turn 0.06 ahead makes 0.56. The
    // difference is taken in double and only then narrowed, since a float loses fractions of a
    // second once the clock has grown large.
    inTurn.delay += float(start - now);
    return PlaySFX(&SoundFacade::_oneShotPool, soundGroupID, location, nullptr, inTurn);
}
Ref<AudioSource> SoundFacade::PlayOneShotSFX(const std::string& soundGroupID, const Ref<Transform>& followTarget,
                                             const SoundRequest& request) {
    return PlaySFX(&SoundFacade::_oneShotPool, soundGroupID, {}, followTarget, request);
}
Ref<AudioSource> SoundFacade::PlayLoopingSFX(const std::string& soundGroupID, const SoundRequest& request) {
    return PlaySFX(&SoundFacade::_loopingPool, soundGroupID, {}, nullptr, request);
}
Ref<AudioSource> SoundFacade::PlayLoopingSFX(const std::string& soundGroupID, Vec3 location,
                                             const SoundRequest& request) {
    return PlaySFX(&SoundFacade::_loopingPool, soundGroupID, location, nullptr, request);
}
Ref<AudioSource> SoundFacade::PlayLoopingSFX(const std::string& soundGroupID, const Ref<Transform>& followTarget,
                                             const SoundRequest& request) {
    return PlaySFX(&SoundFacade::_loopingPool, soundGroupID, {}, followTarget, request);
}

// The pool comes as a pointer to a member, so callers can name it before it is known whether there
// is an instance.
Ref<AudioSource> SoundFacade::PlaySFX(Pool pool, const std::string& soundGroupID, Vec3 location,
                                      const Ref<Transform>& followTarget, const SoundRequest& request) {
    if (!_instance) return nullptr;
    return _instance->PlayFrom(*((*_instance).*pool), soundGroupID, location, followTarget, request);
}
Ref<AudioSource> SoundFacade::PlayFrom(SoundFacadePool& pool, const std::string& soundGroupID, Vec3 location,
                                       const Ref<Transform>& followTarget, const SoundRequest& request) {
    const auto found = _sfxLookup.find(soundGroupID);
    if (found == _sfxLookup.end()) {
        Log::Error("No SFX with Group ID Key: " + soundGroupID);
        return nullptr;
    }
    SoundFacadeSoundEffectInfo& effect = *found->second;
    const SoundSpawnBehaviour& behaviour = SoundSpawnBehaviour::Get(request.spawnBehaviour);
    // Only behaviours that change an existing sound look for one; the others go straight to a free
    // element.
    Element* const existing = behaviour.changesExisting ? pool.GetExistingElementByGroupName(soundGroupID) : nullptr;
    // The priority of the new sound decides whose source it may take when all are busy.
    Element* const element = existing ? existing : pool.GetFreeElement(effect._pPoolPriority());
    const bool isLoop = &pool == _loopingPool.get();
    // The pointer existing becomes the flag isModified: when set, the element keeps its source,
    // otherwise LoadAudio renews it.
    if (element) return element->LoadAudio(effect, request, behaviour, location, followTarget, existing, isLoop);
    // A one-shot that finds no element is dropped without a message; callers must expect null in
    // either case.
    if (isLoop) Log::Error("No free elements!");
    return nullptr;
}

// ---- stops ----

void SoundFacade::StopAllLoopingAudio() {
    _loopingPool->Stop([](const Element&) { return true; });
}
void SoundFacade::StopAllLoopingAudioByGroupName(const std::string& soundGroupID) {
    if (_instance)
        _instance->_loopingPool->Stop([&](const Element& element) { return element._pGroupName() == soundGroupID; });
}
void SoundFacade::StopAllLoopingAudioByClipName(const std::string& clipName) { _loopingPool->Stop(HasClip(clipName)); }
void SoundFacade::StopAllLoopingAudioByTag(const std::string& tagName) { _loopingPool->Stop(HasTag(tagName)); }
void SoundFacade::StopAllLoopingAudioByTrackedTransform(const Ref<Transform>& followTarget) {
    _loopingPool->Stop([&](const Element& element) { return element._pTrackableTransform() == followTarget; });
}
// LoadAudio renews the source for each new sound, so a source kept from an earlier sound no longer
// matches and stops nothing.
void SoundFacade::StopLoopingAudioByAudioSource(const Ref<AudioSource>& source) {
    if (_instance)
        _instance->_loopingPool->Stop([&](const Element& element) { return element._pAudioSource() == source; });
}

// ---- queries ----

Ref<AudioSource> SoundFacade::FindSource(const SoundFacadePool::Match& match) const {
    // One-shots go first: a looping source is returned only when no one-shot matches.
    const auto oneShot = _oneShotPool->FindActiveAudioSource(match);
    return oneShot ? oneShot : _loopingPool->FindActiveAudioSource(match);
}
void SoundFacade::FindSources(const SoundFacadePool::Match& match, Sources& targetArray) const {
    _oneShotPool->FindActiveAudioSources(match, targetArray);
    _loopingPool->FindActiveAudioSources(match, targetArray, false);
}

Ref<AudioSource> SoundFacade::GetPlayingAudioSourceByTag(const std::string& tagName) const {
    return FindSource(HasTag(tagName));
}
Ref<AudioSource> SoundFacade::GetPlayingAudioSourceByClipName(const std::string& clipName) const {
    return FindSource(HasClip(clipName));
}
void SoundFacade::GetAllPlayingAudioSourcesByTag(const std::string& tagName, Sources& targetArray) const {
    FindSources(HasTag(tagName), targetArray);
}
void SoundFacade::GetAllPlayingAudioSourcesByClipName(const std::string& clipName, Sources& targetArray) const {
    FindSources(HasClip(clipName), targetArray);
}
std::string SoundFacade::ReportPools() const { return _oneShotPool->ReportPools() + _loopingPool->ReportPools(); }
