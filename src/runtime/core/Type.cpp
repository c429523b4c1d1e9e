/*
 * Keeps a registry of described types and uses their descriptions to find, read, write and call by
 * name. Registrations put a function for each type into two maps, and that function runs only when
 * a lookup or a member asks for the description. A Place pairs a description with an address;
 * Member and Operation work on such places, by offset or through stored functions. The TypeMaker
 * methods at the end fill in one Type step by step, and some of them act on the member added last.
 */
#include "runtime/core/Type.h"

#include <cxxabi.h>

#include <cstdlib>
#include <map>
#include <typeindex>

#include "runtime/core/Component.h"
#include "runtime/core/Log.h"

namespace {

// The part behind the last "." that stands outside the arguments of a template.
std::string ShortName(const std::string& fullName) {
    // Searching only up to the first "<" keeps dots in template arguments out of it:
    // "Engine.List<Engine.Pump>" gives "List<Engine.Pump>", not "Pump>".
    const size_t end = std::min(fullName.find('<'), fullName.size());
    const size_t dot = fullName.rfind('.', end);
    return dot == std::string::npos ? fullName : fullName.substr(dot + 1);
}

struct Registry {
    std::map<std::type_index, Type::Function> types;
    std::multimap<std::string, Type::Function, std::less<>> names;  // short and full ones
};

// Created on first use, so a Registration that runs during static initialisation finds the maps
// ready, whatever the order of the source files.
Registry& AllTypes() {
    static Registry registry;
    return registry;
}

}  // namespace

std::string Type::NameOf(const std::type_info& type) {
    int status = 0;
    const std::unique_ptr<char, void (*)(void*)> text(abi::__cxa_demangle(type.name(), nullptr, nullptr, &status),
                                                      std::free);
    // Demangling returns null on failure; the raw name then stands in. The text is allocated with
    // malloc, hence std::free above.
    std::string name = text ? text.get() : type.name();
    for (size_t at = 0; (at = name.find("::", at)) != std::string::npos;) name.replace(at, 2, ".");
    return name;
}

// Stores the function without calling it, so no description is built here. A name without a dot is
// its own short name and is entered once, or Find would take it for two types.
Type::Registration::Registration(const std::type_info& type, Function function) {
    const std::string fullName = Type::NameOf(type);
    const std::string shortName = ShortName(fullName);
    AllTypes().types.emplace(type, function);
    AllTypes().names.emplace(fullName, function);
    if (shortName != fullName) AllTypes().names.emplace(shortName, function);
}

const Type* Type::Find(std::string_view name) {
    const auto [from, to] = AllTypes().names.equal_range(name);
    if (from == to) return nullptr;
    // More than one entry only earns a warning; the one registered first is still returned, as a
    // multimap keeps equal keys in order of insertion.
    if (std::next(from) != to) Log::Warning("Several types are named " + std::string(name) + ": use the full name");
    return &from->second();
}

const Type* Type::Find(const std::type_info& type) {
    const auto found = AllTypes().types.find(type);
    return found == AllTypes().types.end() ? nullptr : &found->second();
}

// Components name their described class themselves. Any other object is looked up by its exact
// run-time class, and counts as a plain Referable when that is not registered.
const Type& TypeOf(const Referable& object) {
    if (const auto* component = dynamic_cast<const Component*>(&object)) return component->DescribedClass();
    const Type* type = Type::Find(typeid(object));
    return type ? *type : TypeOf<Referable>();
}

// The cast to void* gives the start of the whole object, from which member offsets count; the
// Referable part may lie further in.
Place PlaceOf(Referable& object) { return {&TypeOf(object), dynamic_cast<void*>(&object)}; }

std::string TextOf(Place place) {
    return place.type->Values().text ? place.type->Values().text(place.address) : place.type->FullName();
}

const Member* Type::FindMember(std::string_view name) const {
    // The base goes first, so a member there wins over one of the same name in a derived class;
    // FindOperation goes the other way round, like overriding.
    if (const Member* inBase = _base ? _base->FindMember(name) : nullptr) return inBase;
    for (const Member& member : _members)
        if (member.Name() == name) return &member;
    return nullptr;
}

const Operation* Type::FindOperation(std::string_view name) const {
    for (const Operation& operation : _ownOperations)
        if (operation.Name() == name) return &operation;
    return _base ? _base->FindOperation(name) : nullptr;
}

std::unique_ptr<Referable> Type::Make() const { return std::unique_ptr<Referable>(_make ? _make() : nullptr); }

