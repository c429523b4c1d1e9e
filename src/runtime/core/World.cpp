/*
 * Drives components from creation through their steps to destruction. Activate creates and starts
 * them, which enters them in the step lists that the Call functions walk, and StopRunning takes
 * them out again. Doom only marks and queues while the application plays; DestroyDoomed later runs
 * the last hooks and buries the targets, and FreeDead finally frees them, so pointers to buried
 * ones stay valid until then. Scenes, lists and queues are shared through Get(). Hooks may call
 * back into this code, so flags change before hooks run and components are collected before they
 * are visited.
 */
#include "runtime/core/World.h"

#include "runtime/core/Application.h"
#include "runtime/core/Log.h"
#include "runtime/core/SceneObject.h"

struct World::State {
    // Kept apart from the other scenes, so DestroyScenes leaves its objects alone.
    Scene persistent{"(persistent)", {}};
    std::vector<std::unique_ptr<Scene>> scenes;
    StepList firstFrames, physicsSteps, frames, afterFrames;
    std::vector<Referable*> doomed;  // by themselves; what lies below is only marked
    std::vector<std::unique_ptr<Referable>> dead;
    bool isDestroying = false;
};

World::State& World::Get() {
    static State& state = *new State();  // outlives every static object that may use it
    return state;
}

// ---- steps ----

void StepList::Add(Component& component) { _added.push_back({component._order, &component}); }

// _entries is sorted by order and can be searched by halves; _added is not. The entry is emptied
// rather than erased because Call may be walking the list by index right now. A component stopped
// and started again before the next TidyUp has a hole in _entries and a live entry in _added, so a
// hole must not end the search.
void StepList::Remove(Component& component) {
    const auto isIt = [&](const Entry& e) { return e.component == &component; };
    auto found = std::lower_bound(_entries.begin(), _entries.end(), component._order,
                                  [](const Entry& e, uint32_t order) { return e.order < order; });
    if (found == _entries.end() || !isIt(*found)) {
        found = std::find_if(_added.begin(), _added.end(), isIt);
        // Happens while Drain walks entries it has taken out, or for a component that was never
        // entered. Call then skips it by asking IsRunning.
        if (found == _added.end()) return;
    }
    found->component = nullptr;
    ++_holes;
}

// Holes go and new entries come in only here, before a walk, so what a hook adds waits for the
// next one. With orders 1, 4, 7 present and 5, 2 added, the result is 1, 2, 4, 5, 7.
void StepList::TidyUp() {
    if (_holes) {
        std::erase_if(_entries, [](const Entry& e) { return !e.component; });
        std::erase_if(_added, [](const Entry& e) { return !e.component; });
        _holes = 0;
    }
    if (_added.empty()) return;
    const auto byOrder = [](const Entry& a, const Entry& b) { return a.order < b.order; };
    std::sort(_added.begin(), _added.end(), byOrder);
    // An offset rather than an iterator, because the insertion may move the storage.
    const ptrdiff_t before = ptrdiff_t(_entries.size());
    _entries.insert(_entries.end(), _added.begin(), _added.end());
    std::inplace_merge(_entries.begin(), _entries.begin() + before, _entries.end(), byOrder);
    _added.clear();
}

// One hook that throws does not stop the others. The index has already moved on when the hook is
// called, so after the exception is logged the outer loop continues with the next entry.
template <void (Component::*hook)()>
void StepList::Call(const std::vector<Entry>& entries) {
    for (size_t i = 0; i < entries.size();) {
        Component* component = nullptr;
        try {
            while (i < entries.size()) {
                component = entries[i++].component;
                if (component && component->IsRunning()) (component->*hook)();
            }
        } catch (const std::exception& e) {
            Log::Exception(e, component);
        }
    }
}

template <void (Component::*hook)()>
void StepList::Call() {
    TidyUp();
    Call<hook>(_entries);
}

// Each entry is used once: the list is taken out before it is walked. Components that start during
// the walk enter the empty list and get their turn in a further round of the same call.
template <void (Component::*hook)()>
void StepList::Drain() {
    while (!IsEmpty()) {
        TidyUp();
        Call<hook>(std::exchange(_entries, {}));
    }
}

void World::CallFirstFrames() { Get().firstFrames.Drain<&Component::TakeFirstFrame>(); }
void World::CallPhysicsSteps() { Get().physicsSteps.Call<&Component::EachPhysicsStep>(); }
void World::CallFrames() { Get().frames.Call<&Component::EachFrame>(); }
void World::CallAfterFrames() { Get().afterFrames.Call<&Component::AfterEachFrame>(); }

void World::CallHook(Component& component, Hook hook, void (Component::*function)()) {
    if (component.Overrides(hook)) Log::Guarded([&] { (component.*function)(); }, &component);
}

