/*
 * Helps with hierarchies, clips, colours and texts, and offers two ways to delay a call. Calls
 * that return a handle run as routines on a behaviour, through CallAfter or CallWhen. Invoke and
 * InvokeRepeating instead queue entries in the shared list timedCalls, which RunTimedCalls works
 * off on each OnUpdate message. AddTimedCall hooks that function up, and CancelInvoke just marks
 * entries, leaving their removal to the next run.
 */
#include "engine/core/Extensions.h"

#include "engine/core/StaticUpdateMessages.h"
#include "runtime/animation/ClipPlayer.h"
#include "runtime/core/Scenes.h"
#include "runtime/core/Time.h"

namespace Extensions {

// ---- objects ----

bool SetActiveIfChanged(SceneObject& object, bool active) {
    if (object.IsActiveSelf() == active) return false;
    object.SetActive(active);
    return true;
}

std::string GetFullName(const SceneObject& object, char separator) {
    return (object.Parent() ? GetFullName(*object.Parent(), separator) : "") + separator + object.Name;
}

Transform* FindChildDeep(const Transform& targ, std::string_view name) {
    // A direct match here wins over a deeper one in an earlier child.
    if (Transform* found = targ.FindChild(name)) return found;
    for (const Transform* child : targ.Children())
        if (Transform* found = FindChildDeep(*child, name)) return found;
    return nullptr;
}

namespace {

void CollectTagged(Transform& transform, const std::string& tag, std::vector<Ref<Transform>>& found) {
    if (transform.Object().Tag == tag) found.emplace_back(transform);
    for (Transform* child : transform.Children()) CollectTagged(*child, tag, found);
}

}  // namespace

std::vector<Ref<Transform>> FindChildrenWithTag(Transform* parent, const std::string& tag) {
    std::vector<Ref<Transform>> found;
    if (parent) CollectTagged(*parent, tag, found);
    else Log::Error("FindChildrenWithTag() - Argument \"parent\" is null");
    return found;
}

void SetLayerRecursively(SceneObject& object, int layer) {
    if (layer < 0 || layer > 31) Log::Info("Layer: " + ToText(layer));
    object.Layer = layer;
    for (const Transform* child : object.transform().Children()) SetLayerRecursively(child->Object(), layer);
}

void SetTagRecursively(SceneObject& object, const std::string& tag) {
    object.Tag = tag;
    for (const Transform* child : object.transform().Children()) SetTagRecursively(child->Object(), tag);
}

void hardDestroySceneObject(Ref<SceneObject>& object) {
    Destroy(object);
    object = nullptr;
}

bool IsSceneInBuild(const std::string& sceneName) { return Scenes::Has(sceneName); }

bool Is(const Type& target, const Type& type) { return target.Base() && target.Base()->Is(type); }

// ---- delayed calls ----

namespace {

// Both parameters are taken by value, as the coroutine outlives the caller's arguments while it
// waits.
Routine CallAfter(Wait wait, Callback<void()> action) {
    co_await std::move(wait);
    action();
}

Routine CallWhen(std::function<bool()> isDue, Callback<void()> action) {
    while (!isDue()) co_await NextFrame();
    action();
}

// A null behaviour marks the call as spent or cancelled; the sweep in RunTimedCalls then drops it.
struct TimedCall {
    Ref<Component> behaviour;
    DInvokedFunction method;
    double due;  // game time
    float repeatRate;
    bool isRepeated;
};
std::vector<std::shared_ptr<TimedCall>> timedCalls;

// As often as it is due, however long the frame was. A call may cancel any, itself too.
void RunTimedCalls() {
    const double now = Time::Now();
    // The loop walks a copy, since a method may add calls and so move the vector's storage. The
    // entries themselves are shared, so a cancellation during the loop is still seen.
    for (const auto& call : std::vector(timedCalls)) {
        // With due 1, a repeat rate of 0.5 and now 2.2, the method runs for 1, 1.5 and 2, and due
        // ends at 2.5.
        while (call->behaviour && !call->behaviour->IsDoomed() && call->due <= now) {
            // Spending a one-time call before its method runs ends the loop after this round.
            if (!call->isRepeated) call->behaviour = nullptr;
            Log::Guarded(call->method, call->behaviour.Get());
            call->due += call->repeatRate;
            // Without a positive rate due never passes now, and the loop would not end.
            if (call->repeatRate <= 0) break;  // once a frame
        }
    }
    std::erase_if(timedCalls, [](const auto& call) { return !call->behaviour; });
}

void AddTimedCall(TimedCall call) {
    if (timedCalls.empty()) {
        // RunTimedCalls stays hooked when the list runs empty, so it is removed first to keep it
        // from being called twice per update.
        TovakEngine::StaticUpdateMessages::OnUpdate.Remove(&RunTimedCalls);
        TovakEngine::StaticUpdateMessages::OnUpdate.Add(&RunTimedCalls);
    }
    timedCalls.push_back(std::make_shared<TimedCall>(std::move(call)));
}

}  // namespace

RoutineHandle DoWithDelay(Component& behaviour, float delay, Callback<void()> action) {
    if (!action) return {};
    if (!behaviour.Object().IsActive()) {
        Log::Error("DoWithDelay() - target was not active in hierarchy - not performing action");
        return {};
    }
    return behaviour.Start(CallAfter(RealSeconds(delay), std::move(action)));
}

RoutineHandle DoOnNextFrame(Component& behaviour, Callback<void()> action) {
    if (!action || !behaviour.Object().IsActive()) return {};
    return behaviour.Start(CallAfter(NextFrame(), std::move(action)));
}

void StopRoutine(Component* behaviour, RoutineHandle& routine) {
    if (behaviour) behaviour->Stop(routine);
    routine = {};
}

void Invoke(Component& behaviour, DInvokedFunction method, float time) {
    AddTimedCall({behaviour, std::move(method), Time::Now() + time, 0, false});
}
void InvokeRepeating(Component& behaviour, DInvokedFunction method, float time, float repeatRate) {
    AddTimedCall({behaviour, std::move(method), Time::Now() + time, repeatRate, true});
}
// Clears every queued call with this behaviour and an equal method. It also stops a repeating call
// from within its own method, because RunTimedCalls checks the behaviour before each repeat.
void CancelInvoke(Component& behaviour, const DInvokedFunction& method) {
    for (const auto& call : timedCalls)
        if (call->behaviour == &behaviour && call->method == method) call->behaviour = nullptr;
}

// The end is fixed now, in real time, so a paused or slowed game does not postpone it.
RoutineHandle Invoke_TimeScaleIndependent(Component& behaviour, DInvokedFunction method, float time) {
    return behaviour.Start(
        CallWhen([end = Time::RealNow() + time] { return Time::RealNow() >= end; }, std::move(method)));
}
RoutineHandle Invoke_AfterFrames(Component& behaviour, DInvokedFunction method, int frames) {
    return behaviour.Start(
        CallWhen([end = Time::Frame() + frames] { return Time::Frame() >= end; }, std::move(method)));
}

// ---- clips ----

namespace {

// Shows a moment of the clip; nothing plays.
void Show(ClipPlayer& animation, const std::string& clipName, float share) {
    ClipPlayer::State* const clip = clipName.empty() ? animation.Default() : animation.Clip(clipName);
    if (!clip) return;
    animation.Select(clip->Name());
    clip->SetNormalisedTime(share);
    animation.Sample();
    // The sampled pose stays; the reset lets later playback begin at the start rather than at the
    // shown moment.
    clip->SetTime(0);
}

}  // namespace

void SetToFirstFrameOfAnim(ClipPlayer& animation, const std::string& clipName) { Show(animation, clipName, 0); }
void SetToLastFrameOfAnim(ClipPlayer& animation, const std::string& clipName) { Show(animation, clipName, 1); }

void RewindAndPlay(ClipPlayer& animation, const std::string& clipName) {
    ClipPlayer::State* const clip = clipName.empty() ? animation.Default() : animation.Clip(clipName);
    if (!clip) return;
    animation.Stop();
    clip->SetTime(0);
    animation.Play(clip->Name());
}

// Advances the clip by hand, by adding up real time and sampling the pose at each frame's end.
// Without a default clip the loop is skipped and onComplete still runs, one frame later.
Routine PlayUnscaledTime(Ref<ClipPlayer> animation, Callback<void()> onComplete) {
    const std::string name = animation->Default() ? animation->Default()->Name() : "";
    animation->Select(name);
    double last = Time::RealNow();
    for (float progress = 0; !name.empty();) {
        co_await EndOfFrame();
        progress += float(Time::RealNow() - std::exchange(last, Time::RealNow()));
        ClipPlayer::State& clip = *animation->Clip(name);
        // Clamping makes the last sample the exact end: at progress 1.02 in a clip of length 1 it
        // shows 1.
        clip.SetTime(std::min(progress, clip.Length()));
        animation->Sample();
        if (progress < clip.Length()) continue;
        if (!clip.Loop) break;
        progress = 0;
    }
    co_await NextFrame();
    onComplete();
}

// ---- colours ----

Colour Brighten(Colour colour, float amount) { return SetAlpha(Lerp(colour, Colour{1, 1, 1, 1}, amount), colour.a); }

Colour GetColourFromArray(std::span<const Colour> colours, float decimalProgress) {
    constexpr Colour white;
    if (colours.empty()) Log::Warning("Extensions.GetColourFromArray - no colours passed in. ");
    if (colours.size() < 2) return colours.empty() ? white : colours[0];
    const float segment = 1 / float(colours.size() - 1);
    float end = 0;
    // Three colours give segments of 0.5. Progress 0.75 passes the first end and falls below the
    // second, so it blends colours 1 and 2 with a share of 0.25 / 0.5, halfway.
    for (size_t k = 0; k + 1 < colours.size(); ++k)
        if (decimalProgress < (end += segment))
            return Lerp(colours[k], colours[k + 1], std::fmod(decimalProgress, segment) / segment);
    return white;
}

std::string ToRGBHash(Colour colour) {
    std::string text = "#";
    for (const float channel : {colour.r, colour.g, colour.b}) {
        constexpr const char* digits = "0123456789ABCDEF";
        // The fraction is cut, not rounded: 0.5 becomes 127, written 7F. Negative channels count
        // as 0.
        const unsigned value = unsigned(std::max(0, int(channel * 255)));
        std::string hex;
        for (unsigned rest = value; rest || hex.size() < 2; rest /= 16) hex.insert(hex.begin(), digits[rest % 16]);
        text += hex;
    }
    return text;
}

// ---- lists and texts ----

void ForEachTriangle(std::span<const int> indices, const std::function<void(int, int, int, int)>& action) {
    if (!action) return;
    // Writing i + 2 on the left avoids size() - 2, which would wrap around for an empty list. Of
    // seven indices the last is left over and ignored.
    for (size_t i = 0; i + 2 < indices.size(); i += 3) action(int(i / 3), indices[i], indices[i + 1], indices[i + 2]);
}

int FindTriangle(std::span<const int> indices, const std::function<bool(int, int, int)>& predicate) {
    if (!predicate) return -1;
    for (size_t i = 0; i + 2 < indices.size(); i += 3)
        if (predicate(indices[i], indices[i + 1], indices[i + 2])) return int(i / 3);
    return -1;
}

int SafeIndexOf(std::string_view str, std::string_view otherStr, int startIndex) {
    // A start at or past the end finds nothing, even when the text sought is empty.
    if (startIndex < 0 || size_t(startIndex) >= str.size()) return -1;
    const size_t found = str.find(otherStr, size_t(startIndex));
    return found == std::string_view::npos ? -1 : int(found);
}

std::string PrintFormatXML(const std::string& xml) {
    std::string text;
    for (const char letter : xml) text += letter == '<' ? "&lt;" : letter == '>' ? "&gt;" : std::string(1, letter);
    return text;
}

}  // namespace Extensions
