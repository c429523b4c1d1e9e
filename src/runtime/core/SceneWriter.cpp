/*
 * Turns trees of scene objects into one JSON text in two passes. NameAll first numbers every
 * object, then WriteObject writes each with its components and children. The order matters because
 * a member may refer to an object that is written later, and NameOf can answer only from the
 * finished numbers. The numbers stay in the writer after Write.
 */
#include "runtime/core/SceneWriter.h"

#include "runtime/core/Resources.h"
#include "runtime/core/SceneObject.h"

std::string SceneWriter::Write(const std::vector<SceneObject*>& roots) {
    for (const SceneObject* root : roots) NameAll(*root);
    _writer.ObjectStart();
    _writer.PropertyName("objects");
    _writer.ArrayStart();
    for (SceneObject* root : roots) WriteObject(*root);
    _writer.ArrayEnd();
    _writer.ObjectEnd();
    return _writer.Text();
}

void SceneWriter::NameAll(const SceneObject& object) {
    // The size is read before the new entry is made, so numbers start at 1 and run depth first: a
    // root is 1, its first child 2, that child's child 3, the root's second child 4.
    _ids[&object] = std::to_string(_ids.size() + 1);
    for (const Transform* child : object.transform().Children()) NameAll(child->Object());
}

std::string SceneWriter::NameOf(Referable& target) {
    if (const auto* resource = dynamic_cast<Resource*>(&target)) return resource->Name();
    const auto* component = dynamic_cast<Component*>(&target);
    const SceneObject* object = component ? &component->Object() : dynamic_cast<SceneObject*>(&target);
    const auto id = _ids.find(object);
    // An object outside the written roots has no number, so a reference to it gets an empty name.
    if (id == _ids.end()) return "";
    if (!component) return "#" + id->second;
    const Type& type = component->DescribedClass();
    // Counts the components of this class or a derived one that come before it. In object 3 the
    // first Light is "#3:Light" and the second "#3:Light:1".
    size_t index = 0;
    while (object->NthComponent(type, index) && object->NthComponent(type, index) != component) ++index;
    return "#" + id->second + ":" + type.Name() + (index ? ":" + std::to_string(index) : "");
}

void SceneWriter::WriteObject(SceneObject& object) {
    const auto write = [this](const char* key, const auto& value) {
        _writer.PropertyName(key);
        WriteValue(TypeOf<std::remove_cvref_t<decltype(value)>>(), &value, _writer, *this);
    };
    const Transform& transform = object.transform();
    _writer.ObjectStart();
    write("id", _ids[&object]);
    write("name", object.Name);
    write("tag", object.Tag);
    write("layer", object.Layer);
    // The object's own switch, not the combined state; otherwise a child below an inactive parent
    // would be written as switched off itself.
    write("active", object.IsActiveSelf());
    write("position", transform.LocalPosition());
    write("rotation", transform.LocalRotation());
    write("scale", transform.LocalScale());
    _writer.PropertyName("components");
    _writer.ArrayStart();
    for (const auto& component : object.Components()) {
        // The transform is written above as position, rotation and scale.
        if (component.get() == &transform) continue;
        _writer.ObjectStart();
        _writer.PropertyName(component->DescribedClass().Name());
        WriteMembers(PlaceOf(*component), _writer, *this);
        write("enabled", component->IsEnabled());
        _writer.ObjectEnd();
    }
    _writer.ArrayEnd();
    _writer.PropertyName("children");
    _writer.ArrayStart();
    for (const Transform* child : transform.Children()) WriteObject(child->Object());
    _writer.ArrayEnd();
    _writer.ObjectEnd();
}
