/*
 * Reads, writes, clones and calls the handlers that files attach to events. Read stores an entry
 * only if ReadHandler accepts it, and Call then finds targets and values when the event happens.
 * Handlers that name a class are looked up from _owner upwards, which Read sets and MoveReferences
 * turns to the clone's component. Describe hands these methods to the type system, which copies by
 * assign first and moves references afterwards.
 */
#include "runtime/core/Bindings.h"

#include "runtime/core/Json.h"
#include "runtime/core/SceneObject.h"
#include "runtime/core/ValueFiles.h"

namespace {

// The first component of the class on the object, or on the nearest one above that has it.
Component* FindAbove(const Component& from, const Type& type) {
    // Begins with the component's own object, which therefore wins over its parents.
    for (const SceneObject* object = &from.Object(); object; object = object->Parent())
        if (Component* found = object->NthComponent(type, 0)) return found;
    return nullptr;
}

Component* FirstWith(const SceneObject& object, const std::string& operation) {
    for (const auto& component : object.Components())
        if (component->DescribedClass().FindOperation(operation)) return component.get();
    return nullptr;
}

}  // namespace

void AuthoredHandlers::Call(std::span<const Value> eventValues) const {
    const auto handlers = _handlers;  // a call may change them
    for (const AuthoredHandler& handler : handlers) {
        Component* target = handler.on.Get();
        // Searched anew at each call, so the target follows when the object gets another parent.
        if (handler.onClass && _owner) target = FindAbove(*_owner, *handler.onClass);
        if (!target || target->IsDoomed()) continue;
        const Place place{&target->DescribedClass(), target};
        // ReadHandler kept only handlers whose class had the operation; this lookup relies on
        // that.
        const Operation* operation = place.type->FindOperation(handler.call);
        Value with = handler.with;
        if (handler.withClass && _owner) with = Value(Ref<Component>(FindAbove(*_owner, *handler.withClass)));
        // An authored value replaces all of the event's values. Without one, an operation with one
        // parameter gets the first of an event's three: min(3, 1) = 1.
        const bool isAuthored = !with.IsNone();
        const std::span<const Value> values = isAuthored ? std::span(&with, 1) : eventValues;
        // What takes less than the event brings gets what it takes.
        operation->Call(place, values.first(std::min(values.size(), operation->ParameterCount())));
    }
}

bool AuthoredHandlers::Read(const JsonNode& node, ReadContext& context) {
    // Checked before anything is cleared, so a node of the wrong kind leaves the handlers as they
    // were.
    if (node.GetKind() != JsonNode::Kind::Array) return false;
    _owner = context.component;
    _handlers.clear();
    for (const auto& entry : node.Elements()) {
        AuthoredHandler handler;
        // A bad entry is dropped alone; the others stay in their order.
        if (ReadHandler(*entry, context, handler)) _handlers.push_back(std::move(handler));
    }
    return true;
}

// False drops the handler. The operation is looked up already here, so that a wrong name is
// reported at loading and not at the event.
bool AuthoredHandlers::ReadHandler(const JsonNode& node, ReadContext& context, AuthoredHandler& handler) {
    const auto on = node.Member("on"), call = node.Member("call"), with = node.Member("with");
    if (!on || !call) {
        context.Warn("a handler needs \"on\" and \"call\"");
        return false;
    }
    handler.call = call->Text();
    const Type* type = nullptr;
    // With '#' it is a certain object or component of the file, else the name of a class to be
    // searched for at each call.
    if (on->Text().starts_with('#')) {
        const Ref<Referable> target = context.Resolve(on->Text(), TypeOf<Ref<Referable>>());
        if (!target) return false;
        const auto object = target.As<SceneObject>();
        // An object stands for its first component that has the operation. What is neither object
        // nor component leaves this null and ends in the warning below.
        handler.on = object ? FirstWith(*object, handler.call) : dynamic_cast<Component*>(target.Get());
        type = handler.on ? &handler.on->DescribedClass() : nullptr;
    } else type = handler.onClass = Type::Find(on->Text());
    const Operation* operation = type ? type->FindOperation(handler.call) : nullptr;
    if (!operation) {
        context.Warn("\"" + on->Text() + "\" has no operation \"" + handler.call + "\"");
        return false;
    }
    if (!with) return true;
    // { "component": "Dock" } stores only the class; Call finds the component itself.
    if (const auto className = with->Member("component")) {
        handler.withClass = Type::Find(className->Text());
        if (!handler.withClass) context.Warn("there is no component \"" + className->Text() + "\"");
        return handler.withClass != nullptr;
    }
    // A value for an operation without parameters is ignored with a warning, and the handler still
    // counts.
    const Type* parameter = operation->Parameter(0);
    if (!parameter) {
        context.Warn("\"" + handler.call + "\" takes no value");
        return true;
    }
    // Makes a value of the parameter's own type and reads into it: with an int parameter, "with":
    // 2 becomes the int 2.
    return ReadValue(*parameter, handler.with.Make(*parameter), *with, context);
}

// Must stay in step with ReadHandler, which reads the same names and forms.
void AuthoredHandlers::Write(JsonWriter& writer, WriteContext& context) const {
    writer.ArrayStart();
    for (const AuthoredHandler& handler : _handlers) {
        writer.ObjectStart();
        writer.PropertyName("on");
        writer.Value(handler.onClass ? handler.onClass->Name() : handler.on ? context.NameOf(*handler.on) : "");
        writer.PropertyName("call");
        writer.Value(handler.call);
        // Left out when nothing was authored, so that after reading the event's own values are
        // passed on again.
        if (handler.withClass || !handler.with.IsNone()) writer.PropertyName("with");
        if (handler.withClass) {
            writer.ObjectStart();
            writer.PropertyName("component");
            writer.Value(handler.withClass->Name());
            writer.ObjectEnd();
        } else if (!handler.with.IsNone()) WriteValue(*handler.with.Type(), handler.with.Address(), writer, context);
        writer.ObjectEnd();
    }
    writer.ArrayEnd();
}

// Runs on the copy. What has no counterpart lies outside the copied tree, and the reference to it
// stays.
void AuthoredHandlers::MoveReferences(const Counterparts& counterparts) {
    const auto move = [&](Ref<Component>& ref) {
        Referable* counterpart = ref ? counterparts.Of(*ref) : nullptr;
        // The cast holds because a component's counterpart is a component of the same class.
        if (counterpart) ref = static_cast<Component*>(counterpart);
    };
    move(_owner);
    for (AuthoredHandler& handler : _handlers) {
        move(handler.on);
        // The authored value can itself hold references into the copied tree.
        if (!handler.with.IsNone()) ::MoveReferences(*handler.with.Type(), handler.with.Place().address, counterparts);
    }
}

// The addresses are those of a whole Bindings, taken as its base AuthoredHandlers, so that base
// has to stay at its start. Assigning through it leaves out the handlers that code added to the
// Event.
void AuthoredHandlers::Describe(Type::Operations& operations) {
    operations.assign = [](void* to, const void* from) {
        *static_cast<AuthoredHandlers*>(to) = *static_cast<const AuthoredHandlers*>(from);
    };
    operations.read = [](void* to, const JsonNode& node, ReadContext& context) {
        return static_cast<AuthoredHandlers*>(to)->Read(node, context);
    };
    operations.write = [](const void* from, JsonWriter& writer, WriteContext& context) {
        static_cast<const AuthoredHandlers*>(from)->Write(writer, context);
    };
    operations.moveReferences = [](void* value, const Counterparts& counterparts) {
        static_cast<AuthoredHandlers*>(value)->MoveReferences(counterparts);
    };
}
