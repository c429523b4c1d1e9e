// Makes the descriptions behind DESCRIBE, and those of the types that need none: numbers, texts, vectors, lists,
// references.
#pragma once

#include <array>
#include <concepts>
#include <memory>
#include <new>
#include <optional>
#include <string>
#include <tuple>
#include <typeinfo>
#include <vector>

#include "runtime/core/Referable.h"
#include "runtime/core/Text.h"
#include "runtime/core/Type.h"
#include "runtime/core/Value.h"

// The declaration is enough here: std::is_base_of_v needs only the derived class to be complete.
class Component;

// A list under another name, for members that count as arrays.
template <class T>
class Array : public std::vector<T> {
public:
    using std::vector<T>::vector;
};

// True when an overload of DescribedTypeOf takes the tag. Used where a missing description is
// allowed, unlike TypeOf, which stops the compilation.
template <class T>
concept Described = requires {
    DescribedTypeOf(TypeTag<T>());
};

// A list has "==" whether its elements have it or not.
template <class T>
constexpr bool IsComparable = std::equality_comparable<T>;
// Asks the elements instead, down through nested lists: a list of lists of T is comparable just
// when T is.
template <class T>
constexpr bool IsComparable<std::vector<T>> = IsComparable<T>;
// Needed besides the one for std::vector, because a partial specialisation does not match classes
// derived from its type.
template <class T>
constexpr bool IsComparable<Array<T>> = IsComparable<T>;

// Fills the table with functions that cast the bare address back to T. What T cannot do stays
// null, so callers have to check for the optional entries.
template <class T>
Type::Operations OperationsOf() {
    Type::Operations operations;
    operations.size = sizeof(T);
    // The parentheses in T() matter: numbers start at zero instead of undefined.
    if constexpr (std::is_default_constructible_v<T>) operations.create = [](void* place) { new (place) T(); };
    if constexpr (std::is_copy_constructible_v<T> && !std::is_abstract_v<T>) {
        // `copyTo` and `moveTo` construct in raw memory, while `assign` below needs a living
        // object at its target. Mixing them up would leak the old value or assign to something
        // never constructed.
        operations.copyTo = [](void* place, const void* from) { new (place) T(*static_cast<const T*>(from)); };
        operations.moveTo = [](void* place, void* from) { new (place) T(std::move(*static_cast<T*>(from))); };
    }
    if constexpr (std::is_copy_assignable_v<T>)
        operations.assign = [](void* to, const void* from) { *static_cast<T*>(to) = *static_cast<const T*>(from); };
    if constexpr (IsComparable<T>)
        operations.equal = [](const void* a, const void* b) {
            return bool(*static_cast<const T*>(a) == *static_cast<const T*>(b));
        };
    // Only a ToText that returns exactly std::string counts; without one TextOf falls back to the
    // name of the type.
    if constexpr (requires(const T& value) {
                      { ToText(value) } -> std::same_as<std::string>;
                  })
        operations.text = [](const void* value) { return ToText(*static_cast<const T*>(value)); };
    // Ends the object but does not free its memory, which remains the caller's.
    operations.destroy = [](void* place) { static_cast<T*>(place)->~T(); };
    return operations;
}

