/*
 * Keeps a pool of photo booths and has them draw ships into render textures. A change of looks, a
 * refresh of all ships and a direct request all end in UpdateRenderTexture(), which finds a free
 * booth of that ship, rigs its model and starts the photo. A booth counts as taken while its photo
 * is under way, so the number of booths for a ship limits how many pictures of it can be under way
 * at once.
 */
#include "ui/frontend/ShipRenderTextureManager.h"

#include "engine/core/Extensions.h"
#include "progression/ControllerLoadout.h"
#include "progression/GameData.h"

DESCRIBE(ShipRenderTextureManager, InitialisationObject, _ambientLight, _photoBooths)

void ShipRenderTextureManager::startInitialising() {
    // PhotoBooth::Take() gets its lighting through this instance, and skips that step while it is
    // null.
    _instance = this;
    Object().KeepAcrossScenes();
    ControllerLoadout::_OnShipLooksChanged.Add(this, &ShipRenderTextureManager::OnShipLooksChanged);
    // The first drawing waits for the next frame, when the loop below has already added its copies
    // to the pool.
    Extensions::DoOnNextFrame(*this, {this, &ShipRenderTextureManager::UpdateMainTextures});
    _currentState = InitialisationState::FINISHED;

    constexpr float metresApart = 100;
    // The count is taken before the loop because push_back() makes the vector grow; comparing with
    // size() each time would copy the copies too, without end.
    for (size_t i = 0, authored = _photoBooths.size(); i < authored; ++i)
        for (int duplicate = 1; duplicate <= NUM_DUPLICATES_TO_MAKE; ++duplicate) {
            const Transform& booth = _photoBooths[i]->transform();
            // The copies of a booth stand 100, 200 and 300 metres above it, so that the models
            // don't overlap.
            _photoBooths.push_back(Clone(_photoBooths[i],
                                         booth.Position() + Vec3::Up() * metresApart * float(duplicate),
                                         booth.Rotation(), booth.Object().Parent()));
        }
}

void ShipRenderTextureManager::UpdateMainTextures() {
    if (const auto& catalogue = GameData::_pInstance()->_pShipData())
        for (const Ship& ship : catalogue->_pShips()) UpdateMainTexture(ship._pInternalId());
}
void ShipRenderTextureManager::UpdateMainTexture(const std::string& shipId) {
    if (const Ref<Ship> ship = GameData::_pInstance()->GetShipDataByInternalId(shipId))
        UpdateRenderTexture(ship->_pTextureFull().As<RenderTexture>(), shipId);
}

void ShipRenderTextureManager::OnShipLooksChanged(const std::string& shipId) {
    // An empty id stands for every ship.
    shipId.empty() ? UpdateMainTextures() : UpdateMainTexture(shipId);
}

void ShipRenderTextureManager::UpdateRenderTexture(const Ref<RenderTexture>& texture, const std::string& shipId,
                                                   Ref<Crew> crewMember1, Ref<Crew> crewMember2,
                                                   std::optional<int> skinIdx) {
    // A null texture ends the call before a booth is sought, so it leaves no error in the log.
    const Ref<PhotoBooth> booth = texture ? GetUnusedBooth(shipId) : nullptr;
    if (!booth) return;
    // Only an empty optional falls back to the loadout's skin; index 0 is a request like any
    // other.
    booth->SetMaterials(crewMember1 ? crewMember1 : ControllerLoadout::_pCrew1(),
                        crewMember2 ? crewMember2 : ControllerLoadout::_pCrew2(),
                        skinIdx ? *skinIdx : ControllerLoadout::GetShipSkinIdx(shipId));
    booth->TakePhoto(texture);
}

Ref<ShipRenderTextureManager::PhotoBooth> ShipRenderTextureManager::GetUnusedBooth(const std::string& shipId) const {
    // Tells the two failures apart for the log: booths exist but all are busy, or none carries
    // this id.
    bool hasBooth = false;
    for (const Ref<PhotoBooth>& booth : _photoBooths) {
        if (!booth || booth->_pShipID() != shipId) continue;
        if (!booth->_pIsTakingPhoto()) return booth;
        hasBooth = true;
    }
    Log::Error(hasBooth ? Format("Couldn't get an unused photo booth for ship with ID \"{0}\" - consider increasing "
                                 "NUM_DUPLICATES_TO_MAKE",
                                 shipId)
                        : Format("Couldn't find a photo booth for ship with ID \"{0}\" - set one up for it in the "
                                 "manager's object template",
                                 shipId));
    return nullptr;
}

void ShipRenderTextureManager::SetSceneLighting(Camera& booth) const {
    booth.SetLightsBelow(transform());
    booth.SetAmbient(_ambientLight);
}
