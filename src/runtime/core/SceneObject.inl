// The searches of SceneObject.h, which are templates.
#pragma once

#include "runtime/core/World.h"

// The component as another class or interface, or none. Described classes are told apart without the language's search.
template <class T>
T* CastComponent(Component& component) {
    if constexpr (std::derived_from<T, Component>)
        return component.DescribedClass().Is(TypeOf<T>()) ? static_cast<T*>(&component) : nullptr;
    else return dynamic_cast<T*>(&component);
}

template <class T>
T* SceneObject::Get() const {
    for (const auto& component : _components)
        if (T* found = component->IsDoomed() ? nullptr : CastComponent<T>(*component)) return found;
    return nullptr;
}

template <class T>
std::vector<T*> SceneObject::GetAll() const {
    std::vector<T*> all;
    for (const auto& component : _components)
        if (T* found = component->IsDoomed() ? nullptr : CastComponent<T>(*component)) all.push_back(found);
    return all;
}

template <class F>
bool SceneObject::VisitBelow(bool inactive, F&& function) const {
    for (const auto& component : _components)
        if (!component->IsDoomed() && function(*component)) return true;
    for (Transform* child : _transform->Children()) {
        const SceneObject& object = child->Object();
        if ((inactive || object._isActiveSelf) && object.VisitBelow(inactive, function)) return true;
    }
    return false;
}

template <class T>
T* SceneObject::GetBelow(bool inactive) const {
    T* found = nullptr;
    VisitBelow(inactive, [&](Component& component) { return (found = CastComponent<T>(component)) != nullptr; });
    return found;
}

template <class T>
std::vector<T*> SceneObject::GetAllBelow(bool inactive) const {
    std::vector<T*> all;
    VisitBelow(inactive, [&](Component& component) {
        if (T* found = CastComponent<T>(component)) all.push_back(found);
        return false;
    });
    return all;
}

template <class T>
T* SceneObject::GetAbove() const {
    for (const SceneObject* object = this; object; object = object->Parent())
        if (T* found = object->Get<T>()) return found;
    return nullptr;
}

template <class F>
bool SceneObject::VisitAll(bool inactive, F&& function) {
    for (SceneObject* root : World::Roots())
        if ((inactive || root->_isActiveSelf) && root->VisitBelow(inactive, function)) return true;
    return false;
}

template <class T>
T* SceneObject::Find(bool inactive) {
    T* found = nullptr;
    VisitAll(inactive, [&](Component& component) { return (found = CastComponent<T>(component)) != nullptr; });
    return found;
}

template <class T>
std::vector<T*> SceneObject::FindAll(bool inactive) {
    std::vector<T*> all;
    VisitAll(inactive, [&](Component& component) {
        if (T* found = CastComponent<T>(component)) all.push_back(found);
        return false;
    });
    return all;
}

// The counterpart of a component or object in its clone.
Referable* CloneAny(Referable* source, SceneObject* parent, const Vec3* position, const Quat* rotation);

template <class T>
T* Clone(T* source, SceneObject* parent) {
    return dynamic_cast<T*>(CloneAny(dynamic_cast<Referable*>(source), parent, nullptr, nullptr));
}
template <class T>
T* Clone(T* source, Vec3 position, Quat rotation, SceneObject* parent) {
    return dynamic_cast<T*>(CloneAny(dynamic_cast<Referable*>(source), parent, &position, &rotation));
}
