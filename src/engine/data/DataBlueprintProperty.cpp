/*
 * Turns the authored texts, floats and ints of a property into typed values. The value type
 * selects a Kind, which gives the type that a member must have and, for resources, the function
 * that loads them from a path. A single value is made anew at each request, from index 0 of its
 * list. An array is converted as a whole by InitialiseCachedValues, which has to run before
 * _pValues has anything to give.
 */
#include "engine/data/DataBlueprintProperty.h"

#include "engine/data/ExtensionsReflection.h"
#include "runtime/audio/AudioClip.h"
#include "runtime/core/Log.h"
#include "runtime/core/Resources.h"
#include "runtime/core/SceneObject.h"
#include "runtime/picture/Texture.h"

namespace DataBlueprints {

DESCRIBE(DataBlueprintProperty, void, _name, _description, _objectMemberName, _valueType, _isArray, _valuesString,
         _valuesFloat, _valuesInt)

namespace {

// A kind of value: what it is in code, as a single one and as a list.
struct Kind {
    const Type& single;
    const Type& list;
    Value (*load)(const std::string& path) = nullptr;  // of resources
};

template <class T>
Kind Plain() {
    // The loader stays null, so GetValue must not call it for these kinds.
    return {TypeOf<T>(), TypeOf<std::vector<T>>()};
}
template <class T>
Kind Packaged() {
    return {TypeOf<Ref<T>>(), TypeOf<std::vector<Ref<T>>>(),
            [](const std::string& path) { return Value(Ref<T>(Resources::Load<T>(path))); }};
}

// The kinds are static because callers keep references into them. Blueprint has no case of its
// own: it is a name and falls to text.
const Kind& KindOf(DataBlueprintProperty::ValueType type) {
    using enum DataBlueprintProperty::ValueType;
    static const Kind text = Plain<std::string>(), whole = Plain<int32_t>(), real = Plain<float>();
    // std::vector<bool> packs its bits and has no addressable elements, so a list of bools is held
    // as bytes.
    static const Kind boolean{TypeOf<bool>(), TypeOf<std::vector<uint8_t>>()};
    static const Kind objectTemplate = Packaged<SceneObject>(), texture = Packaged<::Texture>(),
                      clip = Packaged<::AudioClip>();
    switch (type) {
        case Int: return whole;
        case Float: return real;
        case Bool: return boolean;
        case Template: return objectTemplate;
        case Texture: return texture;
        case AudioClip: return clip;
        default: return text;
    }
}

}  // namespace

const Type& DataBlueprintProperty::_pSystemType() const {
    // For an array of Bool this is uint8_t, not bool, as the list decides.
    return _isArray ? *KindOf(_valueType).list.Element() : KindOf(_valueType).single;
}

bool DataBlueprintProperty::DoesMatchSystemType(const Type& type) const {
    // Types are compared by address: the fit must be exact, with no conversion from int to float,
    // say.
    return (_isArray ? Extensions::GetArrayOrListElementType(type) : &type) == &_pSystemType();
}

Value DataBlueprintProperty::_pValue() const {
    if (!_isArray) return GetValue(0);
    Log::Error("[DataBlueprintPropery] Using _pValue when property is array.  Use _pValues instead");
    return {};
}

const Value& DataBlueprintProperty::_pValues() const {
    static const Value none{};
    if (_isArray) return _cachedValues;
    Log::Error("[DataBlueprintPropery] Using _pValues when property is not array.  Use _pValue instead");
    return none;
}

Value DataBlueprintProperty::GetValue(size_t index) const {
    // An index past the end gives 0 or an empty text. A single Int with no authored value
    // therefore reads as 0.
    const auto from = [index](const auto& values) {
        return index < values.size() ? values[index] : std::remove_cvref_t<decltype(values[0])>();
    };
    switch (_valueType) {
        case ValueType::Int: return from(_valuesInt);
        case ValueType::Float: return from(_valuesFloat);
        // Bools share the list of ints: 0 is false, any other number true.
        case ValueType::Bool: return from(_valuesInt) != 0;
        case ValueType::String:
        case ValueType::Blueprint: return from(_valuesString);
        case ValueType::Template:
        case ValueType::Texture:
        case ValueType::AudioClip: return KindOf(_valueType).load(from(_valuesString));
    }
    // Reached only when the stored number is none of the enumeration's, such as 5.
    Log::Error("[Blueprint] No value list for type: " + ToText(_valueType));
    return {};
}

void DataBlueprintProperty::InitialiseCachedValues() {
    // Emptied first, so that a repeated call builds afresh and a single value keeps no list.
    _cachedValues = {};
    if (!_isArray) return;
    const Type& list = KindOf(_valueType).list;
    void* const values = _cachedValues.Make(list);
    // The count comes from the same list that GetValue reads for this type, so each index below is
    // in range.
    const size_t count = _valueType == ValueType::Float                                  ? _valuesFloat.size()
                         : _valueType == ValueType::Int || _valueType == ValueType::Bool ? _valuesInt.size()
                                                                                         : _valuesString.size();
    list.List().resize(values, count);
    for (size_t i = 0; i < count; ++i) {
        const Value value = GetValue(i);
        if (value.IsNone()) return;  // no kind that there is
        // The value is a bool but its slot is a byte, so it is converted here. For the others both
        // types are the same and the element type's own assign can copy.
        if (const bool* isTrue = value.Find<bool>()) *static_cast<uint8_t*>(list.List().at(values, i)) = *isTrue;
        else list.Element()->Values().assign(list.List().at(values, i), value.Address());
    }
}

}  // namespace DataBlueprints
