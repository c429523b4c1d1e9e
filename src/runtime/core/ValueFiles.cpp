/*
 * Walks type descriptions and JSON side by side to read and write values. ReadValue goes through
 * ReadAny, which picks a way by type and kind; lists and records call ReadValue again for their
 * parts, so a part that does not fit gives a warning of its own and the rest is still read.
 * WriteValue and WriteMembers do the reverse. The ReadContext carries the path for messages, which
 * nested calls extend and then restore. MoveReferences walks values the same way to point
 * references at counterparts.
 */
#include "runtime/core/ValueFiles.h"

#include <limits>

#include "runtime/core/Enum.h"
#include "runtime/core/Json.h"
#include "runtime/core/Log.h"
#include "runtime/core/Resources.h"
#include "runtime/core/SceneObject.h"
#include "runtime/core/Text.h"

// ---- messages ----

std::string ReadContext::Where() const {
    // The parts add up to, say, level.json, object "Lamp", Light.colours[2]. Empty parts are left
    // out.
    std::string where = _file;
    if (!object.empty()) where += ", object \"" + object + "\"";
    if (type) where += ", " + type->Name();
    if (!member.empty()) where += "." + member;
    return where;
}
void ReadContext::Warn(const std::string& problem) const { Log::Warning(Where() + ": " + problem); }
void ReadContext::Error(const std::string& problem) const { Log::Error(Where() + ": " + problem); }

Referable* ReadContext::Resolve(const std::string& text, const Type& reference) {
    Referable* found = Resources::LoadFor(*reference.Reference().target, text);
    // Something that loads but is not accepted by the reference counts as missing and gives the
    // same warning.
    if (found && reference.Reference().accepts(found)) return found;
    Warn("there is no \"" + text + "\"");
    return nullptr;
}

// ---- reading ----