// How a member or parameter of type M travels in a Value.
template <class M>
struct Travelling {
    using As = M;
    static Value Out(const M& value) { return Value(value); }
    // Points into the value itself, so nothing is copied and the second argument stays empty. The
    // pointer holds only as long as the value does.
    static const M* In(const Value& value, std::optional<M>&) { return value.Find<M>(); }
};
template <>
struct Travelling<std::optional<std::string>> {
    using As = std::string;
    static Value Out(const std::optional<std::string>& value) { return Value(value); }
    // The two layers of optional mean different things: the outer one tells whether the value
    // fits, the inner one whether there is a text. None gives an outer one that holds an empty
    // inner one; a number leaves the outer one empty and returns null.
    static const std::optional<std::string>* In(const Value& value, std::optional<std::optional<std::string>>& made) {
        if (value.IsNone()) made.emplace();
        else if (const auto* text = value.Find<std::string>()) made.emplace(*text);
        return made ? &*made : nullptr;
    }
};
template <>
struct Travelling<Value> {
    using As = Value;
    static Value Out(const Value& value) { return value; }
    // Everything fits, none as well.
    static const Value* In(const Value& value, std::optional<Value>&) { return &value; }
};
// A reference fits when its target is of the class; none fits always.
template <class T>
struct Travelling<Ref<T>> {
    using As = Ref<T>;
    static Value Out(const Ref<T>& value) { return Value(value); }
    // `made` receives a new reference when the value holds none or a reference of another type,
    // and must outlive the returned pointer.
    static const Ref<T>* In(const Value& value, std::optional<Ref<T>>& made) {
        if (const auto* same = value.Find<Ref<T>>()) return same;
        // Has to come before the type of the value is asked for its kind.
        if (value.IsNone()) return &made.emplace();
        if (value.Type()->GetKind() != Type::Kind::REFERENCE) return nullptr;
        Referable* target = value.Type()->Reference().get(value.Address());
        T* fitting = dynamic_cast<T*>(target);
        // An empty reference of another type fits as an empty one; a target that is not a T does
        // not fit.
        return fitting || !target ? &made.emplace(fitting) : nullptr;
    }
};

// Picks one of several operations of a name by its parameters.
template <class... Args>
struct Overload {
    // The parameters are fixed by the class template, so only the result and the class are
    // deduced: Overload<float>::Of(&Pump::Run) selects the Run that takes one float.
    template <class R, class C>
    static auto Of(R (C::*operation)(Args...)) {
        return operation;
    }
    // The counterpart for const operations. A class with both a const and a non-const operation of
    // these parameters makes the call ambiguous.
    template <class R, class C>
    static auto Of(R (C::*operation)(Args...) const) {
        return operation;
    }
};

// The part that does not depend on the class.
class TypeMaker {
public:
    explicit TypeMaker(const std::type_info& type);

    TypeMaker& IsState();
    TypeMaker& OfKind(Type::Kind kind, Type::Function element = nullptr);
    TypeMaker& WithEntries(std::span<const EnumEntry> entries, bool isUnsigned);
    // These three give write access to the tables, so that a description can add or replace
    // functions, such as `read` and `write`.
    Type::Operations& Values() { return _type._operations; }
    Type::ListOperations& List() { return _type._list; }
    Type::ReferenceOperations& Reference() { return _type._reference; }
    // Hands out the type being made, not a copy; it outlives the maker.
    const Type& Build() { return _type; }

protected:
    using Getter = Value (*)(const void* accessor, const void* object);
    using Setter = bool (*)(const void* accessor, void* object, const Value& value);
    using Caller = bool (*)(const void* function, void* object, std::span<const Value> values, Value* result);
    // Must not be 0: casting a null pointer to a base gives null again, which would hide how far
    // the base lies from the start.
    static constexpr uintptr_t Anywhere = 1 << 16;  // an address that is only reckoned with

    void SetBase(const Type& base, uintptr_t baseAddress);
    void SetMaker(Referable* (*make)()) { _type._make = make; }
    void SetHooks(uint32_t hooks) { _type._hooks = hooks; }
    void AddField(const char* name, Type::Function type, ptrdiff_t offset);
    void AddAccess(const char* name, Type::Function type, bool isField, std::shared_ptr<const void> accessor,
                   Getter get, Setter set);
    void AddOperation(const char* name, std::span<const Type::Function> parameters,
                      std::shared_ptr<const void> function, Caller call);
    void AddMarker(std::shared_ptr<const Marker> marker);

private:
    Type& _type;  // never freed: everybody keeps addresses of types
};

// Collects what DESCRIBE lists of a class.
template <class Self>
class TypeBuilder : public TypeMaker {
public:
    TypeBuilder() : TypeMaker(typeid(Self)) {
        Values() = OperationsOf<Self>();
        // Abstract classes and those without a default constructor get no maker, and Type::Make
        // then returns none.
        if constexpr (std::is_base_of_v<Referable, Self> && std::is_default_constructible_v<Self>)
            SetMaker([]() -> Referable* { return new Self(); });
        if constexpr (std::is_base_of_v<Component, Self>) SetHooks(HooksOf(TypeTag<Self>()));
    }

