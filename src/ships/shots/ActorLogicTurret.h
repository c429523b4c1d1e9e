// A gun that a ship leaves in the sea. It fires by itself, and goes under after a while.
#pragma once

#include "actors/ActorLogicProject.h"

class ActorDataTurret;
class ActorLogicBoat;
class ActorVisualTurret;

class ActorLogicTurret : public ActorLogicProject {
    DESCRIBED(ActorLogicTurret)
public:
    Transform* _pTransTurret() const { return _transTurretRoot.Get(); }  // what turns
    Transform& _pMarkerMuzzle() const;
    void _pLifeTime(float seconds) { _lifeTime = seconds; }  // 0 or less: for ever
    ActorLogicBoat* _pActorBoatOwner() const { return _boatOwner.Get(); }
    void _pActorBoatOwner(const Ref<ActorLogicBoat>& value);
    ActorDataTurret* _pActorDataTurret() const { return _actorDataTurret.Get(); }
    ActorVisualTurret* _pActorVisTurret() const { return _actorVisTurret.Get(); }

    void InitialiseActor() override;

    void OnCreation() override;
    void EachFrame() override;

protected:
    void CreateAttackMarkers() override;

private:
    Ref<Transform> _transTurretRoot, _markerMuzzle;  // authored

    float _lifeTimer = 0, _lifeTime = -1;  // seconds
    Ref<ActorLogicBoat> _boatOwner;
    Ref<ActorDataTurret> _actorDataTurret;
    Ref<ActorVisualTurret> _actorVisTurret;
};
