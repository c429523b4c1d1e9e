// Base of everything that gives a scene object looks or behaviour.
#pragma once

#include <cstdint>
#include <type_traits>

#include "runtime/core/Describe.h"
#include "runtime/core/Referable.h"
#include "runtime/core/Routine.h"

class Collider;
class SceneObject;
class Transform;
struct PointerData;
struct Contact;

enum class Hook : uint32_t;

class Component : public Referable {
    DESCRIBED(Component)
public:
    // Constructors only set defaults: they run for templates too.
    Component() = default;
    Component(const Component&) = delete;
    Component& operator=(const Component&) = delete;
    ~Component() override = default;

    SceneObject& Object() const { return *_object; }
    Transform& transform() const { return *_transform; }  // of its object

    bool IsEnabled() const { return _isEnabled; }
    void SetEnabled(bool enabled);
    // Its object is active with all its parents, it is enabled, and nobody has destroyed it.
    bool IsRunning() const { return _isRunning && !_isDoomed; }
    // Marked for destruction; its last hooks come at the next destruction point.
    bool IsDoomed() const { return _isDoomed; }

    // Runs until it ends, is stopped, or the object becomes inactive; the first part runs in here.
    RoutineHandle Start(Routine routine);
    void Stop(const RoutineHandle& routine);

    // ---- Hooks. A class overrides what it needs; only what is overridden costs time. ----

    // Once, as soon as the object is active, enabled or not.
    virtual void OnCreation() {}
    // Each time it starts running.
    virtual void OnActivation() {}
    // Once, before its first step hook.
    virtual void BeforeFirstFrame() {}
    // While it is running: every 0.02 s of game time; every frame; every frame after all others had theirs.
    virtual void EachPhysicsStep() {}
    virtual void EachFrame() {}
    virtual void AfterEachFrame() {}
    // Each time it stops running, also before destruction. It already reads as not running.
    virtual void OnDeactivation() {}
    // Once, if OnCreation ran.
    virtual void OnDestruction() {}
    // The application pauses, wins or loses the focus, or ends, while it is running.
    virtual void OnPause(bool /*isPaused*/) {}
    virtual void OnFocus(bool /*hasFocus*/) {}
    virtual void OnQuit() {}

    // A collider enters, stays in (every physics step) or leaves a trigger of this object or of its body.
    virtual void OnTriggerEntered(Collider& /*other*/) {}
    virtual void OnTriggerStayed(Collider& /*other*/) {}
    virtual void OnTriggerLeft(Collider& /*other*/) {}
    // A solid collider touches one of this object or of its body.
    virtual void OnCollisionStarted(const Contact& /*contact*/) {}
    virtual void OnCollisionStayed(const Contact& /*contact*/) {}
    virtual void OnCollisionEnded(Collider& /*other*/) {}

    // Fingers on elements of the interface.
    virtual void OnPointerDown(const PointerData& /*pointer*/) {}
    virtual void OnPointerUp(const PointerData& /*pointer*/) {}
    virtual void OnPointerExit(const PointerData& /*pointer*/) {}
    virtual void OnPointerClick(const PointerData& /*pointer*/) {}
    virtual void OnDragBegin(const PointerData& /*pointer*/) {}
    virtual void OnDrag(const PointerData& /*pointer*/) {}
    virtual void OnDragEnd(const PointerData& /*pointer*/) {}

    // Whether it gets hooks and routines in tools, where the game does not play.
    virtual bool RunsInTools() const { return false; }
    // Whether its steps change nothing but what is seen: they are left out where nobody looks.
    virtual bool IsForTheEye() const { return false; }

    // The class it was made as.
    const ::Type& DescribedClass() const { return *_type; }
    bool Overrides(Hook hook) const;
    // Whether a pointer hook is for this component; else it goes to objects above.
    virtual bool Handles(Hook hook) const { return Overrides(hook); }
    uint32_t Order() const { return _order; }  // rises with creation

protected:
    // For base classes, around OnCreation and OnDestruction, which stay free for what derives from them. A component
    // that is destroyed before its creation has no hooks.
    virtual void BeforeCreation() {}
    virtual void AfterDestruction() {}

private:
    friend class Cloner;
    friend class Routines;
    friend class SceneObject;
    friend class StepList;
    friend class World;

    void TakeFirstFrame() {
        // One that was switched off and on meanwhile has been entered twice.
        if (!std::exchange(_hadFirstFrame, true)) BeforeFirstFrame();
    }

    SceneObject* _object = nullptr;
    Transform* _transform = nullptr;
    const ::Type* _type = nullptr;
    uint32_t _order = 0;  // rises with creation
    bool _isEnabled = true;
    bool _isRunning = false;
    bool _isDoomed = false;
    bool _isCreated = false;  // OnCreation ran
    bool _hadFirstFrame = false;
    bool _hasRoutines = false;
};

enum class Hook : uint32_t {
    OnCreation = 1 << 0,
    OnActivation = 1 << 1,
    BeforeFirstFrame = 1 << 2,
    EachPhysicsStep = 1 << 3,
    EachFrame = 1 << 4,
    AfterEachFrame = 1 << 5,
    OnDeactivation = 1 << 6,
    OnDestruction = 1 << 7,
    OnPause = 1 << 8,
    OnFocus = 1 << 9,
    OnQuit = 1 << 10,
    OnTriggerEntered = 1 << 11,
    OnTriggerStayed = 1 << 12,
    OnTriggerLeft = 1 << 13,
    OnCollisionStarted = 1 << 14,
    OnCollisionStayed = 1 << 15,
    OnCollisionEnded = 1 << 16,
    OnPointerDown = 1 << 17,
    OnPointerUp = 1 << 18,
    OnPointerExit = 1 << 19,
    OnPointerClick = 1 << 20,
    OnDragBegin = 1 << 21,
    OnDrag = 1 << 22,
    OnDragEnd = 1 << 23,
};
inline bool Component::Overrides(Hook hook) const { return _type->Hooks() & uint32_t(hook); }

// Which hooks a class overrides. One that cannot be asked, because it is not public, counts as overridden.
#define HOOK_OF(T, name) \
    (requires { requires std::is_same_v<decltype(&T::name), decltype(&Component::name)>; } ? 0 : uint32_t(Hook::name))
template <class T>
constexpr uint32_t HooksOf(TypeTag<T>) {
    return HOOK_OF(T, OnCreation) | HOOK_OF(T, OnActivation) | HOOK_OF(T, BeforeFirstFrame) |
           HOOK_OF(T, EachPhysicsStep) | HOOK_OF(T, EachFrame) | HOOK_OF(T, AfterEachFrame) |
           HOOK_OF(T, OnDeactivation) | HOOK_OF(T, OnDestruction) | HOOK_OF(T, OnPause) | HOOK_OF(T, OnFocus) |
           HOOK_OF(T, OnQuit) | HOOK_OF(T, OnTriggerEntered) | HOOK_OF(T, OnTriggerStayed) | HOOK_OF(T, OnTriggerLeft) |
           HOOK_OF(T, OnCollisionStarted) | HOOK_OF(T, OnCollisionStayed) | HOOK_OF(T, OnCollisionEnded) |
           HOOK_OF(T, OnPointerDown) | HOOK_OF(T, OnPointerUp) | HOOK_OF(T, OnPointerExit) |
           HOOK_OF(T, OnPointerClick) | HOOK_OF(T, OnDragBegin) | HOOK_OF(T, OnDrag) | HOOK_OF(T, OnDragEnd);
}
#undef HOOK_OF