    template <class Base>
    void DerivedFrom() {
        // Void stands for no base. Otherwise TypeOf<Base>() completes the base's description
        // first, and the cast shows where the base lies within Self.
        if constexpr (!std::is_void_v<Base>)
            SetBase(TypeOf<Base>(), uintptr_t(static_cast<Base*>(reinterpret_cast<Self*>(Anywhere))));
    }

    // Takes fields and member functions alike. A field whose type travels as itself is reached by
    // its offset: at byte 24 the address is 65560, less 65536 gives 24. One that travels as
    // another type, like an optional text, needs accessors, because its bytes are not of the type
    // its description names.
    template <class M, class C>
    TypeBuilder& Add(const char* name, M C::*member) {
        if constexpr (std::is_function_v<M>) AddFunction(name, member);
        else if constexpr (std::is_same_v<typename Travelling<M>::As, M>)
            AddField(name, &TypeOf<M>, uintptr_t(&(reinterpret_cast<Self*>(Anywhere)->*member)) - Anywhere);
        else
            AddAccessors<M>(
                name, true, [member](const Self& self) { return self.*member; },
                [member](Self& self, M value) { self.*member = std::move(value); });
        return *this;
    }

    // X get(const Self&), void set(Self&, X); the second may not be callable: then it can only be read.
    template <class Get, class Set>
    TypeBuilder& AddProperty(const char* name, Get get, Set set) {
        // References and const are stripped, so a getter returning `const std::string&` describes
        // a std::string.
        AddAccessors<std::remove_cvref_t<std::invoke_result_t<Get, const Self&>>>(name, false, get, set);
        return *this;
    }

    // The markers go to the member added last, in the order given; Member::Find returns the first
    // that matches.
    template <class... M>
    void Mark(M... markers) {
        (AddMarker(std::make_shared<const M>(std::move(markers))), ...);
    }

private:
    // Packs both callables into one shared object. The lambdas capture nothing, as they must
    // become plain function pointers, and get that object back as `accessor`.
    template <class M, class Get, class Set>
    void AddAccessors(const char* name, bool isField, Get get, Set set) {
        using Both = std::pair<Get, Set>;
        const Getter getter = [](const void* accessor, const void* object) {
            return Travelling<M>::Out(static_cast<const Both*>(accessor)->first(*static_cast<const Self*>(object)));
        };
        Setter setter = nullptr;
        // When `set` cannot be called with Self& and M the setter stays null, which makes the
        // member read-only and not stored.
        if constexpr (std::is_invocable_v<const Set&, Self&, M>)
            setter = [](const void* accessor, void* object, const Value& value) {
                // Lives until after the call, since `fitting` may point into it.
                std::optional<M> made;
                const M* fitting = Travelling<M>::In(value, made);
                // The setter receives a copy, so it may move from its argument without touching
                // the caller's value.
                if (fitting) static_cast<const Both*>(accessor)->second(*static_cast<Self*>(object), M(*fitting));
                return fitting != nullptr;
            };
        AddAccess(name, &TypeOf<typename Travelling<M>::As>, isField, std::make_shared<const Both>(get, set), getter,
                  setter);
    }

