/*
 * Follows each finger from touch-down to lift and calls the pointer hooks of the components it
 * meets. In the POINTERS phase ProcessAll runs the modules that sit on the object of the current
 * EventSystem and makes the others let go. Process reads the touches, casts a ray for each one it
 * follows and passes it through Press, Move and Release, which share one Pointer per touch id.
 * Press chooses the receivers of the later hooks, so it has to come first.
 */
#include "runtime/interface/InputModule.h"

#include <algorithm>

#include "runtime/core/Game.h"
#include "runtime/core/Log.h"
#include "runtime/interface/EventSystem.h"
#include "runtime/picture/Screen.h"

DESCRIBE(InputModule, Component, _inputSource)

namespace {

// On a screen of 1920 by 1080 a finger has to get 10.8 pixels away from where it came down before
// a drag begins.
constexpr float DragShare = 0.01f;  // of the shorter side of the screen

// Raw pointers, so a module has to be taken out again when it is deactivated.
std::vector<InputModule*> running;

// The nearest object, from there upwards, that has a component for this hook.
SceneObject* HandlerOf(SceneObject* object, Hook hook) {
    // Asks the running components of one object before it climbs to the parent, so the handler
    // nearest to the hit wins. A null start gives null.
    for (; object; object = object->Parent())
        for (const auto& component : object->Components())
            if (component->IsRunning() && component->Handles(hook)) return object;
    return nullptr;
}

void Tell(const Ref<SceneObject>& object, Hook hook, void (Component::*call)(const PointerData&),
          const PointerData& data) {
    if (!object || !object->IsActive()) return;
    // The handlers are gathered before the first call, since a hook may add or remove components
    // and upset a loop over Components() itself. For the same reason each Ref is tested again
    // before its call.
    std::vector<Ref<Component>> components;
    for (const auto& component : object->Components())
        if (component->IsRunning() && component->Handles(hook)) components.push_back(component.get());
    for (const Ref<Component>& component : components)
        if (component) Log::Guarded([&] { ((*component).*call)(data); }, component.Get());
}

bool IsBelow(const SceneObject* object, const Ref<SceneObject>& other) {
    return object && other && object->transform().IsBelow(other->transform());
}

}  // namespace

void InputModule::OnActivation() { running.push_back(this); }
void InputModule::OnDeactivation() { std::erase(running, this); }

// A module whose system is off lets go of what it held.
static void ProcessAll() {
    // Loops over a copy, because a hook called from here may activate or deactivate modules and so
    // change the list.
    for (const Ref<InputModule>& module : std::vector<Ref<InputModule>>(running.begin(), running.end())) {
        if (!module) continue;
        // Asked anew for each module, as a hook called by the one before may have switched the
        // current system.
        const EventSystem* current = EventSystem::Current();
        if (current && &module->Object() == &current->Object()) module->Process();
        else module->ReleaseAll();
    }
}
// Registers ProcessAll during static initialisation; the comma expression merely yields an int to
// initialise.
static const int processing = (Game::InPhase(Phase::POINTERS, &ProcessAll), 0);

InputSource* InputModule::GetInputSource() {
    // Takes the source that was set, else one on the same object, else adds a plain one. The
    // result is kept for later calls.
    if (!_inputSource) _inputSource = Object().Get<InputSource>();
    if (!_inputSource) _inputSource = Object().Add<InputSource>();
    return _inputSource.Get();
}

void InputModule::Process() {
    InputSource* source = GetInputSource();
    const int count = source->TouchCount();
    std::vector<int> present;
    for (int i = 0; i < count; ++i) {
        const TouchPoint2D touch = source->GetTouch(i);
        present.push_back(touch.id);
        const auto known = _pointers.find(touch.id);
        // A second Began for an id that is still held ends the old press without a click. A touch
        // that is unknown and not just beginning is skipped, such as one still down after
        // ReleaseAll: it counts again only from its next Began.
        if (touch.phase == TouchPhase::Began && known != _pointers.end()) {
            Release(known->second, nullptr, false);
            _pointers.erase(known);
        } else if (touch.phase != TouchPhase::Began && known == _pointers.end()) continue;
        Pointer& pointer = _pointers[touch.id];
        pointer.data.id = touch.id;
        // Has to come before the new position is stored, as it needs the old one.
        pointer.data.delta = touch.phase == TouchPhase::Began ? Vec2() : touch.position - pointer.data.position;
        pointer.data.position = touch.position;
        const auto hits = RayCaster::Cast(touch.position);
        // Without a hit the last point stays.
        if (!hits.empty()) pointer.data.point = hits.front().point;
        if (touch.phase == TouchPhase::Began) Press(pointer, hits);
        else Move(pointer, hits);
        // Comes after Move, so the last motion still counts. Of the leaving phases only Ended may
        // click.
        if (IsLeaving(touch.phase)) {
            Release(pointer, hits.empty() ? nullptr : hits.front().object.Get(), touch.phase == TouchPhase::Ended);
            _pointers.erase(touch.id);
        }
    }
    // Fingers that went without a word.
    for (auto pointer = _pointers.begin(); pointer != _pointers.end();) {
        const bool isGone = std::find(present.begin(), present.end(), pointer->first) == present.end();
        if (isGone) Release(pointer->second, nullptr, false);
        pointer = isGone ? _pointers.erase(pointer) : std::next(pointer);
    }
}

