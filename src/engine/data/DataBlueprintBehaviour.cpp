/*
 * Copies a named blueprint's values into the members of the object that names it. Setting a name
 * does so at once; a component also does it in the one hook that its initialisation type picks,
 * and in neither when that is MANUAL.
 */
#include "engine/data/DataBlueprintBehaviour.h"

namespace DataBlueprints {

DESCRIBE(DataBlueprintBehaviour, Component, _initialisationType, _blueprintName)

void BlueprintUser::_pBlueprintName(const std::string& value) {
    // An empty name passes without a lookup. After a refused one the former name stays.
    if (!value.empty() && !BlueprintManager::GetBlueprint(value)) {
        Log::Error("Blueprint \"" + value + "\" not found!");
        return;
    }
    _blueprintName = value;
    InitialiseBlueprintBehaviour();
}

void BlueprintUser::InitialiseBlueprintBehaviour() {
    const DataBlueprint* blueprint = _pBlueprint();
    if (!blueprint) return;
    BlueprintExtensions::SetValuesFromBlueprint(Self(), blueprint);
    _hasBlueprintBehaviourInitialised = true;
}

void DataBlueprintBehaviour::OnCreation() {
    if (_initialisationType == EInitializeType::AT_CREATION) InitialiseBlueprintBehaviour();
}
void DataBlueprintBehaviour::BeforeFirstFrame() {
    if (_initialisationType == EInitializeType::BEFORE_FIRST_FRAME) InitialiseBlueprintBehaviour();
}

}  // namespace DataBlueprints
