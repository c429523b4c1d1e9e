/*
 * Builds scene objects, links them into trees and scenes, and marks them for destruction. An
 * object owns its components, of which the transform is the first; the tree itself is kept in the
 * transforms' parent and child pointers, and objects without a parent stand in their scene's
 * roots. Changes go in two steps: links and flags are set for the whole subtree without running
 * hooks, and only then is World told to activate or deactivate. Objects outside all scenes get the
 * first step only.
 */
#include "runtime/core/SceneObject.h"

#include "runtime/core/Log.h"
#include "runtime/core/Resources.h"

DESCRIBE(SceneObject, void)

SceneObject& SceneObject::Create(std::string name, SceneObject* parent) {
    auto& object = *new SceneObject(std::move(name));
    object.Join(&World::Current(), parent);
    // A new object counts as active, so this changes something only below an inactive parent.
    object.UpdateActivity();
    return object;
}

SceneObject::SceneObject(std::string name) : Name(std::move(name)) {
    static int lastId = 0;
    _id = ++lastId;
    auto transform = std::make_unique<Transform>();
    // Set before Own, which copies it into the component. The transform has to be owned first, as
    // ReplaceTransform relies on its being at the front.
    _transform = transform.get();
    Own(std::move(transform), TypeOf<Transform>());
}

SceneObject::~SceneObject() {
    // Deleting a child's object deletes what is below it in turn. This object is not unlinked here
    // from its parent or its scene's roots; Leave does that.
    for (Transform* child : _transform->_children) delete &child->Object();
}

// ---- components ----

Component& SceneObject::Own(std::unique_ptr<Component> component, const Type& type) {
    static uint32_t lastOrder = 0;
    component->_object = this;
    component->_transform = _transform;
    component->_type = &type;
    // One count for all objects, so a component attached later has the higher order, whichever
    // object it is on.
    component->_order = ++lastOrder;
    // A component added to an object that is already marked is marked from the start.
    component->_isDoomed = _isDoomed;
    return *_components.emplace_back(std::move(component));
}

Component* SceneObject::Own(const Type& type) {
    // A transform, plain or derived, is refused because the constructor has made the object's only
    // one. A type whose Make() gives nothing ends in the same error.
    auto made = type.Is(TypeOf<Component>()) && !type.Is(TypeOf<Transform>()) ? type.Make() : nullptr;
    if (!made) {
        Log::Error(type.FullName() + " is no component that can be added", this);
        return nullptr;
    }
    return &Own(std::unique_ptr<Component>(static_cast<Component*>(made.release())), type);
}

Component& SceneObject::Attach(std::unique_ptr<Component> component, const Type& type) {
    Component& attached = Own(std::move(component), type);
    if (IsInScene()) World::Activate(attached);
    return attached;
}

Component* SceneObject::Add(const Type& type) {
    Component* attached = Own(type);
    if (attached && IsInScene()) World::Activate(*attached);
    return attached;
}

Component* SceneObject::NthComponent(const Type& type, size_t n) const {
    // The count goes down only at a match, as the tests before it cut the rest short. With n = 1
    // and components A, B, A, the first A takes n to 0, B leaves it alone and the second A is
    // returned.
    for (const auto& component : _components)
        if (!component->_isDoomed && component->DescribedClass().Is(type) && n-- == 0) return component.get();
    return nullptr;
}

std::unique_ptr<Component> SceneObject::Release(Component& component) {
    const auto found =
        std::find_if(_components.begin(), _components.end(), [&](const auto& c) { return c.get() == &component; });
    // The component must belong to this object. Ownership is moved out first, so erase removes
    // only an empty slot.
    auto released = std::move(*found);
    _components.erase(found);
    return released;
}

Transform& SceneObject::ReplaceTransform(std::unique_ptr<Transform> transform, const Type& type) {
    Transform& made = *transform;
    made.TakePlaceOf(*_transform);
    made._object = this;
    made._type = &type;
    made._order = _transform->_order;
    _transform = &made;
    // This destroys the old transform, so its place and order are taken over above. The other
    // components still point to it until the loop below has run.
    _components.front() = std::move(transform);
    for (const auto& component : _components) component->_transform = &made;
    return made;
}

// ---- activity ----

void SceneObject::SetActive(bool active) {
    if (_isActiveSelf == active) return;
    _isActiveSelf = active;
    UpdateActivity();
}

void SceneObject::UpdateActivity() {
    // The flags are refreshed even outside scenes, where no hooks follow. SetActive(true) below an
    // inactive parent changes only _isActiveSelf, so it stops here.
    if (!RefreshActivity() || !IsInScene()) return;
    if (_isActive) World::Activate({this});
    else World::Deactivate(*this);
}

