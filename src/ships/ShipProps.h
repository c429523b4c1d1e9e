// Things that scenes may carry beside ships: a wreck that flies apart, a team's flare, a wake that can be put elsewhere.
#pragma once

#include <vector>

#include "runtime/core/Component.h"
#include "runtime/core/Maths.h"

class Body;
class ParticleSystem;
class Trail;

class ShipExploderHelper : public Component {
    DESCRIBED(ShipExploderHelper)
public:
    void ExplodeShipPieces();
    void resetShipPieces();

    void OnCreation() override;

private:
    std::vector<Ref<Body>> shipPieces;
    Ref<SceneObject> explosionPosition;
    float explosionRadius = 10;
    float pieceMinForce = 750, pieceMaxForce = 1250, pieceMinTorque = -180, pieceMaxTorque = 180;

    std::vector<Vec3> shipPiecePositions;
};

class BoatFlare : public Component {
    DESCRIBED(BoatFlare)
public:
    void SetColor(int team);
    void StartFX();
    void StopFX();

private:
    Ref<ParticleSystem> _particleFX;
};

class BoatTrail : public Component {
    DESCRIBED(BoatTrail)
public:
    void Teleport(float x, float z, float yAngle);

private:
    Ref<Trail> _trail;
};