namespace {

template <class T>
bool ReadNumber(void* to, const JsonNode& node) {
    if (!node.IsNumber()) return false;
    if constexpr (std::is_integral_v<T>) {
        // A node held as Double is refused for integers even if its fraction is zero, so nothing
        // is rounded silently.
        if (node.GetKind() == JsonNode::Kind::Double) return false;
        const int64_t number = node.Whole();
        // Keeps numbers from wrapping: 300 for a uint8_t is refused instead of becoming 44, and so
        // is -1 for any unsigned type.
        if (!std::in_range<T>(number)) return false;
        *static_cast<T*>(to) = T(number);
    } else *static_cast<T*>(to) = T(node.Number());
    return true;
}

bool ReadPrimitive(const Type& type, void* to, const JsonNode& node) {
    if (type.Is(TypeOf<bool>())) {
        if (node.GetKind() != JsonNode::Kind::Boolean) return false;
        *static_cast<bool*>(to) = node.Boolean();
        return true;
    }
    using Reader = bool (*)(void*, const JsonNode&);
    // char goes through signed char because std::in_range does not take char, which limits it to
    // -128 to 127. at() throws for a type that is not listed, so a new primitive type needs an
    // entry here.
    static const std::unordered_map<const Type*, Reader> readers = {
        {&TypeOf<char>(), ReadNumber<signed char>},  {&TypeOf<int8_t>(), ReadNumber<int8_t>},
        {&TypeOf<uint8_t>(), ReadNumber<uint8_t>},   {&TypeOf<int16_t>(), ReadNumber<int16_t>},
        {&TypeOf<uint16_t>(), ReadNumber<uint16_t>}, {&TypeOf<int32_t>(), ReadNumber<int32_t>},
        {&TypeOf<uint32_t>(), ReadNumber<uint32_t>}, {&TypeOf<int64_t>(), ReadNumber<int64_t>},
        {&TypeOf<uint64_t>(), ReadNumber<uint64_t>}, {&TypeOf<float>(), ReadNumber<float>},
        {&TypeOf<double>(), ReadNumber<double>},
    };
    return readers.at(&type)(to, node);
}

bool ReadEnumeration(const Type& type, void* to, const JsonNode& node) {
    // Stays empty when the node is neither a text nor a whole number; then nothing is set and
    // ReadValue warns.
    std::optional<int64_t> value;
    if (node.GetKind() == JsonNode::Kind::String) value = ParseEnum(type.Entries(), node.Text(), false);
    else if (node.IsWhole()) value = node.Whole();
    if (value) SetEnumNumber({&type, to}, *value);
    return value.has_value();
}

bool ReadList(const Type& type, void* to, const JsonNode& node, ReadContext& context) {
    if (node.GetKind() != JsonNode::Kind::Array) return false;
    // Emptying the list first makes each element start anew. Otherwise an element that does not
    // fit would keep what stood at its index before.
    type.List().resize(to, 0);
    type.List().resize(to, node.Count());
    const std::string member = context.member;
    for (size_t i = 0; i < node.Count(); ++i) {
        // Messages then name the element: "points" becomes "points[2]", and a list within it
        // "points[2][0]". The result of ReadValue is ignored, since it has warned already and the
        // other elements are still wanted.
        context.member = Format("{0}[{1}]", member, i);
        ReadValue(*type.Element(), type.List().at(to, i), *node.Element(i), context);
    }
    context.member = member;
    return true;
}

bool ReadReference(const Type& type, void* to, const JsonNode& node, ReadContext& context) {
    if (node.GetKind() == JsonNode::Kind::None) return type.Reference().set(to, nullptr);
    if (node.GetKind() != JsonNode::Kind::String) return false;
    // A name that leads nowhere still counts as read: Resolve has warned, and false would make
    // ReadValue warn a second time. The reference keeps its value.
    Referable* target = context.Resolve(node.Text(), type);
    if (target) type.Reference().set(to, target);
    return true;
}

bool ReadAny(const Type& type, void* to, const JsonNode& node, ReadContext& context) {
    // The type's own function comes before the kind, which lets vectors stand as lists and a Value
    // take whatever the node holds.
    if (type.Values().read) return type.Values().read(to, node, context);
    switch (type.GetKind()) {
        case Type::Kind::PRIMITIVE: return ReadPrimitive(type, to, node);
        case Type::Kind::ENUMERATION: return ReadEnumeration(type, to, node);
        case Type::Kind::ARRAY:
        case Type::Kind::LIST: return ReadList(type, to, node, context);
        case Type::Kind::REFERENCE: return ReadReference(type, to, node, context);
        case Type::Kind::TEXT:
            if (node.GetKind() != JsonNode::Kind::String) return false;
            *static_cast<std::string*>(to) = node.Text();
            return true;
        case Type::Kind::RECORD:
            if (node.GetKind() != JsonNode::Kind::Object) return false;
            ReadMembers({&type, to}, node, context);
            return true;
    }
    return false;
}

}  // namespace

namespace {

void ReadMember(const Member& member, Place object, const JsonNode& node, ReadContext& context) {
    // A member with a place in memory is read straight into it. One without is read into a
    // separate Value, which then goes through Set.
    if (const Place place = member.In(object)) {
        ReadValue(member.Type(), place.address, node, context);
        return;
    }
    // Null is no text to ReadAny, which would refuse it. For a text member without a place it
    // means None instead: Make is never reached, so Set receives the empty Value.
    const bool isNone = node.GetKind() == JsonNode::Kind::None && member.Type().GetKind() == Type::Kind::TEXT;
    Value read;
    if (isNone || ReadValue(member.Type(), read.Make(member.Type()), node, context)) member.Set(object, read);
}

}  // namespace

bool ReadValue(const Type& type, void* to, const JsonNode& node, ReadContext& context) {
    if (ReadAny(type, to, node, context)) return true;
    context.Warn("this is no " + type.Name());
    return false;
}

void ReadMembers(Place object, const JsonNode& node, ReadContext& context) {
    const Type* const outerType = context.type;
    const std::string outerMember = context.member;
    // Only the outermost record sets the type. Records inside it show up in the path, so a message
    // says Light.shadow.bias rather than naming the inner type.
    if (!outerType) context.type = object.type;
    for (const auto& [name, value] : node.Members()) {
        context.member = outerMember.empty() ? name : outerMember + "." + name;
        const Member* member = object.type->FindMember(name);
        if (!member || !member->IsStored()) context.Warn("there is no such member");
        else ReadMember(*member, object, *value, context);
    }
    context.type = outerType;
    context.member = outerMember;
}

