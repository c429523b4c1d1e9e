/*
 * Keeps one value of a described type, inside the object when it takes at most 32 bytes and on the
 * heap otherwise, and copies, moves and destroys it through the functions in the type's Values().
 * _type alone tells what is held and where, so Reserve sets it before asking IsInside, and Clear
 * asks before resetting it.
 */
#include "runtime/core/Value.h"

#include <new>

Value::Value(const ::Type& type, const void* from) { type.Values().copyTo(Reserve(type), from); }

Value::Value(const Value& other) {
    if (other._type) other._type->Values().copyTo(Reserve(*other._type), other.Address());
}

Value::Value(Value&& other) noexcept {
    if (!other._type) return;
    if (other.IsInside()) {
        other._type->Values().moveTo(Reserve(*other._type), other._inside);
        other.Clear();
    } else {
        // A heap block just changes hands; the value in it is neither moved nor copied.
        _type = std::exchange(other._type, nullptr);
        _outside = other._outside;
    }
}

Value& Value::operator=(Value other) noexcept {
    // The parameter is already a separate value, so assigning a Value to itself survives this.
    this->~Value();
    return *new (this) Value(std::move(other));
}

void* Value::Make(const ::Type& type) {
    Clear();
    void* const place = Reserve(type);
    type.Values().create(place);
    return place;
}

bool Value::operator==(const Value& other) const {
    if (_type != other._type) return false;
    return !_type || (_type->Values().equal && _type->Values().equal(Address(), other.Address()));
}

std::string Value::Text() const {
    if (!_type) return "";
    return _type->Values().text ? _type->Values().text(Address()) : _type->FullName();
}

void* Value::Reserve(const ::Type& type) {
    _type = &type;
    if (IsInside()) return _inside;
    return _outside = ::operator new(type.Values().size);
}

void Value::Clear() {
    if (!_type) return;
    const bool isInside = IsInside();
    _type->Values().destroy(const_cast<void*>(Address()));
    if (!isInside) ::operator delete(_outside);
    _type = nullptr;
}
