// Two shots that are called from a ship: music that makes the other crew dance, and a meteor.
#pragma once

#include "net/pools/ePooledTypeLocal.h"
#include "ships/shots/AbilitySpawner.h"

class SplinterSpawner : public AbilitySpawner {
    DESCRIBED(SplinterSpawner)
public:
    void SetUpAndGo(float timeToRock, const Ref<ActorVisualBoat>& boatOwner, const Ref<ActorVisualBoat>& boatTarget);

    void OnAnimTrigStart() override;
    void OnAnimTrigSpawn();

protected:
    ePooledTypeLocal PoolType() const override { return ePooledTypeLocal::ABILITY_SPLINTER_FIRE; }
    std::string Name() const override { return "SplinterSpawner"; }

private:
    float _timeToRock = 0;  // seconds
};

class SateliteSpawner : public AbilitySpawner {
    DESCRIBED(SateliteSpawner)
public:
    static constexpr float HEIGHT_TO_SPAWN = 30;  // above the sea

    void SetUpAndGo(const Ref<ActorVisualBoat>& boatOwner, const Ref<ActorVisualBoat>& boatTarget);

    void OnAnimTrigStart() override { Goes(); }
    void OnAnimTrigStartCall();
    void OnAnimTrigSpawn();

protected:
    ePooledTypeLocal PoolType() const override { return ePooledTypeLocal::ABILITY_SATELITE_SPAWN; }
    std::string Name() const override { return "SateliteSpawner"; }
};
