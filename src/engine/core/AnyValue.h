// A tree of texts: empty, one text, an array or an object of named values.
#pragma once

#include <map>
#include <optional>
#include <stdexcept>
#include <string>
#include <vector>

#include "runtime/core/Enum.h"

namespace TovakEngine {

enum class EAnyValueType { NULL_ = 0, SIMPLE = 1, ARRAY = 2, OBJECT = 3 };
DESCRIBE_ENUM(EAnyValueType, NULL_, SIMPLE, ARRAY, OBJECT)

namespace AnyValueExtensions {
inline bool IsSimple(EAnyValueType type) { return type == EAnyValueType::SIMPLE; }
inline bool IsArray(EAnyValueType type) { return type == EAnyValueType::ARRAY; }
inline bool IsObject(EAnyValueType type) { return type == EAnyValueType::OBJECT; }
}  // namespace AnyValueExtensions

// T is the deriving class itself.
template <class T>
class AnyValueBase {
public:
    static T NewSimple(std::string simpleValue) {
        T value = Make(EAnyValueType::SIMPLE);
        value._simpleValue = std::move(simpleValue);
        return value;
    }
    static T NewArray() { return Make(EAnyValueType::ARRAY); }
    static T NewObject() { return Make(EAnyValueType::OBJECT); }

    EAnyValueType _pType() const { return _type; }
    const std::string& _pSimpleValue() const { return _simpleValue; }
    void _pSimpleValue(std::string value) { _simpleValue = std::move(value); }

    // None, or 0, for a value of another kind and for what is not there.
    std::optional<std::string> TryGetSimpleValue() const {
        return _type == EAnyValueType::SIMPLE ? std::optional(_simpleValue) : std::nullopt;
    }
    const T* TryGetObjectField(const std::string& fieldKey) const {
        const auto found = _objectFields.find(fieldKey);
        return found == _objectFields.end() ? nullptr : &found->second;
    }
    std::optional<int> TryGetArrayLength() const {
        return _type == EAnyValueType::ARRAY ? std::optional(int(_arrayElements.size())) : std::nullopt;
    }
    const T* TryGetArrayElement(int index) const {
        return index >= 0 && index < int(_arrayElements.size()) ? &_arrayElements[size_t(index)] : nullptr;
    }

    // The elements of an array or the fields of an object; a value of another kind has none and throws.
    std::vector<T>& Elements() { return Check(EAnyValueType::ARRAY), _arrayElements; }
    std::map<std::string, T>& Fields() { return Check(EAnyValueType::OBJECT), _objectFields; }
    void Add(T item) { Elements().push_back(std::move(item)); }
    void Add(const std::string& key, T value) { Fields().emplace(key, std::move(value)); }
    int Count() const {
        if (_type == EAnyValueType::OBJECT) return int(_objectFields.size());
        Check(EAnyValueType::ARRAY);
        return int(_arrayElements.size());
    }

private:
    static T Make(EAnyValueType type) {
        T value;
        value._type = type;
        return value;
    }
    void Check(EAnyValueType type) const {
        if (_type != type) throw std::logic_error("Not implemented for a value of type " + ToText(_type));
    }

    EAnyValueType _type = EAnyValueType::NULL_;
    std::string _simpleValue;
    std::vector<T> _arrayElements;
    std::map<std::string, T> _objectFields;
};

class AnyValue : public AnyValueBase<AnyValue> {};

}  // namespace TovakEngine
