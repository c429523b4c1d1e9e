// Run-time descriptions of types: their members and operations by name.
#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <typeinfo>
#include <vector>

class JsonNode;
class JsonWriter;
class Referable;
class Type;
class TypeMaker;
class Value;
class ReadContext;
class WriteContext;
class Counterparts;
class Curve;
class DateTime;
class TimeSpan;
struct Vec2;
struct Vec3;
struct Vec4;
struct Quat;
struct Colour;
struct Rect;
struct Box;

// Selects the description of a type: `DescribedTypeOf(TypeTag<T>)` gives it, wherever T is declared.
template <class T>
struct TypeTag {};

// Where a value of a known type lies: an object, a member, an element. Valid within the call it was taken in.
struct Place {
    const Type* type = nullptr;
    void* address = nullptr;

    explicit operator bool() const { return address != nullptr; }
    template <class T>
    T* As() const;  // none for another type
};

// What is attached to a member beside its name; derive from it.
struct Marker {
    virtual ~Marker() = default;
};

class Member {
public:
    const std::string& Name() const { return _name; }
    bool IsField() const { return _isField; }    // else it is a property
    bool IsStored() const { return _isStored; }  // written into files and copied into clones
    const ::Type& Type() const { return _type(); }

    // The first marker of this class or one derived from it, or none.
    template <class M>
    const M* Find() const {
        for (const auto& marker : _markers)
            if (const auto* found = dynamic_cast<const M*>(marker.get())) return found;
        return nullptr;
    }

    // The place of the member itself; none for a property.
    Place In(Place object) const;
    ::Value Get(Place object) const;
    // False, and nothing written, for a value that does not fit or a property that cannot be written.
    bool Set(Place object, const ::Value& value) const;

private:
    friend class TypeMaker;

    using TypeFunction = const ::Type& (*)();

    std::string _name;
    TypeFunction _type = nullptr;
    bool _isField = true;
    bool _isStored = true;
    ptrdiff_t _offset = -1;  // below 0: reached through the two functions
    std::shared_ptr<const void> _accessor;
    ::Value (*_get)(const void* accessor, const void* object) = nullptr;
    bool (*_set)(const void* accessor, void* object, const ::Value& value) = nullptr;
    std::vector<std::shared_ptr<const Marker>> _markers;
};

class Operation {
public:
    const std::string& Name() const { return _name; }
    // Types of the parameters, in order.
    std::vector<const ::Type*> Parameters() const;
    const ::Type* Parameter(size_t index) const { return index < _parameters.size() ? &_parameters[index]() : nullptr; }
    size_t ParameterCount() const { return _parameters.size(); }

    // False when the values do not fit the parameters: another number or other types. What the operation returns
    // goes into `result`, where one is given.
    bool Call(Place object, std::span<const ::Value> values, ::Value* result = nullptr) const;

private:
    friend class TypeMaker;

    std::string _name;
    std::span<const ::Type& (*const)()> _parameters;
    std::shared_ptr<const void> _function;
    bool (*_call)(const void* function, void* object, std::span<const ::Value> values, ::Value* result) = nullptr;
};

struct EnumEntry {
    std::string_view name;
    int64_t value;
};

// One object for each type, compared by identity.
class Type {
public:
    enum class Kind { PRIMITIVE, ENUMERATION, TEXT, ARRAY, LIST, RECORD, REFERENCE };

    // What can be done with any value of the type, by its address.
    struct Operations {
        size_t size = 0, alignment = 0;
        void (*create)(void* place) = nullptr;  // none for abstract classes
        void (*copyTo)(void* place, const void* from) = nullptr;
        void (*moveTo)(void* place, void* from) = nullptr;
        void (*destroy)(void* place) = nullptr;
        void (*assign)(void* to, const void* from) = nullptr;
        bool (*equal)(const void* a, const void* b) = nullptr;  // none: never equal
        std::string (*text)(const void* value) = nullptr;
        // Only for types with a form of their own in files; the others are read and written by their kind.
        bool (*read)(void* to, const JsonNode& node, ReadContext& context) = nullptr;
        void (*write)(const void* from, JsonWriter& writer, WriteContext& context) = nullptr;
        // Only for types that hide references: turns those into the source of a clone to the clone.
        void (*moveReferences)(void* value, const Counterparts& counterparts) = nullptr;
    };
    // Arrays and lists.
    struct ListOperations {
        size_t (*count)(const void* list) = nullptr;
        void* (*at)(void* list, size_t index) = nullptr;
        void (*resize)(void* list, size_t count) = nullptr;
    };
    // References.
    struct ReferenceOperations {
        const std::type_info* target = nullptr;  // the class or interface
        Referable* (*get)(const void* reference) = nullptr;
        // False, and nothing written, when the target is of another class.
        bool (*set)(void* reference, Referable* target) = nullptr;
        bool (*accepts)(Referable* target) = nullptr;
    };

