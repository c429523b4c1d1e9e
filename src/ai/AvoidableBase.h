// Marks the colliders of islands, so that whoever touches or sees one finds the way round the island.
#pragma once

#include "runtime/core/Component.h"

class AvoidableIsland;

class AvoidableBase : public Component {
    DESCRIBED(AvoidableBase)
public:
    virtual AvoidableIsland* _pIslandData() = 0;  // who has the ring; none for one that lost its island
    bool _pIsTreasureIsland() const { return _treasureIsland; }

protected:
    bool _treasureIsland = false;  // authored
};

// On every collider that the island has below it.
class AvoidableIslandChild : public AvoidableBase {
    DESCRIBED(AvoidableIslandChild)
public:
    AvoidableIsland* _pIslandData() override { return _parentIsland.Get(); }
    void OnCreation() override;

private:
    Ref<AvoidableIsland> _parentIsland;
};
