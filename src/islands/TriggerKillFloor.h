// Volumes on islands that end a pirate's run.
#pragma once

#include "runtime/core/Component.h"

// Water and pits: from there he begins anew, or is back aboard.
class TriggerKillFloor : public Component {
    DESCRIBED(TriggerKillFloor)
public:
    void OnCreation() override;
    void OnTriggerEntered(Collider& other) override;
};

// Takes him back to his ship.
class TriggerReturn : public Component {
    DESCRIBED(TriggerReturn)
public:
    void OnCreation() override;
    void OnTriggerEntered(Collider& other) override;

private:
    bool _requiresChestInPossesion = false;  // authored: others run through
};
