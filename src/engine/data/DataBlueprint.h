// Named sets of authored values, which inherit from each other. They fill the members of objects, or are read value by
// value. Blueprints know each other by name only.
#pragma once

#include <string>
#include <vector>

#include "engine/core/CollectionExtensions.h"
#include "engine/core/TovakAssetSingleton.h"
#include "engine/data/DataBlueprintProperty.h"

namespace DataBlueprints {

class DataBlueprintList;

class DataBlueprint {
    DESCRIBED(DataBlueprint)
public:
    // What the getters give for a missing property and for one of another kind.
    static constexpr int32_t INVALID_INT = 9898989;
    static constexpr float INVALID_FLOAT = 98989896.f;
    static constexpr const char* INVALID_STRING = "INVALID";

    const std::string& _pName() const { return _name; }
    const std::vector<DataBlueprintProperty>& _pPropertiesReadOnly() const { return _properties; }  // the own ones
    const DataBlueprintList* _pBlueprintList() const { return _blueprintList; }

    const DataBlueprint* GetParent() const;
    // The nearest declaration wins.
    const DataBlueprintProperty* GetProperty(std::string_view name, bool includeAncestors) const;
    const DataBlueprintProperty* GetPropertyByObjectMemberName(std::string_view objectMemberName,
                                                               bool includeAncestors) const;
    // From the root ancestor down. Of several properties of one name only the nearest, unless all are wanted.
    std::vector<const DataBlueprintProperty*> GetAllProperties(bool includeInheritedDuplicates) const;
    // The farthest ancestor that declares the property, else this one.
    const DataBlueprint& GetRootPropertyOwner(std::string_view propertyName) const;
    bool HasBlueprintAsAncestor(const DataBlueprint& blueprint) const;  // or is it

    int32_t GetInt(std::string_view name) const { return Get(&DataBlueprint::TryGetInt, name); }
    float GetFloat(std::string_view name) const { return Get(&DataBlueprint::TryGetFloat, name); }
    std::string GetString(std::string_view name) const { return Get(&DataBlueprint::TryGetString, name); }
    bool GetBool(std::string_view name) const { return Get(&DataBlueprint::TryGetBool, name); }
    const DataBlueprint* GetBlueprint(std::string_view name) const {
        return Get(&DataBlueprint::TryGetBlueprint, name);
    }
    bool TryGetInt(std::string_view name, int32_t& value) const;
    bool TryGetFloat(std::string_view name, float& value) const;
    bool TryGetString(std::string_view name, std::string& value) const;
    bool TryGetBool(std::string_view name, bool& value) const;
    bool TryGetBlueprint(std::string_view name, const DataBlueprint*& value) const;

    void OnBlueprintManagerInitialise(const DataBlueprintList& blueprintList);

private:
    template <class T>
    T Get(bool (DataBlueprint::*tryGet)(std::string_view, T&) const, std::string_view name) const {
        T value{};
        (this->*tryGet)(name, value);
        return value;
    }
    template <class T>
    bool TryGet(std::string_view name, DataBlueprintProperty::ValueType type, T& value, T missing) const;
    // This one, its parent, and so on; each once.
    std::vector<const DataBlueprint*> Line() const;

    std::string _name, _parentBlueprintName;
    std::vector<DataBlueprintProperty> _properties;
    const DataBlueprintList* _blueprintList = nullptr;
};

class DataBlueprintList {
    DESCRIBED(DataBlueprintList)
public:
    // The first of that name, or none.
    const DataBlueprint* GetBlueprint(std::string_view name) const;
    bool Contains(std::string_view name) const { return GetBlueprint(name) != nullptr; }
    int IndexOf(std::string_view name) const;

    size_t size() const { return _listInternal.size(); }
    const DataBlueprint& operator[](size_t index) const { return _listInternal.at(index); }
    auto begin() const { return _listInternal.begin(); }
    auto end() const { return _listInternal.end(); }

    void OnBlueprintManagerInitialise();

private:
    std::vector<DataBlueprint> _listInternal;
};

// The game's blueprints: `assets/data/BlueprintManager.json`.
class BlueprintManager : public TovakAssetSingleton<BlueprintManager> {
    DESCRIBED(BlueprintManager)
public:
    static const DataBlueprint* GetBlueprint(std::string_view name) {
        return _pBlueprintsReadOnly().GetBlueprint(name);
    }
    static const DataBlueprintList& _pBlueprintsReadOnly() { return _pInstance()->_blueprintList; }

    void OnLoaded() override { _blueprintList.OnBlueprintManagerInitialise(); }

private:
    DataBlueprintList _blueprintList;
};

// Fill an object's members, which properties name and whose types fit exactly. Others stay.
namespace BlueprintExtensions {

void SetValuesFromBlueprint(Place target, const DataBlueprint* blueprint);
bool HasDataBlueprintProperty(Place target, const DataBlueprintProperty& property, bool ignoreType);
bool HasAllPropertiesOfBlueprint(Place target, const DataBlueprint* blueprint);
std::vector<const DataBlueprintProperty*> GetPropertiesThatMatchBlueprint(Place target, const DataBlueprint* blueprint);
inline bool HasPropertiesThatMatchBlueprint(Place target, const DataBlueprint* blueprint) {
    return !GetPropertiesThatMatchBlueprint(target, blueprint).empty();
}

}  // namespace BlueprintExtensions

}  // namespace DataBlueprints
