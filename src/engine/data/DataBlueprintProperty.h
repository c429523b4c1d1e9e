// One authored value, or a list of values, of a blueprint.
#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "runtime/core/Enum.h"

namespace DataBlueprints {

class DataBlueprintProperty {
    DESCRIBED(DataBlueprintProperty)
public:
    // Stored by number. The last four are texts: a packaged resource's path, or a blueprint's name.
    enum class ValueType {
        String = 3,
        Int = 4,
        Float = 6,
        Bool = 7,
        Template = 8,
        Texture = 9,
        AudioClip = 10,
        Blueprint = 11,
    };

    const std::string& _pName() const { return _name; }
    const std::string& _pObjectMemberName() const { return _objectMemberName; }
    ValueType _pValueType() const { return _valueType; }
    bool _pIsArray() const { return _isArray; }
    // What a member must be declared as to receive the value; of an array, its elements.
    const Type& _pSystemType() const;
    bool DoesMatchSystemType(const Type& type) const;

    // Of a single value; the resource is looked up each time.
    Value _pValue() const;
    // Of an array: a list of the matching type, made by Initialize.
    const Value& _pValues() const;
    void Initialize() { InitialiseCachedValues(); }
    void InitialiseCachedValues();

private:
    Value GetValue(size_t index) const;

    std::string _name, _description;
    std::string _objectMemberName;  // of the objects that it fills
    ValueType _valueType = ValueType::String;
    bool _isArray = false;
    std::vector<std::string> _valuesString;
    std::vector<float> _valuesFloat;
    std::vector<int32_t> _valuesInt;
    Value _cachedValues;
};
DESCRIBE_ENUM(DataBlueprintProperty::ValueType, String, Int, Float, Bool, Template, Texture, AudioClip, Blueprint)

}  // namespace DataBlueprints
