/*
 * Reads and writes parts of objects through run-time type descriptions: list elements by index,
 * fields and properties by name. A Place pairs an address with its type, and a Value carries what
 * is read or stored. Name lookups come down to FindInfo, and the Member it finds then does the
 * reading or writing. Element writes go through Assign, which also fills the converted copy that
 * SetFieldOrProperty hands to a member. No state is kept between calls; failures come back as an
 * empty result or false, for members with an optional log entry.
 */
#include "engine/data/ExtensionsReflection.h"

#include "runtime/core/Log.h"
#include "runtime/core/Text.h"

namespace Extensions {

Place Follow(Place place) {
    if (!place || place.type->GetKind() != Type::Kind::REFERENCE) return place;
    // Goes one step only. A null reference gives an empty Place, so test the result before using
    // its type.
    Referable* const target = place.type->Reference().get(place.address);
    return target ? PlaceOf(*target) : Place();
}

bool IsArrayOrList(const Type& type) {
    return type.GetKind() == Type::Kind::ARRAY || type.GetKind() == Type::Kind::LIST;
}

size_t GetArrayOrListSize(Place target) {
    return target && IsArrayOrList(*target.type) ? target.type->List().count(target.address) : 0;
}

Value GetArrayOrListElement(Place target, size_t index) {
    // The size is 0 for an empty place or a type that is no list, so this one test also keeps
    // Element() and List() from being used on those.
    if (index >= GetArrayOrListSize(target)) return {};
    return Value(*target.type->Element(), target.type->List().at(target.address, index));
}

bool SetArrayOrListElement(Place target, size_t index, const Value& value) {
    // The bound must come first: the element's address is worked out only once the index is known
    // to exist.
    return index < GetArrayOrListSize(target) &&
           Assign({target.type->Element(), target.type->List().at(target.address, index)}, value);
}

const Type* GetArrayOrListElementType(const Type& type) { return IsArrayOrList(type) ? type.Element() : nullptr; }

namespace {

const Member* FindInfo(const Type& type, std::string_view name, bool isField) {
    // The base is searched before the type's own members, so the answer comes from the root
    // downwards: if Base and Derived both declare "speed", Base's is returned.
    const Member* found = type.Base() ? FindInfo(*type.Base(), name, isField) : nullptr;
    if (found) return found;
    for (const Member& member : type.Members())
        if (member.IsField() == isField && member.Name() == name) return &member;
    return nullptr;
}

std::string NotFound(std::string_view name, const std::string& where) {
    return Format("Property \"{0}\" not found on {1}!", name, where);
}

// The value as the member's own kind of list; none when an element does not fit.
Value AsList(const Type& memberType, const Value& value) {
    const Type &element = *value.Type()->Element(), &wanted = *memberType.Element();
    if (&element != &wanted && element.GetKind() != wanted.GetKind()) return {};
    Value list;
    void* const to = list.Make(memberType);
    void* const from = const_cast<void*>(value.Address());
    const size_t count = value.Type()->List().count(from);
    // The copy gets its full length first, so that at() has elements to assign to. If one does not
    // fit, the copy is dropped and the member is still untouched.
    memberType.List().resize(to, count);
    for (size_t i = 0; i < count; ++i)
        if (!Assign({&wanted, memberType.List().at(to, i)}, Value(element, value.Type()->List().at(from, i))))
            return {};
    return list;
}

}  // namespace

const Member* GetFieldInfo(const Type& type, std::string_view name) { return FindInfo(type, name, true); }
const Member* GetPropertyInfo(const Type& type, std::string_view name) { return FindInfo(type, name, false); }
const Member* FindFieldOrProperty(const Type& type, std::string_view name) {
    // Fields of the whole class chain come first, so a field in a derived class beats a property
    // of that name in its base.
    const Member* field = GetFieldInfo(type, name);
    return field ? field : GetPropertyInfo(type, name);
}

bool HasFieldOrProperty(const Type& type, std::string_view name, const MemberPredicate& fieldPredicate,
                        const MemberPredicate& propertyPredicate) {
    // An empty predicate accepts whatever member was found; a missing member fails before the
    // predicate could be given it.
    const auto passes = [](const Member* member, const MemberPredicate& predicate) {
        return member && (!predicate || predicate(*member));
    };
    return passes(GetFieldInfo(type, name), fieldPredicate) || passes(GetPropertyInfo(type, name), propertyPredicate);
}

bool HasFieldOrProperty(const Type& type, std::string_view name, const Type* memberType) {
    // Types are compared by address, so a member declared as a base or derived type does not
    // match.
    const MemberPredicate isOfType = [memberType](const Member& member) {
        return !memberType || &member.Type() == memberType;
    };
    return HasFieldOrProperty(type, name, isOfType, isOfType);
}

Value GetFieldOrProperty(Place target, std::string_view name, bool logErrorIfNotFound) {
    if (const Member* member = FindFieldOrProperty(*target.type, name)) return member->Get(target);
    if (logErrorIfNotFound) Log::Error(NotFound(name, TextOf(target)));
    return {};
}

const Type* GetFieldOrPropertyType(const Type& type, std::string_view name, bool logErrorIfNotFound) {
    if (const Member* member = FindFieldOrProperty(type, name)) return &member->Type();
    if (logErrorIfNotFound) Log::Error(NotFound(name, "type " + type.Name()));
    return nullptr;
}

bool SetFieldOrProperty(Place target, std::string_view name, const Value& value, bool logErrorIfNotFound) {
    const Member* member = FindFieldOrProperty(*target.type, name);
    if (!member) {
        if (logErrorIfNotFound) Log::Error(NotFound(name, TextOf(target)));
        return false;
    }
    const auto fail = [&](const char* problem) {
        if (logErrorIfNotFound) Log::Error(Format("{0}, Field={1}, Target={2}", problem, name, TextOf(target)));
        return false;
    };
    const bool isList = !value.IsNone() && IsArrayOrList(*value.Type());
    // Must stay before AsList, which takes the member's element type for granted.
    if (isList && !IsArrayOrList(member->Type())) return fail("Member is not array/list!");
    const Value list = isList ? AsList(member->Type(), value) : Value();
    // A list goes in as the converted copy, anything else as it came. The flag silences this
    // message too, not just the one for a missing name.
    return member->Set(target, isList ? list : value) || fail("Value is of another type!");
}

}  // namespace Extensions
