// A gun that rises beside a ship and fires one shot that finds its target: poison, fire, or a blast of lead.
#pragma once

#include "net/pools/ePooledTypeLocal.h"
#include "progression/eAbility.h"
#include "ships/shots/AbilitySpawner.h"

class ParticleSystem;

class CannonSpawner : public AbilitySpawner {
    DESCRIBED(CannonSpawner)
public:
    static constexpr const char* ANIMTRIG_SPAWN_BLUNDERBUSS = "SpawnBlunder";

    void SetUpAndGo(const Ref<ActorVisualBoat>& boatOwner, const Ref<ActorVisualBoat>& boatTarget,
                    eAbility abilityType);

    void OnAnimTrigStart() override;
    void OnAnimTrigSpawn();
    void OnAnimTrigBlunderFuse();
    void OnAnimTrigBlunderDamage() { Blast(); }

protected:
    ePooledTypeLocal PoolType() const override { return ePooledTypeLocal::ABILITY_CANNON_FIRE; }
    std::string Name() const override { return "CannonSpawner"; }

private:
    Ref<ParticleSystem> _pfxRaise, _pfxFireDefault, _pfxBlunderFuseAndFire;  // authored

    eAbility _abilityType = eAbility::NONE;
};
