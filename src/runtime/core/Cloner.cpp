/*
 * Clones a tree of objects in two passes. CopyBelow makes the objects and components from the top
 * down, and CopyMembers fills them and notes which copy belongs to which source. Only then does
 * Copy move the references, since one may point to an object that is copied later. CloneAny puts
 * the finished tree into the scene, so hooks never see half a copy.
 */
#include "runtime/core/Cloner.h"

#include "runtime/core/Log.h"
#include "runtime/core/SceneObject.h"

SceneObject& Cloner::Copy(const SceneObject& source) {
    SceneObject& copy = CopyBelow(source, nullptr);
    // The exchange empties the list for another Copy; the counterparts stay for Copies.
    for (Component* component : std::exchange(_withReferences, {}))
        MoveReferences({&component->DescribedClass(), component}, _counterparts);
    return copy;
}

SceneObject& Cloner::CopyBelow(const SceneObject& source, SceneObject* parent) {
    auto& copy = *new SceneObject(source.Name);
    copy.Tag = source.Tag;
    copy.Layer = source.Layer;
    copy._isActiveSelf = source._isActiveSelf;
    // Joined before the refresh, because activity depends on the parents too.
    copy.Join(nullptr, parent);
    copy.RefreshActivity();
    _counterparts.Add(source, copy);

    const Transform& transform = source.transform();
    // A new object has a plain Transform. Another class must replace it before pose and members
    // are copied, or they would go to the one thrown away.
    if (&transform.DescribedClass() != &TypeOf<Transform>())
        copy.ReplaceTransform(
            std::unique_ptr<Transform>(dynamic_cast<Transform*>(transform.DescribedClass().Make().release())),
            transform.DescribedClass());
    copy.transform().CopyPose(transform);
    CopyMembers(transform, copy.transform());

    // The first component is the transform, done above.
    for (size_t i = 1; i < source._components.size(); ++i) {
        const Component& component = *source._components[i];
        if (component.IsDoomed()) continue;
        Component& made = *copy.Own(component.DescribedClass());
        made._isEnabled = component._isEnabled;
        CopyMembers(component, made);
    }
    // Doomed children get no counterpart, so a reference to one still points to the source's
    // child.
    for (const Transform* child : transform.Children())
        if (!child->Object().IsDoomed()) CopyBelow(child->Object(), &copy);
    return copy;
}

void Cloner::CopyMembers(const Component& source, Component& copy) {
    _counterparts.Add(source, copy);
    const Type& type = source.DescribedClass();
    // Place takes no const pointer; the source is only read.
    const Place from{&type, const_cast<Component*>(&source)}, to{&type, &copy};
    bool holdsReferences = false;
    type.ForEachMember([&](const Member& member) {
        if (!member.IsStored()) return;
        // A member with an address is assigned in place, any other goes through its getter and
        // setter.
        if (const Place place = member.In(to)) member.Type().Values().assign(place.address, member.In(from).address);
        else member.Set(to, member.Get(from));
        holdsReferences |= member.Type().HoldsReferences();
    });
    if (holdsReferences) _withReferences.push_back(&copy);
}

// A component brings its whole object along, and the result is the copy of just that component.
// Null gives null without an error.
Referable* CloneAny(Referable* source, SceneObject* parent, const Vec3* position, const Quat* rotation) {
    auto* component = dynamic_cast<Component*>(source);
    SceneObject* object = component ? &component->Object() : dynamic_cast<SceneObject*>(source);
    if (!object || object->IsDoomed()) {
        if (source) Log::Error("Only living scene objects and their components can be cloned", source);
        return nullptr;
    }
    Cloner cloner;
    SceneObject& copy = cloner.Copy(*object);
    // Named before it enters the scene, where hooks may already read the name.
    copy.Name += "(Clone)";
    copy.EnterScene(parent, position, rotation);
    // The last hooks may have destroyed it again: it still reads until the next destruction point.
    return cloner.Copies().Of(*source);
}