// ---- writing ----

void WriteValue(const Type& type, const void* from, JsonWriter& writer, WriteContext& context) {
    if (type.Values().write) return type.Values().write(from, writer, context);
    switch (type.GetKind()) {
        case Type::Kind::PRIMITIVE:
            // The types tested here have their own way into the writer; the other primitive types
            // are written as the text that Value makes of them.
            if (type.Is(TypeOf<bool>())) writer.Value(*static_cast<const bool*>(from));
            else if (type.Is(TypeOf<float>())) writer.Value(*static_cast<const float*>(from));
            else if (type.Is(TypeOf<double>())) writer.Value(*static_cast<const double*>(from));
            else if (type.Is(TypeOf<uint64_t>())) writer.Value(*static_cast<const uint64_t*>(from));
            else writer.Number(Value(type, from).Text());
            return;
        case Type::Kind::ENUMERATION:
            return writer.Value(EnumName(type.Entries(), EnumNumber({&type, const_cast<void*>(from)})));
        case Type::Kind::TEXT: return writer.Value(*static_cast<const std::string*>(from));
        case Type::Kind::REFERENCE: {
            Referable* target = type.Reference().get(from);
            if (target) writer.Value(context.NameOf(*target));
            else writer.Null();
            return;
        }
        case Type::Kind::RECORD: return WriteMembers({&type, const_cast<void*>(from)}, writer, context);
        case Type::Kind::ARRAY:
        case Type::Kind::LIST:
            writer.ArrayStart();
            for (size_t i = 0; i < type.List().count(from); ++i)
                WriteValue(*type.Element(), type.List().at(const_cast<void*>(from), i), writer, context);
            writer.ArrayEnd();
    }
}

void WriteMembers(Place object, JsonWriter& writer, WriteContext& context) {
    writer.ObjectStart();
    object.type->ForEachMember([&](const Member& member) {
        // Matches reading, where ReadMembers answers the name of such a member with a warning.
        if (!member.IsStored()) return;
        writer.PropertyName(member.Name());
        if (const Place place = member.In(object)) return WriteValue(*place.type, place.address, writer, context);
        // Without a place the member can only be asked for a copy. None is written as null, which
        // ReadMember turns back into None for texts.
        const Value value = member.Get(object);
        if (value.IsNone()) writer.Null();
        else WriteValue(*value.Type(), value.Address(), writer, context);
    });
    writer.ObjectEnd();
}

// ---- clones ----

void MoveReferences(Place object, const Counterparts& counterparts) {
    object.type->ForEachMember([&](const Member& member) {
        if (!member.Type().HoldsReferences()) return;
        if (const Place place = member.In(object)) return MoveReferences(*place.type, place.address, counterparts);
        // A member that has no place and is not stored is not even asked for its value; it counts
        // as None and is left alone.
        const Value value = member.IsStored() ? member.Get(object) : Value();
        if (value.IsNone()) return;
        Value moved = value;
        MoveReferences(*moved.Type(), moved.Place().address, counterparts);
        // Set is called only if a reference really changed. A type without an equal function never
        // compares equal, so its members are always set.
        if (moved != value) member.Set(object, moved);
    });
}

void MoveReferences(const Type& type, void* value, const Counterparts& counterparts) {
    if (!type.HoldsReferences()) return;
    // Has to come before the kind is looked at, since the references in a Value depend on what it
    // holds at the moment.
    if (type.Values().moveReferences) return type.Values().moveReferences(value, counterparts);
    if (type.GetKind() == Type::Kind::REFERENCE) {
        const Referable* target = type.Reference().get(value);
        Referable* counterpart = target ? counterparts.Of(*target) : nullptr;
        // Without a counterpart the reference stays. In a cloned lamp, a reference to its own bulb
        // moves to the new bulb if that was added to the counterparts, while one to a shared
        // texture still names the same texture.
        if (counterpart) type.Reference().set(value, counterpart);
    } else if (type.Element()) {
        for (size_t i = 0; i < type.List().count(value); ++i)
            MoveReferences(*type.Element(), type.List().at(value, i), counterparts);
    } else MoveReferences({&type, value}, counterparts);
}
