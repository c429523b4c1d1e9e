/*
 * Parses and builds paths, then follows them through live objects by their type descriptions.
 * Visit is the core: it takes one step, calls itself with the rest of the path, and on the way
 * back stores changed copies into the properties they came from. GetValue runs it with a function
 * that only reads, SetValue runs it on the parent of the last element. GetType goes the same way
 * over types alone, without an object.
 */
#include "engine/data/DataPath.h"

#include "engine/data/ExtensionsReflection.h"
#include "runtime/core/Text.h"

std::string DataPath::_pFullPath() const {
    std::string text;
    // Indices are written in brackets and get no dot: a, 3, c becomes a[3].c. Since numbers parse
    // as indices, "a.3" also comes back as "a[3]".
    for (const Element& element : _elements) {
        if (element.index) text += "[" + ToText(*element.index) + "]";
        else text += (text.empty() ? "" : ".") + element.text;
    }
    return text;
}

void DataPath::ParsePathStr(std::string_view text) {
    Reset();
    std::string pieces;
    // Each opening bracket turns into a dot, so "a.b[3].c" becomes "a.b.3].c" and splits into a,
    // b, 3] and c. The closing bracket is cut off below, and empty pieces, as from a leading
    // "[0]", are dropped.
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
    // A negative length only moves further from 0, so the loop runs to the end of the path. Of
    // a.b[3].c, start 1 and length 2 give b[3]; a start past the end gives an empty path.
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
    // A field is handed out where it lies. A property may have only a computed value, so that goes
    // into `kept`, which must outlive the returned place.
    if (const Place inside = member->In(place)) return inside;
    kept = member->Get(place);
    return kept.IsNone() ? Place() : kept.Place();
}

}  // namespace

const Type* GetType(const DataPath& path, const Type& rootType) {
    const Type* type = &rootType;
    for (const DataPath::Element& element : path._pElements()) {
        // References are resolved before a step but not after the last one, so the result may
        // itself be a reference type. Index values are not checked against any size.
        if (type && type->GetKind() == Type::Kind::REFERENCE) type = type->Element();
        if (!type) return nullptr;
        type = element.index ? Extensions::GetArrayOrListElementType(*type)
                             : Extensions::GetFieldOrPropertyType(*type, element.text, false);
    }
    return type;
}

bool Visit(const DataPath& path, Place rootObject, const std::function<bool(Place)>& visit) {
    if (!rootObject) return false;
    if (path._pIsEmpty()) return visit(rootObject);
    const DataPath::Element& first = path._pElements().front();
    Value kept;
    const Place next = Step(rootObject, first, kept);
    // A failed step gives an empty place, which the nested call answers with false. `kept` lives
    // in this frame, so places inside it stay valid during the deeper calls.
    if (!Visit(path.Subpath(1), next, visit)) return false;
    // A change made in a copy would be lost, so the property is set again, innermost first. If b
    // in a.b.c yields a record, c changes in the copy and then b is set on a. A reference needs
    // none of this: the change reached the object itself.
    const bool isCopy = !kept.IsNone() && kept.Type()->GetKind() != Type::Kind::REFERENCE;
    return !isCopy || Extensions::SetFieldOrProperty(Extensions::Follow(rootObject), first.text, kept, false);
}

Value GetValue(const DataPath& path, Place rootObject) {
    Value value;
    Visit(path, rootObject, [&](Place place) {
        // A place that itself holds a Value gives its content, not a Value within a Value.
        if (const Value* any = place.As<Value>()) value = *any;
        else if (place.type->Values().copyTo) value = Value(*place.type, place.address);
        // Nothing was changed, so no property may be set on the way back.
        return false;
    });
    return value;
}

bool SetValue(const DataPath& path, Place rootObject, const Value& newValue) {
    if (path._pIsEmpty()) return false;
    const DataPath::Element last = path._pElements().back();
    // The last step is left to the setter, so that a property can be assigned too. Its result
    // tells Visit whether to store the copies further up.
    return Visit(DataPath::GetParent(path), rootObject, [&](Place parent) {
        const Place place = Extensions::Follow(parent);
        if (!place) return false;
        if (!last.index) return Extensions::SetFieldOrProperty(place, last.text, newValue, false);
        // The sign is tested before the cast, which would turn -1 into a huge index.
        return *last.index >= 0 && Extensions::SetArrayOrListElement(place, size_t(*last.index), newValue);
    });
}

}  // namespace DataPathExtensions
