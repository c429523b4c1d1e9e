// Where a trap feels who is there.
#pragma once

#include <map>
#include <vector>

#include "runtime/core/Component.h"
#include "runtime/core/Event.h"

class ActorLogicIslandHopper;
class ObstacleBase;

// On an object with a trigger collider, below its trap. Each machine feels its own copies of all pirates.
class ObstacleTriggerVolume : public Component {
    DESCRIBED(ObstacleTriggerVolume)
public:
    using Hopper = Ref<ActorLogicIslandHopper>;
    using Hoppers = std::vector<Hopper>;

    int _pIdTriggerGroup() const { return _triggerGroupId; }
    const Ref<Collider>& _pCollider() const { return _collider; }
    int _pNumHoppersInVolume() const { return int(_hoppers.size()); }
    int _pNumLocalHoppersInVolume() const { return int(_pLocalHoppersInVolume().size()); }
    Hoppers _pHoppersInVolume() const;
    Hoppers _pLocalHoppersInVolume() const;  // whom this machine moves

    // After its trap has been told.
    Event<const Ref<ObstacleTriggerVolume>&, const Hopper&> _OnHopperEnterTrigger, _OnHopperExitTrigger,
        _OnHopperStayTrigger;

    void OnCreation() override;
    void OnDeactivation() override;
    void EachPhysicsStep() override;
    void OnTriggerEntered(Collider& other) override;
    void OnTriggerStayed(Collider& other) override;
    void OnTriggerLeft(Collider& other) override;

private:
    void TellThatHeLeft(int idActor);

    int _triggerGroupId = 0;  // authored: tells the volumes of one trap apart

    Ref<Collider> _collider;
    Ref<ObstacleBase> _obstacleOwner;
    std::vector<int> _lastStayIds;  // who was felt since the last physics step began
    std::map<int, Hopper> _hoppers;
};
