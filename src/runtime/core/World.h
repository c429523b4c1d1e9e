// All scene objects, and the order in which their hooks run. For the runtime; the game uses SceneObject and Scenes.
#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <string>
#include <vector>

class Component;
class Referable;
class Scene;
class SceneObject;
enum class Hook : uint32_t;

// Components that are called in one step of the frame, in order of creation. What is added while they are called has
// its first turn in the next call.
class StepList {
public:
    void Add(Component& component);
    void Remove(Component& component);
    bool IsEmpty() const { return _entries.size() + _added.size() == _holes; }
    // Calls the hook of each one that is running; an exception is logged and ends that call only.
    template <void (Component::*hook)()>
    void Call();
    // The same, but takes them out first; goes on until none is left.
    template <void (Component::*hook)()>
    void Drain();

private:
    struct Entry {
        uint32_t order;
        Component* component;  // none: taken out
    };
    void TidyUp();
    template <void (Component::*hook)()>
    static void Call(const std::vector<Entry>& entries);

    std::vector<Entry> _entries;  // by order
    std::vector<Entry> _added;    // since the last call
    size_t _holes = 0;
};

// A loaded scene, or the place of all that is persistent.
class Scene {
public:
    std::string name;
    std::vector<SceneObject*> roots;  // owned
};

class World {
public:
    // Roots of all scenes, then the persistent ones.
    static std::vector<SceneObject*> Roots();
    static Scene& Current();  // where new roots go
    static Scene& Persistent();
    static Scene& Open(const std::string& name);  // becomes the current one

    // All creations, then all activations, of what is active among these objects and below.
    static void Activate(const std::vector<SceneObject*>& objects);
    static void Activate(Component& component);
    // All deactivations of what is not active any more.
    static void Deactivate(SceneObject& object);
    static void StartRunning(Component& component);
    static void StopRunning(Component& component);

    static void Doom(SceneObject& object);
    static void Doom(Component& component);
    // Takes back what was marked only because of an object above it. False when its destruction is under way.
    static bool Spare(SceneObject& object);
    // Kept until the end of the frame, when memory is freed.
    static void Bury(std::unique_ptr<Referable> dead);

    // Points of the frame.
    static void CallFirstFrames();
    static void CallPhysicsSteps();
    static void CallFrames();
    static void CallAfterFrames();
    static void DestroyDoomed();
    static void FreeDead();
    static void Notify(Hook hook, const std::function<void(Component&)>& notice);  // youngest first

    static void DestroyScenes();  // all that is not persistent, at once
    static void DestroyEverything();

private:
    struct State;
    static State& Get();
    static void Create(Component& component);
    static void TakeOut(Referable* target);
    static void CallHook(Component& component, Hook hook, void (Component::*function)());
};