// ---- scenes ----

std::vector<SceneObject*> World::Roots() {
    std::vector<SceneObject*> roots;
    for (const auto& scene : Get().scenes) roots.insert(roots.end(), scene->roots.begin(), scene->roots.end());
    roots.insert(roots.end(), Get().persistent.roots.begin(), Get().persistent.roots.end());
    return roots;
}

Scene& World::Persistent() { return Get().persistent; }

Scene& World::Current() {
    // Makes sure there is always a scene to return. Otherwise the one opened last is current.
    if (Get().scenes.empty()) Open("");
    return *Get().scenes.back();
}

Scene& World::Open(const std::string& name) {
    return *Get().scenes.emplace_back(std::make_unique<Scene>(Scene{name, {}}));
}

// ---- life of components ----

namespace {

// Components of the objects and all below, parents first, in child and component order.
void Collect(const SceneObject& object, std::vector<Component*>& components) {
    for (const auto& component : object.Components()) components.push_back(component.get());
    for (const Transform* child : object.transform().Children()) Collect(child->Object(), components);
}

bool MayRun(const Component& component) { return Application::IsPlaying() || component.RunsInTools(); }

}  // namespace

void World::Activate(const std::vector<SceneObject*>& objects) {
    std::vector<Component*> components;
    for (const SceneObject* object : objects) Collect(*object, components);
    // Two passes, so every component that may be created has been before the first one gets
    // OnActivation. The hooks can add components without disturbing the loops, which walk a list
    // collected beforehand.
    for (Component* component : components) Create(*component);
    for (Component* component : components) StartRunning(*component);
}

void World::Activate(Component& component) {
    Create(component);
    StartRunning(component);
}

void World::Create(Component& component) {
    if (component._isCreated || component._isDoomed || !component.Object().IsActive() || !MayRun(component)) return;
    // Set before the hooks, so that an Activate called from one of them does not create the
    // component twice.
    component._isCreated = true;
    Log::Guarded([&] { component.BeforeCreation(); }, &component);
    // BeforeCreation may have doomed the component. With the flag taken back, DestroyDoomed will
    // not call OnDestruction for one that never had OnCreation.
    if (component._isDoomed) component._isCreated = false;
    else CallHook(component, Hook::OnCreation, &Component::OnCreation);
}

void World::StartRunning(Component& component) {
    if (component._isRunning || component._isDoomed || !component._isEnabled || !component._isCreated ||
        !component.Object().IsActive())
        return;
    component._isRunning = true;
    // Such a component counts as running and gets OnActivation, but enters no step list.
    const bool rests = Application::IsUnseen() && component.IsForTheEye();
    const auto enter = [&](Hook hook, StepList& list) {
        if (component.Overrides(hook) && !rests) list.Add(component);
    };
    if (!component._hadFirstFrame) enter(Hook::BeforeFirstFrame, Get().firstFrames);
    enter(Hook::EachPhysicsStep, Get().physicsSteps);
    enter(Hook::EachFrame, Get().frames);
    enter(Hook::AfterEachFrame, Get().afterFrames);
    // Comes last, so that a component which stops itself in this hook is already in the lists that
    // StopRunning takes it from.
    CallHook(component, Hook::OnActivation, &Component::OnActivation);
}

void World::StopRunning(Component& component) {
    if (!component._isRunning) return;
    component._isRunning = false;
    const auto leave = [&](Hook hook, StepList& list) {
        if (component.Overrides(hook)) list.Remove(component);
    };
    if (!component._hadFirstFrame) leave(Hook::BeforeFirstFrame, Get().firstFrames);
    leave(Hook::EachPhysicsStep, Get().physicsSteps);
    leave(Hook::EachFrame, Get().frames);
    leave(Hook::AfterEachFrame, Get().afterFrames);
    CallHook(component, Hook::OnDeactivation, &Component::OnDeactivation);
}

void World::Deactivate(SceneObject& object) {
    std::vector<Component*> components;
    Collect(object, components);
    // Routines end for everything below, and before the first OnDeactivation. The object must
    // already be inactive when this is called, since the second loop stops only components whose
    // object is.
    for (Component* component : components)
        if (component->_hasRoutines) Routines::StopAll(*component);
    for (Component* component : components)
        if (!component->Object().IsActive()) StopRunning(*component);
}

void World::Notify(Hook hook, const std::function<void(Component&)>& notice) {
    std::vector<Component*> components;
    for (const SceneObject* root : Roots()) Collect(*root, components);
    std::erase_if(components, [&](Component* c) { return !c->Overrides(hook); });
    // Highest order first, the reverse of the step lists.
    std::sort(components.begin(), components.end(), [](Component* a, Component* b) { return a->_order > b->_order; });
    for (Component* component : components)
        if (component->IsRunning()) Log::Guarded([&] { notice(*component); }, component);
}