bool SceneObject::RefreshActivity() {
    const bool active = _isActiveSelf && (!Parent() || Parent()->_isActive);
    if (active == _isActive) return false;
    _isActive = active;
    // Goes down only where something changed: a child that is switched off itself stays inactive,
    // and what is below it already is. The parent's flag must be set before this, as the children
    // read it.
    for (Transform* child : _transform->_children) child->Object().RefreshActivity();
    return true;
}

// ---- scenes ----

void SceneObject::Join(Scene* scene, SceneObject* parent) {
    if (parent) {
        _transform->_parent = &parent->transform();
        _transform->_parent->_children.push_back(_transform);
        _transform->GrowOld();
    } else if (scene) scene->roots.push_back(this);
    // The parent's scene wins over the one passed in, so an object put below a template is outside
    // all scenes as well.
    MoveTo(parent ? parent->_scene : scene);
    if (parent && parent->_isDoomed) MarkDoomed();
}

void SceneObject::Leave() {
    if (_transform->_parent) std::erase(_transform->_parent->_children, _transform);
    else if (_scene) std::erase(_scene->roots, this);
    _transform->_parent = nullptr;
}

void SceneObject::MoveTo(Scene* scene) {
    // Relies on a whole subtree sharing one scene: if the top is there already, so is everything
    // below.
    if (_scene == scene) return;
    _scene = scene;
    for (Transform* child : _transform->_children) child->Object().MoveTo(scene);
}

void SceneObject::EnterScene(SceneObject* parent, const Vec3* position, const Quat* rotation) {
    Join(&World::Current(), parent);
    // A position needs a rotation with it, since both are read. The pose is set before activation,
    // so that hooks find the object in its place.
    if (position) _transform->SetPose(*position, *rotation);
    RefreshActivity();
    // UpdateActivity would not do here: it tells World only about a change, and an object that was
    // active outside the scene has none.
    if (IsInScene()) World::Activate({this});
}

void SceneObject::EnterScene(const std::vector<SceneObject*>& roots, Scene& scene) {
    // All roots join before any is activated, so a hook of the first can already find the last.
    for (SceneObject* root : roots) root->Join(&scene, nullptr);
    World::Activate(roots);
}

void SceneObject::KeepAcrossScenes() {
    // A child of a persistent object is in the persistent scene already, so it returns here and
    // keeps its parent.
    if (!IsInScene() || _scene == &World::Persistent()) return;
    _transform->SetParent(nullptr);
    std::erase(_scene->roots, this);
    World::Persistent().roots.push_back(this);
    MoveTo(&World::Persistent());
}

SceneObject* SceneObject::FindByName(std::string_view name) {
    SceneObject* found = nullptr;
    // The visit goes over components, but each object has at least its transform, so one without
    // others is found too. The first match ends it.
    VisitAll(false, [&](Component& component) {
        if (component.Object().Name == name) found = &component.Object();
        return found != nullptr;
    });
    return found;
}

// ---- destruction ----

void SceneObject::MarkDoomed() {
    _isDoomed = true;
    for (const auto& component : _components) component->_isDoomed = true;
    for (Transform* child : _transform->_children) child->Object().MarkDoomed();
}

void SceneObject::EndAllReferences() {
    EndReferences();
    for (const auto& component : _components) component->EndReferences();
    for (Transform* child : _transform->_children) child->Object().EndAllReferences();
}

void Destroy(Referable* target) {
    if (!target) return;
    // Resources are handled first, as they belong to no object and would fail the scene test
    // below.
    if (auto* resource = dynamic_cast<Resource*>(target)) return Resources::DestroyMade(*resource);
    auto* component = dynamic_cast<Component*>(target);
    SceneObject* object = component ? &component->Object() : dynamic_cast<SceneObject*>(target);
    // A transform cannot go alone, because its object and the other components point to it; the
    // object has to be destroyed instead.
    if (!object || !object->IsInScene() || dynamic_cast<Transform*>(target)) {
        Log::Error("Only objects in scenes, their components and resources made at run time can be destroyed", target);
        return;
    }
    if (component) World::Doom(*component);
    else World::Doom(*object);
}

std::string ToText(const SceneObject& object) { return object.Name + " (SceneObject)"; }
std::string ToText(const Component& component) {
    return component.Object().Name + " (" + component.DescribedClass().Name() + ")";
}
std::string ToText(const Referable* target) {
    // For null both casts give null, so the text is empty.
    if (const auto* component = dynamic_cast<const Component*>(target)) return ToText(*component);
    if (const auto* object = dynamic_cast<const SceneObject*>(target)) return ToText(*object);
    return "";
}
