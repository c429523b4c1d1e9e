// Objects that fill their own members from a blueprint.
#pragma once

#include <string>

#include "engine/core/EInitializeType.h"
#include "engine/data/DataBlueprint.h"
#include "runtime/core/Component.h"

namespace DataBlueprints {

// What components and plain objects have in common.
class BlueprintUser {
public:
    virtual ~BlueprintUser() = default;

    const std::string& _pBlueprintName() const { return _blueprintName; }
    // An unknown name is refused with an error; a known one fills the members at once.
    void _pBlueprintName(const std::string& value);
    const DataBlueprint* _pBlueprint() const { return BlueprintManager::GetBlueprint(_blueprintName); }
    void _pBlueprint(const DataBlueprint* value) { _pBlueprintName(value ? value->_pName() : ""); }
    bool _pHasBlueprintBehaviourInitialised() const { return _hasBlueprintBehaviourInitialised; }
    virtual void InitialiseBlueprintBehaviour();

protected:
    virtual Place Self() = 0;  // whose members are filled

    std::string _blueprintName;

private:
    bool _hasBlueprintBehaviourInitialised = false;
};

// Derived classes that override the two hooks call these first.
class DataBlueprintBehaviour : public Component, public BlueprintUser {
    DESCRIBED(DataBlueprintBehaviour)
public:
    void OnCreation() override;
    void BeforeFirstFrame() override;

protected:
    Place Self() override { return PlaceOf(*this); }

private:
    EInitializeType _initialisationType = EInitializeType::MANUAL;
};

// The deriving class tells which object it is.
class DataBlueprintObject : public BlueprintUser {};

}  // namespace DataBlueprints
