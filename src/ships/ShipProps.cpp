/*
 * Blows a wreck's pieces apart as soon as it is created, colours and switches a team's flare, and
 * moves a wake. Parts that a scene leaves out are skipped.
 */
#include "ships/ShipProps.h"

#include "progression/GameData.h"
#include "progression/eTeamId.h"
#include "runtime/core/Random.h"
#include "runtime/core/SceneObject.h"
#include "runtime/physics/Body.h"
#include "runtime/picture/ParticleSystem.h"
#include "runtime/picture/Trail.h"

DESCRIBE(ShipExploderHelper, Component, shipPieces, explosionPosition, explosionRadius, pieceMinForce, pieceMaxForce,
         pieceMinTorque, pieceMaxTorque)
DESCRIBE(BoatFlare, Component, _particleFX)
DESCRIBE(BoatTrail, Component, _trail)

void ShipExploderHelper::OnCreation() {
    if (shipPieces.empty() || !explosionPosition) return;
    // An empty piece gets a place as well, so that an index means the same piece in both lists.
    // This has to come before the explosion, which moves the pieces.
    for (const Ref<Body>& piece : shipPieces) shipPiecePositions.push_back(piece ? piece->Position() : Vec3());
    ExplodeShipPieces();
}

void ShipExploderHelper::ExplodeShipPieces() {
    const auto twist = [this] { return LooksRandom::Float(pieceMinTorque, pieceMaxTorque); };
    for (const Ref<Body>& piece : shipPieces) {
        if (!piece) continue;
        piece->AddExplosion(LooksRandom::Float(pieceMinForce, pieceMaxForce), explosionPosition->transform().Position(),
                            explosionRadius);
        piece->AddTorque({twist(), twist(), twist()});
    }
}

// Goes by the stored places: if OnCreation gave up early there are none, and nothing moves.
void ShipExploderHelper::resetShipPieces() {
    for (size_t i = 0; i < shipPiecePositions.size(); ++i)
        if (shipPieces[i]) shipPieces[i]->transform().SetPose(shipPiecePositions[i], {});
}

void BoatFlare::SetColor(int team) {
    if (_particleFX && GameData::_pInstance())
        _particleFX->_startColour = GameData::_pInstance()->GetTeamData(eTeamId(team))._color;
}
void BoatFlare::StartFX() {
    // A flare that burns already is left alone, so this can be called repeatedly.
    if (_particleFX && !_particleFX->IsPlaying()) _particleFX->Play();
}
void BoatFlare::StopFX() {
    if (_particleFX) _particleFX->Stop();
}

void BoatTrail::Teleport(float x, float z, float yAngle) {
    transform().SetPose({x, 0, z}, Quat::FromEuler({0, yAngle, 0}));
    // After the move, or the trail would keep its stretch at the old place.
    if (_trail) _trail->Clear();
}
