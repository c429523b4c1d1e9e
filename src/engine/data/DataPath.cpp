#include "engine/data/DataPath.h"

#include "engine/data/ExtensionsReflection.h"
#include "runtime/core/Text.h"

std::string DataPath::_pFullPath() const {
    std::string text;
    for (const Element& element : _elements) {
        if (element.index) text += "[" + ToText(*element.index) + "]";
        else text += (text.empty() ? "" : ".") + element.text;
    }
    return text;
}

void DataPath::ParsePathStr(std::string_view text) {
    Reset();
    std::string pieces;
    for (const char c : text)
        if (c != ' ') pieces += c == '[' ? '.' : c;
    for (std::string& piece : Split(pieces, '.')) {
        if (piece.ends_with(']')) piece.pop_back();
        if (!piece.empty()) Add(piece);
    }
}

void DataPath::Add(int index) { _elements.push_back({ToText(index), index}); }
void DataPath::Add(const std::string& text) { _elements.push_back({text, TryParse<int>(text)}); }
void DataPath::Add(const DataPath& otherPath) {
    const auto others = otherPath._elements;  // it may be this very path
    _elements.insert(_elements.end(), others.begin(), others.end());
}
void DataPath::RemoveLast() {
    if (!_elements.empty()) _elements.pop_back();
}

DataPath DataPath::Subpath(int startIndex, int length) const {
    DataPath part;
    for (size_t i = size_t(std::max(0, startIndex)); i < _elements.size() && length != 0; ++i, --length)
        part._elements.push_back(_elements[i]);
    return part;
}

DataPath DataPath::Combine(const DataPath& path, const DataPath& otherPath) {
    DataPath combined = path;
    combined.Add(otherPath);
    return combined;
}
DataPath DataPath::GetParent(const DataPath& path) {
    DataPath parent = path;
    parent.RemoveLast();
    return parent;
}

namespace DataPathExtensions {

namespace {

// One step from an object. What a property gives lies in `kept`.
Place Step(Place place, const DataPath::Element& element, Value& kept) {
    place = Extensions::Follow(place);
    if (!place) return {};
    if (element.index) {
        const int count = int(Extensions::GetArrayOrListSize(place));
        if (*element.index < 0 || *element.index >= count) return {};
        return {place.type->Element(), place.type->List().at(place.address, size_t(*element.index))};
    }
    const Member* member = Extensions::FindFieldOrProperty(*place.type, element.text);
    if (!member) return {};
    if (const Place inside = member->In(place)) return inside;
    kept = member->Get(place);
    return kept.IsNone() ? Place() : kept.Place();
}

}  // namespace

const Type* GetType(const DataPath& path, const Type& rootType) {
    const Type* type = &rootType;
    for (const DataPath::Element& element : path._pElements()) {
        if (type && type->GetKind() == Type::Kind::REFERENCE) type = type->Element();
        if (!type) return nullptr;
        type = element.index ? Extensions::GetArrayOrListElementType(*type)
                             : Extensions::GetFieldOrPropertyType(*type, element.text, false);
    }
    return type;
}

Value GetValue(const DataPath& path, Place rootObject) {
    Place place = rootObject;
    Value kept[2];  // a step may start within what the one before has kept
    int turn = 0;
    for (const DataPath::Element& element : path._pElements()) place = Step(place, element, kept[turn ^= 1]);
    if (!place) return {};
    const Value* any = place.As<Value>();
    return any ? *any : Value(*place.type, place.address);
}

bool SetValue(const DataPath& path, Place rootObject, const Value& newValue) {
    if (path._pIsEmpty()) return false;
    // A property's value is a copy: it is written back behind the change.
    const DataPath::Element& first = path._pElements().front();
    const Place place = Extensions::Follow(rootObject);
    if (!place) return false;
    if (path._pElements().size() == 1) {
        if (first.index)
            return *first.index >= 0 && Extensions::SetArrayOrListElement(place, size_t(*first.index), newValue);
        return Extensions::SetFieldOrProperty(place, first.text, newValue, false);
    }
    Value kept;
    const Place next = Step(place, first, kept);
    if (!next || !SetValue(path.Subpath(1), next, newValue)) return false;
    const bool isCopy = !kept.IsNone() && kept.Type()->GetKind() != Type::Kind::REFERENCE;
    return !isCopy || Extensions::SetFieldOrProperty(place, first.text, kept, false);
}

}  // namespace DataPathExtensions