void InputModule::ReleaseAll() {
    // The map is emptied before any hook runs, so a hook that gets back here finds nothing left to
    // release.
    for (auto& [id, pointer] : std::exchange(_pointers, {})) Release(pointer, nullptr, false);
}

void InputModule::Press(Pointer& pointer, const std::vector<RayCaster::Hit>& hits) {
    SceneObject* hit = hits.empty() ? nullptr : hits.front().object.Get();
    pointer.data.pressPoint = pointer.data.point;
    pointer.pressedAt = pointer.data.position;
    pointer.hit = hit;
    pointer.isDown = true;
    // Each hook looks for its own receiver, so a button may take the click while a list around it
    // takes the drag.
    pointer.entered = HandlerOf(hit, Hook::OnPointerExit);
    pointer.clicked = HandlerOf(hit, Hook::OnPointerClick);
    pointer.dragged = HandlerOf(hit, Hook::OnDrag);
    pointer.pressed = HandlerOf(hit, Hook::OnPointerDown);
    Tell(pointer.pressed, Hook::OnPointerDown, &Component::OnPointerDown, pointer.data);
    // Whoever handles only the end of a press is told of that, too.
    if (!pointer.pressed) pointer.pressed = HandlerOf(hit, Hook::OnPointerUp);
}

void InputModule::Move(Pointer& pointer, const std::vector<RayCaster::Hit>& hits) {
    const SceneObject* under = hits.empty() ? nullptr : hits.front().object.Get();
    // The exchange clears the field, so the exit is told once; Move does not enter the object
    // again when the finger comes back.
    if (pointer.entered && !IsBelow(under, pointer.entered))
        Tell(std::exchange(pointer.entered, nullptr), Hook::OnPointerExit, &Component::OnPointerExit, pointer.data);
    if (!pointer.dragged) return;
    if (!pointer.isDragging) {
        const float reach = DragShare * float(std::min(Screen::Width(), Screen::Height()));
        // Measured from the place of the press and not from the last frame, so slow movement adds
        // up to a drag as well.
        if (Distance(pointer.data.position, pointer.pressedAt) < reach) return;
        pointer.isDragging = true;
        // An enclosing object that takes the drag frees the pressed one.
        if (pointer.pressed && !(pointer.pressed == pointer.dragged)) {
            Tell(std::exchange(pointer.pressed, nullptr), Hook::OnPointerUp, &Component::OnPointerUp, pointer.data);
            pointer.clicked = nullptr;
        }
        if (pointer.clicked && !(pointer.clicked == pointer.dragged)) pointer.clicked = nullptr;
        Tell(pointer.dragged, Hook::OnDragBegin, &Component::OnDragBegin, pointer.data);
    }
    // The frame that begins a drag can send OnDragBegin and OnDrag, with the delta of that frame
    // alone. A resting finger sends no OnDrag.
    if (pointer.data.delta != Vec2()) Tell(pointer.dragged, Hook::OnDrag, &Component::OnDrag, pointer.data);
}

void InputModule::Release(Pointer& pointer, const SceneObject* under, bool mayClick) {
    // Lets each press end once: a second call finds isDown false and does nothing.
    if (!std::exchange(pointer.isDown, false)) return;
    const auto exit = [&] {
        Tell(std::exchange(pointer.entered, nullptr), Hook::OnPointerExit, &Component::OnPointerExit, pointer.data);
    };
    // Without a click the exit comes before the up, so the receiver already knows that the finger
    // is gone. Otherwise the exit comes last, after up, click and drag end. The second call is
    // harmless, since entered is null by then and Tell ignores null.
    if (!mayClick) exit();
    Tell(pointer.pressed, Hook::OnPointerUp, &Component::OnPointerUp, pointer.data);
    // The finger has to leave over something whose nearest click handler is the one found at the
    // press; the object hit may differ, say another child of the same button.
    const bool isClick = mayClick && !pointer.isDragging && pointer.clicked &&
                         HandlerOf(const_cast<SceneObject*>(under), Hook::OnPointerClick) == pointer.clicked.Get();
    if (isClick) Tell(pointer.clicked, Hook::OnPointerClick, &Component::OnPointerClick, pointer.data);
    if (pointer.isDragging) Tell(pointer.dragged, Hook::OnDragEnd, &Component::OnDragEnd, pointer.data);
    exit();
}