    template <class R, class C, class... P>
    void AddFunction(const char* name, R (C::*function)(P...)) {
        AddCall<R (C::*)(P...), R, P...>(name, function);
    }
    template <class R, class C, class... P>
    void AddFunction(const char* name, R (C::*function)(P...) const) {
        AddCall<R (C::*)(P...) const, R, P...>(name, function);
    }
    template <class Function, class R, class... P>
    void AddCall(const char* name, Function function) {
        // Static because the operation keeps only a span of it. It holds functions rather than
        // descriptions, so a class may have an operation that takes the class itself while its
        // description is still being built.
        static constexpr std::array<Type::Function, sizeof...(P)> parameters{&TypeOf<std::remove_cvref_t<P>>...};
        // A pointer to a member function cannot be turned into void*, so it is kept in a shared
        // object and passed by address.
        AddOperation(name, parameters, std::make_shared<const Function>(function),
                     [](const void* f, void* object, std::span<const Value> values, Value* result) {
                         return Call<R, P...>(*static_cast<const Function*>(f), *static_cast<Self*>(object), values,
                                              result, std::index_sequence_for<P...>());
                     });
    }
    template <class R, class... P, class Function, size_t... I>
    static bool Call(Function function, Self& object, std::span<const Value> values, Value* result,
                     std::index_sequence<I...>) {
        // Default arguments do not count: an operation with two parameters needs two values.
        if (values.size() != sizeof...(P)) return false;
        // Holds the converted arguments until the operation has returned; `fitting` points into it
        // or into `values`.
        std::tuple<std::optional<std::remove_cvref_t<P>>...> made;
        const std::tuple fitting{Travelling<std::remove_cvref_t<P>>::In(values[I], std::get<I>(made))...};
        // All are checked before the call, so a misfit in the last argument leaves the object
        // untouched. Without parameters the fold is true.
        if (!(std::get<I>(fitting) && ...)) return false;
        // For void or a result without a description the operation still runs and the answer is
        // true, but `result` keeps what it had. The arguments are passed as const, so an operation
        // that takes a non-const reference does not compile here.
        if constexpr (Described<std::remove_cvref_t<R>>) {
            auto answer = Travelling<std::remove_cvref_t<R>>::Out((object.*function)(*std::get<I>(fitting)...));
            if (result) *result = std::move(answer);
        } else (object.*function)(*std::get<I>(fitting)...);
        return true;
    }
};

// ---- arrays, lists and references ----

template <class List>
const Type& ListType(Type::Kind kind) {
    using T = typename List::value_type;
    static_assert(!std::is_same_v<T, bool>, "elements of std::vector<bool> have no place; use uint8_t");
    static_assert(std::is_same_v<typename Travelling<T>::As, T>, "lists hold texts, not optional ones");
    // Built once for each list type, at the first request. The element is given as a function and
    // not called here, so a record that holds a list of itself does not enter its own unfinished
    // initialisation again.
    static const Type& type = [kind]() -> const Type& {
        TypeBuilder<List> builder;
        builder.OfKind(kind, &TypeOf<T>);
        // In the order count, at, resize. The index is not checked and must be below the count;
        // resizing may move the elements, which makes addresses from `at` invalid.
        builder.List() = {
            [](const void* list) { return static_cast<const List*>(list)->size(); },
            [](void* list, size_t index) -> void* { return &(*static_cast<List*>(list))[index]; },
            [](void* list, size_t count) { static_cast<List*>(list)->resize(count); },
        };
        return builder.Build();
    }();
    return type;
}
template <class T>
const Type& DescribedTypeOf(TypeTag<std::vector<T>>) {
    return ListType<std::vector<T>>(Type::Kind::LIST);
}
// The tag of a derived class does not convert to that of its base, so arrays need an overload of
// their own.
template <class T>
const Type& DescribedTypeOf(TypeTag<Array<T>>) {
    return ListType<Array<T>>(Type::Kind::ARRAY);
}

template <class T>
const Type& DescribedTypeOf(TypeTag<Ref<T>>) {
    static const Type& type = []() -> const Type& {
        TypeBuilder<Ref<T>> builder;
        // The target may be an interface without a description; then Element() gives none, and the
        // type_info below still names it.
        if constexpr (Described<T>) builder.OfKind(Type::Kind::REFERENCE, &TypeOf<T>);
        else builder.OfKind(Type::Kind::REFERENCE);
        // In the order target, get, set, accepts. Null is taken by `set`, which clears the
        // reference, but refused by `accepts`.
        builder.Reference() = {
            &typeid(T),
            [](const void* reference) -> Referable* {
                // T need not derive from Referable: the cast goes through the run-time object to
                // its Referable part, and null stays null.
                return dynamic_cast<Referable*>(static_cast<const Ref<T>*>(reference)->Get());
            },
            [](void* reference, Referable* target) {
                T* fitting = target ? dynamic_cast<T*>(target) : nullptr;
                // Compares whether each is null. Both null clears the reference, both present sets
                // it; a target that is present but did not fit gives true != false and is refused
                // before anything is written.
                if (!fitting != !target) return false;
                *static_cast<Ref<T>*>(reference) = fitting;
                return true;
            },
            [](Referable* target) { return dynamic_cast<T*>(target) != nullptr; },
        };
        return builder.Build();
    }();
    return type;
}
