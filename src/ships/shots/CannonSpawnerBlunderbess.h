// A big blunderbuss that goes off towards another ship. It lies below its pooled object, and moves by a clip of its own.
#pragma once

#include "net/pools/ePooledTypeLocal.h"
#include "ships/shots/AbilitySpawner.h"

class CannonSpawnerBlunderbess : public AbilitySpawner {
    DESCRIBED(CannonSpawnerBlunderbess)
public:
    void SetUpAndGo(const Ref<ActorVisualBoat>& boatOwner, const Ref<ActorVisualBoat>& boatTarget,
                    const Ref<SceneObject>& goRoot);

    void OnAnimTrigStart() override;
    void OnAnimTrigBlunderFuse();
    void OnAnimTrigBlunderDamage() { Blast(); }

protected:
    ePooledTypeLocal PoolType() const override { return ePooledTypeLocal::ABILITY_CANNON_FIRE_BLUNDERBESS; }
    std::string Name() const override { return "CannonSpawnerBlunderbess"; }
    SceneObject& Root() const override { return _goRoot ? *_goRoot : Object(); }

private:
    Ref<SceneObject> _goRoot;
};
