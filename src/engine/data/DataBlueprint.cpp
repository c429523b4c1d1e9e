#include "engine/data/DataBlueprint.h"

#include <algorithm>

#include "engine/data/ExtensionsReflection.h"

namespace DataBlueprints {

DESCRIBE(DataBlueprint, void, _name, _parentBlueprintName, _properties)
DESCRIBE(DataBlueprintList, void, _listInternal)
DESCRIBE(BlueprintManager, TovakAssetSingleton<BlueprintManager>, _blueprintList)

// ---- one blueprint ----

const DataBlueprint* DataBlueprint::GetParent() const {
    return _blueprintList ? _blueprintList->GetBlueprint(_parentBlueprintName) : nullptr;
}

std::vector<const DataBlueprint*> DataBlueprint::Line() const {
    std::vector<const DataBlueprint*> line;
    for (const DataBlueprint* b = this; b && !CollectionExtensions::Contains(line, b); b = b->GetParent())
        line.push_back(b);
    return line;
}

namespace {

template <class Fits>
const DataBlueprintProperty* FindIn(const DataBlueprint& blueprint, Fits&& fits) {
    const auto& properties = blueprint._pPropertiesReadOnly();
    const auto found = std::find_if(properties.begin(), properties.end(), fits);
    return found == properties.end() ? nullptr : &*found;
}

template <class Fits>
const DataBlueprintProperty* FindInLine(const std::vector<const DataBlueprint*>& line, Fits&& fits) {
    for (const DataBlueprint* blueprint : line)
        if (const auto* found = FindIn(*blueprint, fits)) return found;
    return nullptr;
}

auto IsNamed(std::string_view name) {
    return [name](const DataBlueprintProperty& property) { return property._pName() == name; };
}

}  // namespace

const DataBlueprintProperty* DataBlueprint::GetProperty(std::string_view name, bool includeAncestors) const {
    if (const auto* own = FindIn(*this, IsNamed(name))) return own;
    return includeAncestors ? FindInLine(Line(), IsNamed(name)) : nullptr;
}

const DataBlueprintProperty* DataBlueprint::GetPropertyByObjectMemberName(std::string_view objectMemberName,
                                                                          bool includeAncestors) const {
    if (objectMemberName.empty()) return nullptr;
    const auto fits = [&](const DataBlueprintProperty& property) {
        return property._pObjectMemberName() == objectMemberName;
    };
    return includeAncestors ? FindInLine(Line(), fits) : FindIn(*this, fits);
}

std::vector<const DataBlueprintProperty*> DataBlueprint::GetAllProperties(bool includeInheritedDuplicates) const {
    std::vector<const DataBlueprintProperty*> all;
    const auto line = Line();
    for (size_t i = line.size(); i-- > 0;) {
        if (!includeInheritedDuplicates)
            std::erase_if(all, [&](const DataBlueprintProperty* inherited) {
                return line[i]->GetProperty(inherited->_pName(), false) != nullptr;
            });
        for (const auto& property : line[i]->_properties) all.push_back(&property);
    }
    return all;
}

const DataBlueprint& DataBlueprint::GetRootPropertyOwner(std::string_view propertyName) const {
    const DataBlueprint* owner = this;
    for (const DataBlueprint* blueprint : Line())
        if (blueprint->GetProperty(propertyName, false)) owner = blueprint;
    return *owner;
}

bool DataBlueprint::HasBlueprintAsAncestor(const DataBlueprint& blueprint) const {
    return CollectionExtensions::Contains(Line(), &blueprint);
}

template <class T>
bool DataBlueprint::TryGet(std::string_view name, DataBlueprintProperty::ValueType type, T& value, T missing) const {
    const DataBlueprintProperty* property = GetProperty(name, true);
    const bool isFound = property && property->_pValueType() == type && !property->_pIsArray();
    value = isFound ? property->_pValue().As<T>() : std::move(missing);
    return isFound;
}

bool DataBlueprint::TryGetInt(std::string_view name, int32_t& value) const {
    return TryGet(name, DataBlueprintProperty::ValueType::Int, value, INVALID_INT);
}
bool DataBlueprint::TryGetFloat(std::string_view name, float& value) const {
    return TryGet(name, DataBlueprintProperty::ValueType::Float, value, INVALID_FLOAT);
}
bool DataBlueprint::TryGetString(std::string_view name, std::string& value) const {
    return TryGet(name, DataBlueprintProperty::ValueType::String, value, std::string(INVALID_STRING));
}
bool DataBlueprint::TryGetBool(std::string_view name, bool& value) const {
    return TryGet(name, DataBlueprintProperty::ValueType::Bool, value, false);
}
bool DataBlueprint::TryGetBlueprint(std::string_view name, const DataBlueprint*& value) const {
    std::string blueprintName;
    const bool isFound = TryGet(name, DataBlueprintProperty::ValueType::Blueprint, blueprintName, std::string());
    value = isFound ? BlueprintManager::GetBlueprint(blueprintName) : nullptr;
    return isFound;
}

void DataBlueprint::OnBlueprintManagerInitialise(const DataBlueprintList& blueprintList) {
    _blueprintList = &blueprintList;
    for (auto& property : _properties) property.Initialize();
}

// ---- all of them ----

int DataBlueprintList::IndexOf(std::string_view name) const {
    const auto found = std::find_if(begin(), end(), [&](const DataBlueprint& b) { return b._pName() == name; });
    return found == end() ? -1 : int(found - begin());
}

const DataBlueprint* DataBlueprintList::GetBlueprint(std::string_view name) const {
    const int index = name.empty() ? -1 : IndexOf(name);
    return index < 0 ? nullptr : &_listInternal[size_t(index)];
}

void DataBlueprintList::OnBlueprintManagerInitialise() {
    for (auto& blueprint : _listInternal) blueprint.OnBlueprintManagerInitialise(*this);
}

// ---- filling objects ----

namespace BlueprintExtensions {

namespace {

bool IsMissing(const DataBlueprint* blueprint) {
    if (!blueprint) Log::Error("Blueprint is null!");
    return !blueprint;
}

}  // namespace

bool HasDataBlueprintProperty(Place target, const DataBlueprintProperty& property, bool ignoreType) {
    const Extensions::MemberPredicate fits = [&](const Member& member) {
        return ignoreType || property.DoesMatchSystemType(member.Type());
    };
    return Extensions::HasFieldOrProperty(*target.type, property._pObjectMemberName(), fits, fits);
}

void SetValuesFromBlueprint(Place target, const DataBlueprint* blueprint) {
    if (IsMissing(blueprint)) return;
    for (const DataBlueprintProperty* property : GetPropertiesThatMatchBlueprint(target, blueprint))
        Extensions::SetFieldOrProperty(target, property->_pObjectMemberName(),
                                       property->_pIsArray() ? property->_pValues() : property->_pValue(), false);
}

std::vector<const DataBlueprintProperty*> GetPropertiesThatMatchBlueprint(Place target,
                                                                          const DataBlueprint* blueprint) {
    if (!blueprint) return {};
    auto properties = blueprint->GetAllProperties(false);
    std::erase_if(properties,
                  [&](const auto* property) { return !HasDataBlueprintProperty(target, *property, false); });
    return properties;
}

bool HasAllPropertiesOfBlueprint(Place target, const DataBlueprint* blueprint) {
    return !IsMissing(blueprint) &&
           GetPropertiesThatMatchBlueprint(target, blueprint).size() == blueprint->GetAllProperties(false).size();
}

}  // namespace BlueprintExtensions

}  // namespace DataBlueprints