bool Type::HoldsReferences() const {
    // -1 means not known yet; 0 and 1 are final answers.
    if (_holdsReferences >= 0) return _holdsReferences;
    static int depth = 0;
    bool holds = _kind == Kind::REFERENCE || _operations.moveReferences;
    _holdsReferences = holds;  // the answer for records that hold themselves
    ++depth;
    // The element of a reference is only what it points to, not something it contains, so it is
    // not followed.
    if (Element() && _kind != Kind::REFERENCE) holds |= Element()->HoldsReferences();
    else ForEachMember([&](const Member& member) { holds = holds || member.Type().HoldsReferences(); });
    --depth;
    // Within such a circle "no" is only known for the outermost.
    _holdsReferences = holds ? 1 : depth == 0 ? 0 : -1;
    return holds;
}

Place Member::In(Place object) const {
    if (_offset < 0) return {};
    return {&Type(), static_cast<char*>(object.address) + _offset};
}

Value Member::Get(Place object) const {
    if (_get) return _get(_accessor.get(), object.address);
    const Place place = In(object);
    // A member that is itself a Value hands out its content instead of a Value wrapped in another.
    if (const Value* any = place.As<Value>()) return *any;
    return Value(*place.type, place.address);
}

bool Member::Set(Place object, const Value& value) const {
    // Without a setter the property is read-only, and the answer is false.
    if (_offset < 0) return _set && _set(_accessor.get(), object.address, value);
    return Assign(In(object), value);
}

// Tries the cases in order: a Value takes anything, equal types are assigned directly, and only
// references may differ in type. None clears a reference; the target of another reference is
// offered to `set`, which can still refuse it.
bool Assign(Place place, const Value& value) {
    if (Value* any = place.As<Value>()) {
        *any = value;
        return true;
    }
    if (value.Type() == place.type) {
        place.type->Values().assign(place.address, value.Address());
        return true;
    }
    const Type::ReferenceOperations& reference = place.type->Reference();
    if (!reference.set) return false;
    if (value.IsNone()) return reference.set(place.address, nullptr);
    // Types other than references have no `get`, so a number offered to a reference ends here with
    // false.
    return value.Type()->Reference().get &&
           reference.set(place.address, value.Type()->Reference().get(value.Address()));
}

std::vector<const Type*> Operation::Parameters() const {
    std::vector<const Type*> types;
    for (const auto type : _parameters) types.push_back(&type());
    return types;
}

bool Operation::Call(Place object, std::span<const Value> values, Value* result) const {
    return _call(_function.get(), object.address, values, result);
}

TypeMaker::TypeMaker(const std::type_info& type) : _type(*new Type()) {
    _type._fullName = Type::NameOf(type);
    _type._name = ShortName(_type._fullName);
}

// Acts on the member added last, so it must follow the call that added it.
TypeMaker& TypeMaker::IsState() {
    _type._members.back()._isStored = false;
    return *this;
}

TypeMaker& TypeMaker::OfKind(Type::Kind kind, Type::Function element) {
    _type._kind = kind;
    _type._element = element;
    return *this;
}

TypeMaker& TypeMaker::WithEntries(std::span<const EnumEntry> entries, bool isUnsigned) {
    // Only the span is kept: the entries must live as long as the type.
    _type._entries = entries;
    _type._isUnsigned = isUnsigned;
    return *this;
}

void TypeMaker::SetBase(const Type& base, uintptr_t baseAddress) {
    // Members of the base are reached at the object's own address.
    if (baseAddress != Anywhere) {
        Log::Error(_type._fullName + ": the described base " + base.Name() + " must be the first one");
        std::abort();
    }
    _type._base = &base;
}

void TypeMaker::AddField(const char* name, Type::Function type, ptrdiff_t offset) {
    Member& member = _type._members.emplace_back();
    member._name = name;
    member._type = type;
    member._offset = offset;
}

void TypeMaker::AddAccess(const char* name, Type::Function type, bool isField, std::shared_ptr<const void> accessor,
                          Getter get, Setter set) {
    // The offset stays at -1, which sends Get and Set to the functions and makes In return no
    // place.
    Member& member = _type._members.emplace_back();
    member._name = name;
    member._type = type;
    member._isField = isField;
    // What cannot be written back is not stored either.
    member._isStored = set != nullptr;
    member._accessor = std::move(accessor);
    member._get = get;
    member._set = set;
}

void TypeMaker::AddOperation(const char* name, std::span<const Type::Function> parameters,
                             std::shared_ptr<const void> function, Caller call) {
    Operation& operation = _type._ownOperations.emplace_back();
    operation._name = name;
    operation._parameters = parameters;
    operation._function = std::move(function);
    operation._call = call;
}

void TypeMaker::AddMarker(std::shared_ptr<const Marker> marker) {
    _type._members.back()._markers.push_back(std::move(marker));
}
