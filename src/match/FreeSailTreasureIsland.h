// The treasure island of an arena: pirates can go ashore while it stands above the sea.
#pragma once

#include "match/RisingIsland.h"

class AvoidableIsland;
class ControllerIslandHop;
class ControllerIslandRevealCamera;

// With its ControllerIslandHop on the same object or below. The match finds it by itself, and its rules raise it.
class FreeSailTreasureIsland : public RisingIsland {
    DESCRIBED(FreeSailTreasureIsland)
public:
    const Ref<ControllerIslandHop>& _pIslandController() const { return _controllerIsland; }
    Vec3 _pPosRaiseCamTarget() const;  // what cameras look at while it rises
    bool _pRevealCameraIsPlaying() const;

    void OnCreation() override;
    void EachFrame() override;

protected:
    void OnRaise() override;
    void OnRisen() override;
    void OnSink() override;
    void OnStateEntered(eIslandState before) override;

private:
    void Rumble();
    void WashAside() const;

    // Authored.
    Ref<Transform> _transCamLookAtOnRaise;  // the own place when none
    float _hapticFreq = 0.1f;               // seconds from one thump to the next, on its way
    Ref<ControllerIslandRevealCamera> _revealCamera;

    Ref<ControllerIslandHop> _controllerIsland;
    Ref<AvoidableIsland> _coast;
    float _hapticTime = 0;
};