    const std::string& Name() const { return _name; }  // "Relay"
    const std::string& FullName() const {
        return _fullName;
    }  // with namespace and enclosing class: "Engine.Pump.Relay"
    Kind GetKind() const { return _kind; }
    const Type* Base() const { return _base; }
    bool Is(const Type& type) const {
        for (const Type* t = this; t; t = t->_base)
            if (t == &type) return true;
        return false;
    }
    // What an array or list holds or a reference points to, else none.
    const Type* Element() const { return _element ? &_element() : nullptr; }

    std::span<const Member> Members() const { return _members; }  // the own ones, in order
    std::span<const Operation> OwnOperations() const { return _ownOperations; }
    std::span<const EnumEntry> Entries() const { return _entries; }
    bool IsUnsigned() const { return _isUnsigned; }  // the numbers of an enumeration have no sign
    // By name, letter case counts; the most basic class is searched first.
    const Member* FindMember(std::string_view name) const;
    // By name; the most derived class is searched first.
    const Operation* FindOperation(std::string_view name) const;
    // Calls the function for each stored member, those of the base first.
    template <class F>
    void ForEachMember(F&& function) const {
        if (_base) _base->ForEachMember(function);
        for (const Member& member : _members) function(member);
    }

    // A new object of a class derived from Referable; none for abstract classes.
    std::unique_ptr<Referable> Make() const;
    // Which of a component's hooks the class overrides, a bit for each.
    uint32_t Hooks() const { return _hooks; }

    const Operations& Values() const { return _operations; }
    const ListOperations& List() const { return _list; }
    const ReferenceOperations& Reference() const { return _reference; }
    // Whether a value can hold references, itself or in its members or elements.
    bool HoldsReferences() const;

    // By name or full name; none when unknown.
    static const Type* Find(std::string_view name);
    static const Type* Find(const std::type_info& type);
    // "Engine.Pump", for any type.
    static std::string NameOf(const std::type_info& type);

    using Function = const Type& (*)();
    struct Registration {
        Registration(const std::type_info& type, Function function);
    };

    Type(const Type&) = delete;
    Type& operator=(const Type&) = delete;

private:
    friend class TypeMaker;
    Type() = default;

    std::string _name, _fullName;
    Kind _kind = Kind::RECORD;
    const Type* _base = nullptr;
    Function _element = nullptr;
    std::vector<Member> _members;
    std::vector<Operation> _ownOperations;
    std::span<const EnumEntry> _entries;
    bool _isUnsigned = false;
    Referable* (*_make)() = nullptr;
    uint32_t _hooks = 0;
    Operations _operations;
    ListOperations _list;
    ReferenceOperations _reference;
    mutable int8_t _holdsReferences = -1;
};

// ---- types that need no description of their own ----

const Type& DescribedTypeOf(TypeTag<bool>);
const Type& DescribedTypeOf(TypeTag<char>);
const Type& DescribedTypeOf(TypeTag<int8_t>);
const Type& DescribedTypeOf(TypeTag<uint8_t>);
const Type& DescribedTypeOf(TypeTag<int16_t>);
const Type& DescribedTypeOf(TypeTag<uint16_t>);
const Type& DescribedTypeOf(TypeTag<int32_t>);
const Type& DescribedTypeOf(TypeTag<uint32_t>);
const Type& DescribedTypeOf(TypeTag<int64_t>);
const Type& DescribedTypeOf(TypeTag<uint64_t>);
const Type& DescribedTypeOf(TypeTag<float>);
const Type& DescribedTypeOf(TypeTag<double>);
const Type& DescribedTypeOf(TypeTag<std::string>);
const Type& DescribedTypeOf(TypeTag<std::optional<std::string>>);  // text as well
const Type& DescribedTypeOf(TypeTag<Value>);
const Type& DescribedTypeOf(TypeTag<Referable>);
const Type& DescribedTypeOf(TypeTag<Vec2>);
const Type& DescribedTypeOf(TypeTag<Vec3>);
const Type& DescribedTypeOf(TypeTag<Vec4>);
const Type& DescribedTypeOf(TypeTag<Quat>);
const Type& DescribedTypeOf(TypeTag<Colour>);
const Type& DescribedTypeOf(TypeTag<Rect>);
const Type& DescribedTypeOf(TypeTag<Box>);
const Type& DescribedTypeOf(TypeTag<Curve>);
const Type& DescribedTypeOf(TypeTag<DateTime>);
const Type& DescribedTypeOf(TypeTag<TimeSpan>);

// The description of a type.
template <class T>
const Type& TypeOf() {
    constexpr bool isDescribed = requires { DescribedTypeOf(TypeTag<T>()); };
    static_assert(isDescribed,
                  "this type has no description: a class needs DESCRIBED and DESCRIBE, an enumeration "
                  "DESCRIBE_ENUM");
    if constexpr (isDescribed) return DescribedTypeOf(TypeTag<T>());
}

// The description of an object's run-time class: that of the nearest described one.
const Type& TypeOf(const Referable& object);

// Writes a value of the place's type there; into a reference also one of another class whose target fits, and none.
// False, and nothing written, for any other.
bool Assign(Place place, const Value& value);

// An object as a place, by its run-time class.
Place PlaceOf(Referable& object);
std::string TextOf(Place place);

template <class T>
T* Place::As() const {
    return type == &TypeOf<T>() ? static_cast<T*>(address) : nullptr;
}