// ---- destruction ----

void World::Doom(SceneObject& object) {
    if (object._isDoomed) return;
    object.MarkDoomed();
    Get().doomed.push_back(&object);
    // Outside play there is no waiting. If a destruction is already under way, the call returns at
    // once and the running loop picks up the new target.
    if (!Application::IsPlaying()) DestroyDoomed();
}

void World::Doom(Component& component) {
    if (component._isDoomed) return;
    component._isDoomed = true;
    Get().doomed.push_back(&component);
    if (!Application::IsPlaying()) DestroyDoomed();
}

// Takes back marks that came from a doomed parent, and is refused once destruction has begun. If
// only the parent was doomed, its child is cleared with all below; whatever was doomed by itself
// stays marked, and the walk does not go below it.
bool World::Spare(SceneObject& object) {
    if (Get().isDestroying) return false;
    const auto isDoomedItself = [](const Referable& target) {
        return std::find(Get().doomed.begin(), Get().doomed.end(), &target) != Get().doomed.end();
    };
    if (isDoomedItself(object)) return true;
    object._isDoomed = false;
    for (const auto& component : object._components) component->_isDoomed = isDoomedItself(*component);
    for (const Transform* child : object.transform().Children()) Spare(child->Object());
    return true;
}

void World::Bury(std::unique_ptr<Referable> dead) { Get().dead.push_back(std::move(dead)); }

// Each round takes the list out before clearing it, so a destructor that calls Bury adds to a
// fresh list and not to the one being cleared.
void World::FreeDead() {
    // Destructors may bury more.
    while (!Get().dead.empty()) std::exchange(Get().dead, {}).clear();
}

void World::DestroyDoomed() {
    if (std::exchange(Get().isDestroying, true)) return;  // asked for by a hook of the destruction under way
    while (!Get().doomed.empty()) {
        const auto batch = std::exchange(Get().doomed, {});
        // Hooks may put more below, which ends in a further round.
        for (bool isOver = false; !isOver;) {
            std::vector<Component*> components;
            for (Referable* target : batch) {
                if (const auto* object = dynamic_cast<SceneObject*>(target)) Collect(*object, components);
                else if (auto* component = dynamic_cast<Component*>(target)) components.push_back(component);
            }
            // Everything in the batch is stopped before the first OnDestruction is called.
            for (Component* component : components) {
                if (component->_hasRoutines) Routines::StopAll(*component);
                StopRunning(*component);
            }
            isOver = true;
            for (Component* component : components) {
                // Clearing the flag gives each component its last hooks once, even if it was
                // collected twice, through its object and by itself. A round that finds three
                // created components runs their hooks and asks for another; the next finds none
                // and ends the loop.
                if (!std::exchange(component->_isCreated, false)) continue;
                isOver = false;
                CallHook(*component, Hook::OnDestruction, &Component::OnDestruction);
                Log::Guarded([&] { component->AfterDestruction(); }, component);
            }
        }
        // Only now, so that the hooks still find the whole batch in its place.
        for (Referable* target : batch) TakeOut(target);
    }
    Get().isDestroying = false;
}

void World::TakeOut(Referable* target) {
    if (auto* object = dynamic_cast<SceneObject*>(target)) {
        object->EndAllReferences();
        object->Leave();
        // The raw pointer gets a new owner here, so Leave has to come first and end the former
        // ownership. Burying instead of deleting keeps the object valid for a component of it that
        // comes later in the batch.
        Bury(std::unique_ptr<Referable>(object));
    } else if (auto* component = dynamic_cast<Component*>(target)) {
        component->EndReferences();
        Bury(component->Object().Release(*component));
    }
}

void World::DestroyScenes() {
    // The roots are copied because outside play Doom destroys at once, which changes the scene's
    // own list.
    for (const auto& scene : Get().scenes)
        for (SceneObject* root : std::vector(scene->roots)) Doom(*root);
    DestroyDoomed();
    // A scene that hooks have filled again stays, and DestroyEverything takes it in its next
    // round.
    std::erase_if(Get().scenes, [](const auto& scene) { return scene->roots.empty(); });
}

void World::DestroyEverything() {
    // What the last hooks make goes, too; those that make things without end are left to the system.
    for (int round = 0; round < 100 && !Roots().empty(); ++round) {
        // Persistent objects go after the scenes, so the last hooks of scene objects can still use
        // them.
        DestroyScenes();
        for (SceneObject* root : std::vector(Persistent().roots)) Doom(*root);
        DestroyDoomed();
    }
    FreeDead();
}
