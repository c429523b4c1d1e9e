// What the behaviours of pirates ashore share.
#pragma once

#include "ai/BehaveProject.h"
#include "islands/hopper/BrainHopper.h"

class ControllerIslandHop;
class WpMap;

class BehaveHopper : public BehaveProject {
public:
    void InitialiseData() override;
    // Without a ship nobody is left ashore. After it there may be no brain any more.
    void OnUpdate() override;

protected:
    bool _pHasChest() const;
    ActorLogicIslandHopper* _pHopperTarget() const;  // none: whom he is after is nobody on foot
    WpMap* _pMap() const;                            // of his island, for his kind; or none
    // Home. He has no brain then: the step is over.
    void Recall(bool alive);

    Ref<BrainHopper> _brainHopperOwner;
    Ref<ActorLogicIslandHopper> _actorHopperOwner;
    Ref<ControllerIslandHop> _islandController;  // where he is; or none
};
