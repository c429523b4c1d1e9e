// What rises on a ship, turns towards another one, and does something to it at the moments that its animation tells.
#pragma once

#include <string>

#include "runtime/core/Component.h"
#include "runtime/core/Maths.h"

class Ability;
class ActorVisualBoat;
class StateMachine;
enum class eCannonBallType;
enum class eAbility;
enum class ePooledTypeLocal;

// Every machine has its own copy, from its local pool. It goes back there when its animation has ended, or when one of
// the two ships is gone. If one sinks before it has fired, it never does.
class AbilitySpawner : public Component {
    DESCRIBED(AbilitySpawner)
public:
    static constexpr const char *ANIMTRIG_SPAWN = "Spawn", *ANIMTRIG_RESET = "Reset";

    bool _pInUse() const { return _inUse; }

    // ---- by the animation ----

    virtual void OnAnimTrigStart() {}
    virtual void OnAnimTrigEnd();

    void OnCreation() override;
    void EachFrame() override;

protected:
    // False: it is on its way back to its pool.
    bool Begin(const Ref<ActorVisualBoat>& owner, const Ref<ActorVisualBoat>& target, eAbility ability,
               const char* trigger);
    bool Goes();  // nothing keeps it from its work; else it ends

    virtual ePooledTypeLocal PoolType() const = 0;
    virtual std::string Name() const = 0;  // for the log
    virtual SceneObject& Root() const { return Object(); }
    Transform& _pTransSpawn() const;
    void Fire(eCannonBallType type, int damageType, float amount, Vec3 from);
    void PlaySound(const char* soundGroup) const;  // at the place where it fires
    // Hurts and pushes all ships before it that this machine simulates.
    void Blast();

    Ref<Transform> _transSpawn;  // authored: the own transform when none
    Ref<Ability> _abilityData;
    Ref<ActorVisualBoat> _boatOwner, _boatTarget;
    Ref<StateMachine> _anims;
    bool _hasFired = false;

private:
    void FaceTarget();

    bool _inUse = false;
};
