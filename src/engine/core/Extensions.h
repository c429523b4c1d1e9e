// Small operations on objects, routines, clips, colours, lists and texts that the whole game uses.
#pragma once

#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "engine/core/CollectionExtensions.h"
#include "runtime/core/Curve.h"
#include "runtime/core/Log.h"
#include "runtime/core/Resources.h"
#include "runtime/core/SceneObject.h"

class ClipPlayer;

namespace Extensions {

using DInvokedFunction = Callback<void()>;

// ---- objects ----

// True when the object's own flag was another one.
bool SetActiveIfChanged(SceneObject& object, bool active);
// "/Root/Child", with the separator before each name.
std::string GetFullName(const SceneObject& object, char separator = '/');
// A child's name or a path of names, looked for on the object, then in each child, depth first.
Transform* FindChildDeep(const Transform& targ, std::string_view name);
// The parent and all below it that carry the tag.
std::vector<Ref<Transform>> FindChildrenWithTag(Transform* parent, const std::string& tag);
void SetLayerRecursively(SceneObject& object, int layer);
void SetTagRecursively(SceneObject& object, const std::string& tag);

template <class T>
T& EnsureComponent(SceneObject& object, const std::function<void(T&)>& onAdded = nullptr) {
    if (T* present = object.Get<T>()) return *present;
    T& added = object.Add<T>();
    if (onAdded) onAdded(added);
    return added;
}

// The clone's component; none, and an error, when there is no such template or component.
template <class T>
T* Instantiate(SceneObject* objectTemplate) {
    SceneObject* const clone = Clone(objectTemplate);
    T* const component = clone ? clone->Get<T>() : nullptr;
    if (clone && !component)
        Log::Error(Format("Object \"{0}\" does not have component \"{1}\" attached", clone->Name, TypeOf<T>().Name()));
    return component;
}
template <class T>
T* Instantiate(const std::string& resourceName) {
    SceneObject* const found = Resources::Load<SceneObject>(resourceName);
    if (!found) Log::Error("Cannot load object template \"" + resourceName + "\"");
    return Instantiate<T>(found);
}
// Destroys the object and clears the reference.
void hardDestroySceneObject(Ref<SceneObject>& object);
bool IsSceneInBuild(const std::string& sceneName);
// One of the base classes, not the type itself.
bool Is(const Type& target, const Type& type);

// ---- delayed calls; what has a handle ends without a call when the behaviour's object is switched off ----

RoutineHandle DoWithDelay(Component& behaviour, float delay, Callback<void()> action);  // real seconds
RoutineHandle DoOnNextFrame(Component& behaviour, Callback<void()> action);
void StopRoutine(Component* behaviour, RoutineHandle& routine);  // clears the handle in every case
// Game seconds; they go on while the behaviour is switched off, until it is destroyed or they are cancelled.
void Invoke(Component& behaviour, DInvokedFunction method, float time);
void InvokeRepeating(Component& behaviour, DInvokedFunction method, float time, float repeatRate);
inline void InvokeRepeating(Component& behaviour, DInvokedFunction method, float interval) {
    InvokeRepeating(behaviour, std::move(method), interval, interval);
}
void CancelInvoke(Component& behaviour, const DInvokedFunction& method);
RoutineHandle Invoke_TimeScaleIndependent(Component& behaviour, DInvokedFunction method, float time);
RoutineHandle Invoke_AfterFrames(Component& behaviour, DInvokedFunction method, int frames);

// ---- clips; without a name the default clip ----

void SetToFirstFrameOfAnim(ClipPlayer& animation, const std::string& clipName = "");
void SetToLastFrameOfAnim(ClipPlayer& animation, const std::string& clipName = "");
void RewindAndPlay(ClipPlayer& animation, const std::string& clipName = "");
// Plays the default clip in real time, whatever the time scale. A looping clip never completes.
Routine PlayUnscaledTime(Ref<ClipPlayer> animation, Callback<void()> onComplete);
inline float StartTime(const Curve* curve) { return curve ? curve->StartTime() : 0; }
inline float EndTime(const Curve* curve) { return curve ? curve->EndTime() : 0; }

// ---- colours ----

inline Colour SetAlpha(Colour colour, float alpha) { return {colour.r, colour.g, colour.b, alpha}; }
Colour Brighten(Colour colour, float amount);
inline Colour SubtractRGB(Colour c, float val) { return {c.r - val, c.g - val, c.b - val, c.a}; }
// Along evenly spaced colours from 0 to below 1; white beyond.
Colour GetColourFromArray(std::span<const Colour> colours, float decimalProgress);
std::string ToRGBHash(Colour colour);  // "#FF7F00"

// ---- lists ----

template <class T, class Items>
void Add(std::vector<T>& list, const Items& array) {
    list.insert(list.end(), array.begin(), array.end());
}
template <class T>
void AddExclusive(std::vector<T>& list, const T& item) {
    if (!CollectionExtensions::Contains(list, item)) list.push_back(item);
}
// Every element changes its place.
template <class T>
void Shuffle(std::vector<T>& list) {
    for (int i = int(list.size()) - 1; i > 0; --i) std::swap(list[size_t(i)], list[size_t(Random::Int(0, i))]);
}
template <Enumeration E, class Chance = Random>
E GetRandom() {
    return CollectionExtensions::GetRandom<Chance>(Enum<E>::Values());
}
// Complete triples of vertex indices, by number.
void ForEachTriangle(std::span<const int> indices,
                     const std::function<void(int triangle, int a, int b, int c)>& action);
int FindTriangle(std::span<const int> indices,
                 const std::function<bool(int a, int b, int c)>& predicate);  // -1 when none

// ---- texts ----

template <class List>
std::string StringJoin(const List& list, std::string_view separator) {
    std::string text;
    for (size_t i = 0; i < list.size(); ++i) text += (i ? std::string(separator) : "") + ToText(list[i]);
    return text;
}
int SafeIndexOf(std::string_view str, std::string_view otherStr, int startIndex = 0);
inline bool SafeContains(std::string_view str, std::string_view otherStr, int startIndex = 0) {
    return SafeIndexOf(str, otherStr, startIndex) >= 0;
}
std::string PrintFormatXML(const std::string& xml);

}  // namespace Extensions
