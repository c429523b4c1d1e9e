/*
 * Draws one ship into a texture by switching its model and camera on until the end of a frame.
 * SetMaterials() rigs the model first, then TakePhoto() starts the routine Take(). The routine
 * holds the busy flag from its first step to its last, and the manager reads that flag when it
 * looks for a free booth.
 */
#include "ui/frontend/ShipRenderTextureManager_PhotoBooth.h"

#include "progression/GameData.h"
#include "runtime/picture/MeshRenderer.h"
#include "ui/frontend/ShipRenderTextureManager.h"

DESCRIBE(ShipRenderTextureManager_PhotoBooth, Component, _shipId, _shipModel, _camera)

void ShipRenderTextureManager_PhotoBooth::OnCreation() {
    _camera->SetEnabled(false);
    _shipModel->SetActive(false);  // costs nothing until somebody wants its picture
    constexpr float windInTheSails = 70;
    for (MeshRenderer* renderer : _shipModel->GetAllBelow<MeshRenderer>(true)) renderer->SetBlend(0, windInTheSails);
}

void ShipRenderTextureManager_PhotoBooth::SetMaterials(const Ref<Crew>& crew1, const Ref<Crew>& crew2, int skinIdx) {
    const Ref<Ship> ship = GameData::_pInstance()->GetShipDataByInternalId(_shipId);
    if (ship) ship->RigModel(*_shipModel, skinIdx, crew1, crew2);
}

void ShipRenderTextureManager_PhotoBooth::TakePhoto(const Ref<RenderTexture>& texture) { Start(Take(texture)); }

// Takes the texture by value: the routine lives on after TakePhoto() has returned, when a
// reference might point to nothing.
Routine ShipRenderTextureManager_PhotoBooth::Take(Ref<RenderTexture> texture) {
    _isTakingPhoto = true;
    if (const auto& manager = ShipRenderTextureManager::_pInstance()) manager->SetSceneLighting(*_camera);
    _shipModel->SetActive(true);
    _camera->SetTarget(texture);
    _camera->SetEnabled(true);
    // Model and camera have to stay on until the frame is drawn; switched off sooner, they would
    // leave the texture without the ship.
    co_await EndOfFrame();
    _camera->SetEnabled(false);
    _shipModel->SetActive(false);
    _isTakingPhoto = false;
}
