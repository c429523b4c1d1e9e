// A row of doors across the race track: some fall apart when somebody runs into them, the others only look like it.
#pragma once

#include "runtime/core/Component.h"

class Body;
class Collider;
class CollisionMessageReceiver;
class NavObstacle;

class Door : public Component {
    DESCRIBED(Door)
public:
    bool _pIsReal() const { return _isReal; }  // it opens
    void _pIsReal(bool real);
    bool _pNavMeshObstacleEnabled() const;
    void _pNavMeshObstacleEnabled(bool enabled);

    void OnCreation() override;

private:
    void OnVolumeEntered(Collider& other);

    // Authored.
    Ref<NavObstacle> _navMeshObstacle;
    Ref<CollisionMessageReceiver> _trigger;  // before and behind it
    Ref<Body> _top;                          // flies off

    bool _isReal = false;
};

// Chance says which of those below it open.
class DoorGroup : public Component {
    DESCRIBED(DoorGroup)
public:
    void OnCreation() override;

private:
    int _numReal = 0;  // authored
};
