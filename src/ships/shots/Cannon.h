// A ship's gun, and what it fires.
#pragma once

#include "actors/eBoatSides.h"
#include "runtime/core/Component.h"
#include "runtime/core/Maths.h"

class ActorLogicProject;
class ParticleSystem;

enum class eCannonBallType { NORMAL = 0, FIREBALL = 1, DISCO = 2, MEDICINE = 3, FIRE_DOT = 4, METEOR = 5, TURRET = 6 };
DESCRIBE_ENUM(eCannonBallType, NORMAL, FIREBALL, DISCO, MEDICINE, FIRE_DOT, METEOR, TURRET)

// A shot that will be fired soon.
struct CannonFireRequest {
    float _timeTillFire;  // seconds
    int _indexCannon;
    eCannonBallType _type;
};

// A shot that all machines fire.
struct CannonBallBirth {
    int _index;     // of the gun on its ship
    int _ballType;  // eCannonBallType
};

class Cannon : public Component {
    DESCRIBED(Cannon)
public:
    Transform& _pMarkerMuzzle() const;
    eBoatSides _pSide() const { return _side; }
    int _pIndexOnShip() const { return _indexOnParentShip; }
    void _pIndexOnShip(int value) { _indexOnParentShip = value; }

    // A ball for that ship, if the pool has one left, and what one sees and hears of the shot.
    void Fire(ActorLogicProject& ship, eCannonBallType type, float damage, float speedMultiplier, bool andAudio);
    void PlayVisualFireFx(bool andAudio);

    void OnCreation() override;

private:
    // Authored.
    bool _showModel = true;
    Ref<SceneObject> _model;
    Ref<Transform> _markerMuzzle;  // the own transform when none
    Ref<ParticleSystem> _fireFX;
    eBoatSides _side = eBoatSides::PORT;

    int _indexOnParentShip = -1;
};
