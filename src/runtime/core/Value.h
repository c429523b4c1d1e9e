// None, or one value of any type.
#pragma once

#include <concepts>
#include <cstddef>
#include <optional>
#include <string>
#include <string_view>

#include "runtime/core/Type.h"

// Pointers would outlive what they point to.
template <class T>
concept Holdable = !std::is_same_v<T, Value> && !std::is_pointer_v<T>;

class Value {
public:
    Value() = default;
    Value(const char* text) : Value(std::string(text)) {}
    Value(std::string_view text) : Value(std::string(text)) {}
    Value(const std::optional<std::string>& text) {
        if (text) *this = Value(*text);
    }
    template <Holdable T>
    Value(T value) : Value(TypeOf<T>(), &value) {}
    // A copy of what lies there.
    Value(const ::Type& type, const void* from);
    Value(const Value& other);
    Value(Value&& other) noexcept;
    ~Value() { Clear(); }
    Value& operator=(Value other) noexcept;

    bool IsNone() const { return !_type; }
    const ::Type* Type() const { return _type; }
    template <class T>
    bool Is() const {
        return _type == &TypeOf<T>();
    }
    // None for another type.
    template <class T>
    const T* Find() const {
        return Is<T>() ? static_cast<const T*>(Address()) : nullptr;
    }
    // The type's default for another type.
    template <class T>
    T As() const {
        const T* value = Find<T>();
        return value ? *value : T();
    }

    // Becomes the type's default value; the answer is where it lies.
    void* Make(const ::Type& type);
    ::Place Place() { return {_type, const_cast<void*>(Address())}; }
    const void* Address() const { return IsInside() ? _inside : _outside; }

    std::string Text() const;

    // The same type and an equal value.
    bool operator==(const Value& other) const;

private:
    // Holds numbers, vectors, texts and references without memory of their own.
    static constexpr size_t InsideSize = 32;

    bool IsInside() const { return !_type || _type->Values().size <= InsideSize; }
    void* Reserve(const ::Type& type);
    void Clear();

    const ::Type* _type = nullptr;
    union {
        alignas(std::max_align_t) std::byte _inside[InsideSize];
        void* _outside;
    };
};

// Not for what only converts to a Value.
template <std::same_as<Value> V>
std::string ToText(const V& value) {
    return value.Text();
}
