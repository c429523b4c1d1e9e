/*
 * Dresses a ship's model from its data. RigModel puts the chosen skin's material on the tagged
 * hull parts, then lets each crew member present apply a sail, passing this ship's id along.
 */
#include "progression/Ship.h"

#include "presentation/localisation/LocalisationFacade.h"
#include "progression/Crew.h"
#include "progression/ShipModel.h"
#include "runtime/core/Log.h"
#include "runtime/picture/Material.h"

DESCRIBE(Ship::Skin, void, _displayNameLocId, _descriptionLocId, _cost, _material, _hopperHue)
DESCRIBE(Ship, LoadoutObject, _shipPool, _skins, _windMultiplierRange)

namespace {

// Parts of the model must carry exactly this tag, or a skin passes them by.
constexpr const char* TAG__SKINNABLE_SHIP_OBJECT = "SkinnableShipObject";

}  // namespace

std::string Ship::Skin::_pDisplayNameLocalised() const {
    return LocalisationFacade::Instance().GetString(_displayNameLocId);
}
std::string Ship::Skin::_pDescriptionLocalised() const {
    return LocalisationFacade::Instance().GetString(_descriptionLocId);
}

void Ship::Skin::ApplyToShip(SceneObject& ship) const {
    SetMaterialOfTagged(ship, TAG__SKINNABLE_SHIP_OBJECT, _material);
}

// A bad skin index does not stop the rigging: GetSkin logs it, the hull keeps its material and the
// sails are still applied.
void Ship::RigModel(SceneObject& model, int skinIdx, const Ref<Crew>& front, const Ref<Crew>& rear) {
    if (const Ref<Skin> skin = GetSkin(skinIdx)) skin->ApplyToShip(model);
    if (front) front->ApplySailToShipModel(eFrontOrRear::FRONT, model, _pInternalId());
    if (rear) rear->ApplySailToShipModel(eFrontOrRear::REAR, model, _pInternalId());
}

Ref<Ship::Skin> Ship::GetSkin(int idx) {
    // The test for negatives must come before the cast, which would turn -1 into a huge index.
    // With three skins, 0 to 2 pass and 3 is logged as outside [0, 2].
    if (idx >= 0 && idx < _pNumSkins()) return _skins[size_t(idx)];
    Log::Error(Format("{0}.{1}() - {2} is out of range [{3}, {4}]", "Ship", "GetSkin", "idx", 0, _pNumSkins() - 1));
    return nullptr;
}
