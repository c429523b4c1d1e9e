/*
 * Shows the model of the chosen ship and rigs it with its skin and the two crew members. Rig does
 * the whole work from the current loadout, once at creation and again after each change of loadout
 * or skin. The handlers therefore ignore what the events pass along.
 */
#include "ui/frontend/HomeShip.h"

#include "progression/ControllerLoadout.h"
#include "progression/Ship.h"
#include "runtime/picture/MeshRenderer.h"

DESCRIBE(HomeShip, Component)

void HomeShip::OnCreation() {
    for (MeshRenderer* renderer : Object().GetAllBelow<MeshRenderer>(true)) renderer->SetBlend(0, 70);  // wind
    Rig();
    ControllerLoadout::_OnLoadoutObjectChanged.Add(this, &HomeShip::OnLoadoutChanged);
    ControllerLoadout::_OnShipSkinIdxChanged.Add(this, &HomeShip::OnSkinChanged);
}
void HomeShip::OnDestruction() {
    ControllerLoadout::_OnLoadoutObjectChanged.Remove(this, &HomeShip::OnLoadoutChanged);
    ControllerLoadout::_OnShipSkinIdxChanged.Remove(this, &HomeShip::OnSkinChanged);
}

void HomeShip::Rig() {
    const std::string id = ControllerLoadout::_pShipInternalId();
    // Switches the former ship off in the same pass. If no child bears the id, none is left active
    // and nothing is rigged.
    for (Transform* child : transform().Children()) child->Object().SetActive(child->Object().Name == id);
    Transform* const model = transform().FindChild(id);
    const Ref<Ship> ship = ControllerLoadout::_pShip();
    if (model && ship)
        ship->RigModel(model->Object(), ControllerLoadout::GetShipSkinIdx(id), ControllerLoadout::_pCrew1(),
                       ControllerLoadout::_pCrew2());
}
