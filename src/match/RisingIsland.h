// An island that waits on the sea's ground: it rises, stays, and sinks again.
#pragma once

#include "runtime/core/Enum.h"
#include "runtime/core/Event.h"
#include "runtime/core/SceneObject.h"

class ParticleSystem;
class TweenPlayer;

// Whoever raises and sinks it does so on every machine. The way up and down is reckoned from time, so that who comes late
// can see it where it is.
class RisingIsland : public Component {
    DESCRIBED(RisingIsland)
public:
    enum class eIslandState { HIDDEN = 0, RISING = 1, RISEN = 2, SINKING = 3 };

    Event<eIslandState> _pOnStateChange;

    eIslandState _pCurrentIslandState() const { return _currentState; }
    bool _pHasRisen() const { return _currentState == eIslandState::RISEN; }
    float _pTweenProgress() const { return _progress; }  // of the way up or down, 0 to 1
    Vec3 _pPosition() const;

    bool RaiseIsland();  // false unless it is hidden
    void SinkIsland();   // nothing unless it has risen
    // As it is elsewhere, without any show.
    void SetState(eIslandState state, float progress);
    void CatchUp(float progress);  // on its way: only if it is much behind, or ahead

    void OnCreation() override { SetState(eIslandState::HIDDEN, 0); }
    void EachFrame() override;

protected:
    // What only those see and hear who are there at that moment.
    virtual void OnRaise() {}
    virtual void OnRisen() {}
    virtual void OnSink() {}
    virtual void OnStateEntered(eIslandState /*before*/) {}
    bool _pIsMoving() const { return _currentState == eIslandState::RISING || _currentState == eIslandState::SINKING; }

private:
    void Enter(eIslandState state, float progress);
    void Place();
    void Settle();

    // Authored.
    Ref<SceneObject> _islandModelObject;  // all of it: active while it is not hidden
    Ref<Transform> _ground;               // what moves; the rest stays, as the ring that keeps ships off
    float _depth = 12;                    // metres that it lies lower while it is hidden
    float _riseTime = 4, _sinkTime = 5;   // seconds
    Ref<TweenPlayer> _chestTween;         // plays when it rises; may be missing
    Ref<ParticleSystem> _splashRisePFX;   // while it rises; may be missing

    eIslandState _currentState = eIslandState::HIDDEN;
    float _progress = 0;
    float _settled = 1;  // how far it is after its way up: it bobs, and the surf goes on
};
DESCRIBE_ENUM(RisingIsland::eIslandState, HIDDEN, RISING, RISEN, SINKING)
