/*
 * Picks the sail material that a crew member has for a given ship and puts it on the tagged front
 * or rear sails of the ship's model.
 */
#include "progression/Crew.h"

#include "progression/ShipModel.h"
#include "runtime/core/Log.h"
#include "runtime/picture/Material.h"

DESCRIBE(Crew, LoadoutObject, _spriteInsignia, _sailMat_Galleon, _sailMat_Steamer, _sailMat_Sloop, _sailMat_Catamaran,
         _sailMat_Turtle, _sailMat_Dreadnought)

namespace {

constexpr const char* TAG__SAIL_FRONT = "SailFront";
constexpr const char* TAG__SAIL_REAR = "SailRear";

}  // namespace

Ref<Material> Crew::GetSailMaterial(const std::string& shipId) const {
    // Holds pointers to members, not materials, so one table serves every crew member and each
    // looks up their own. A new ship needs a row here, a field and its entry in DESCRIBE.
    static const std::map<std::string, Ref<Material> Crew::*> sails = {
        {"Ship00_DeadReconing", &Crew::_sailMat_Galleon}, {"Ship01_Huntmaster", &Crew::_sailMat_Steamer},
        {"Ship02_NeptunesPlague", &Crew::_sailMat_Sloop}, {"Ship03_GreasyFleece", &Crew::_sailMat_Catamaran},
        {"Ship04_TurtleShip", &Crew::_sailMat_Turtle},    {"Ship05_JaggedSpear", &Crew::_sailMat_Dreadnought}};
    const auto found = sails.find(shipId);
    if (found != sails.end()) return this->*found->second;
    Log::Error("Unhandled case: \"" + shipId + "\"");
    return nullptr;
}

void Crew::ApplySailToShipModel(eFrontOrRear sail, SceneObject& shipModel, const std::string& shipId) const {
    const Ref<Material> material = GetSailMaterial(shipId);
    // Also catches a ship that is in the table but whose material was left unset, which
    // GetSailMaterial does not report.
    if (!material)
        Log::Error("Crew member " + _pInternalId() + " has no sail material set up for shipId \"" + shipId + "\"");
    SetMaterialOfTagged(shipModel, sail == eFrontOrRear::FRONT ? TAG__SAIL_FRONT : TAG__SAIL_REAR, material);
}
