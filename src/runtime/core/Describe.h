// How a type tells the program about itself. A class says DESCRIBED(Class) in its header and lists its members and
// operations once in its .cpp:
//
//     DESCRIBE(WindVane, Component, _degreesPerSecond, _pole, OnStormBegan)
//
// Entries:
//     _x                               a member: stored in files, copied into clones
//     State(_x)                        a member reachable by name, neither stored nor copied
//     Property(_pX)                    read with _pX(), written with _pX(value) if there is one
//     Property(_x, X, SetX)            stored under the first name, read and written with the other two
//     OnStormBegan                     an operation
//     Operation(Spawn, int, float)     one of several operations of that name
//     Marked(entry, Marker(...))       any of these with something attached
//
// Records have no base: DESCRIBE(Reward, void, _pCoins). A described base stands first among the bases. Class
// templates describe themselves in their body, with DESCRIBE_TEMPLATE. Enumerations: see Enum.h.
#pragma once

#include <string>
#include <vector>

#include "runtime/core/Referable.h"
#include "runtime/core/Type.h"
#include "runtime/core/TypeBuilder.h"
#include "runtime/core/Value.h"

#define DESCRIBED(Class) friend const ::Type& DescribedTypeOf(::TypeTag<Class>);

#define DESCRIBE(Class, Base, ...)                                                              \
    const ::Type& DescribedTypeOf(::TypeTag<Class>) { DESCRIBE_BODY(Class, Base, __VA_ARGS__) } \
    static const ::Type::Registration DESCRIBE_JOIN(registration_, __COUNTER__)(typeid(Class), &::TypeOf<Class>);

// Inside the class: DESCRIBE_TEMPLATE(TovakComponentSingleton<T>, Component, _dontDestroyOnLoad)
#define DESCRIBE_TEMPLATE(Class, Base, ...) \
    friend const ::Type& DescribedTypeOf(::TypeTag<Class>) { DESCRIBE_BODY(Class, Base, __VA_ARGS__) }

// ---- what the macros above are made of ----

#define DESCRIBE_BODY(Class, Base, ...)                  \
    using Self = Class;                                  \
    static const ::Type& type = [&]() -> const ::Type& { \
        ::TypeBuilder<Self> builder;                     \
        builder.template DerivedFrom<Base>();            \
        DESCRIBE_EACH(DESCRIBE_ENTRY, __VA_ARGS__)       \
        return builder.Build();                          \
    }();                                                 \
    return type;

// A plain entry, or one with a word before it: DESCRIBE_IS_<entry> has a comma in it only for the known words.
#define DESCRIBE_ENTRY(entry) DESCRIBE_SECOND(DESCRIBE_IS_##entry, DESCRIBE_PLAIN, )(entry)
#define DESCRIBE_SECOND(...) DESCRIBE_SECOND_(__VA_ARGS__)
#define DESCRIBE_SECOND_(a, b, ...) b
#define DESCRIBE_PLAIN(entry) builder.Add(#entry, &Self::entry);

#define DESCRIBE_IS_State(...) ~, DESCRIBE_WORD
#define DESCRIBE_IS_Property(...) ~, DESCRIBE_WORD
#define DESCRIBE_IS_Operation(...) ~, DESCRIBE_WORD
#define DESCRIBE_IS_Marked(...) ~, DESCRIBE_WORD
#define DESCRIBE_WORD(entry) DESCRIBE_AS_##entry

#define DESCRIBE_AS_State(member) builder.Add(#member, &Self::member).IsState();
#define DESCRIBE_AS_Operation(name, ...) builder.Add(#name, ::Overload<__VA_ARGS__>::Of(&Self::name));
#define DESCRIBE_AS_Property(...) DESCRIBE_PROPERTY_(__VA_ARGS__, DESCRIBE_PROPERTY3, , DESCRIBE_PROPERTY1)(__VA_ARGS__)
#define DESCRIBE_PROPERTY_(a, b, c, chosen, ...) chosen
#define DESCRIBE_PROPERTY3(name, getter, setter)               \
    builder.AddProperty(                                       \
        #name, [](const Self& self) { return self.getter(); }, \
        [](Self& self, auto&& value) { self.setter(std::move(value)); });
#define DESCRIBE_PROPERTY1(name)                             \
    builder.AddProperty(                                     \
        #name, [](const Self& self) { return self.name(); }, \
        [](auto& self, auto&& value) -> decltype(void(self.name(std::move(value)))) { self.name(std::move(value)); });

// The same words once more, for the entry inside Marked.
#define DESCRIBE_AS_Marked(entry, ...) \
    DESCRIBE_SECOND(DESCRIBE_IN_##entry, DESCRIBE_PLAIN, )(entry) builder.Mark(__VA_ARGS__);
#define DESCRIBE_IN_State(...) ~, DESCRIBE_INNER
#define DESCRIBE_IN_Property(...) ~, DESCRIBE_INNER
#define DESCRIBE_IN_Operation(...) ~, DESCRIBE_INNER
#define DESCRIBE_INNER(entry) DESCRIBE_AS_##entry

#define DESCRIBE_JOIN(a, b) DESCRIBE_JOIN_(a, b)
#define DESCRIBE_JOIN_(a, b) a##b

// Applies a macro to each argument, up to 340 of them.
#define DESCRIBE_EACH(macro, ...) __VA_OPT__(DESCRIBE_EXPAND(DESCRIBE_NEXT(macro, __VA_ARGS__)))
#define DESCRIBE_NEXT(macro, first, ...) \
    macro(first) __VA_OPT__(DESCRIBE_AGAIN DESCRIBE_PARENTHESES(macro, __VA_ARGS__))
#define DESCRIBE_AGAIN() DESCRIBE_NEXT
#define DESCRIBE_PARENTHESES ()
#define DESCRIBE_EXPAND(...) DESCRIBE_EXPAND4(DESCRIBE_EXPAND4(DESCRIBE_EXPAND4(DESCRIBE_EXPAND4(__VA_ARGS__))))
#define DESCRIBE_EXPAND4(...) DESCRIBE_EXPAND3(DESCRIBE_EXPAND3(DESCRIBE_EXPAND3(DESCRIBE_EXPAND3(__VA_ARGS__))))
#define DESCRIBE_EXPAND3(...) DESCRIBE_EXPAND2(DESCRIBE_EXPAND2(DESCRIBE_EXPAND2(DESCRIBE_EXPAND2(__VA_ARGS__))))
#define DESCRIBE_EXPAND2(...) DESCRIBE_EXPAND1(DESCRIBE_EXPAND1(DESCRIBE_EXPAND1(DESCRIBE_EXPAND1(__VA_ARGS__))))
#define DESCRIBE_EXPAND1(...) __VA_ARGS__
