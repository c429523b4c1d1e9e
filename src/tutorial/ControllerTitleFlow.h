// What leads on from the title: a new player into the first battle, all others to the home port of their sea.
#pragma once

#include "runtime/core/Component.h"

// Stands on the title screen.
class ControllerTitleFlow : public Component {
    DESCRIBED(ControllerTitleFlow)
public:
    static void ContinueFlow();

    void OnCreation() override;
    void OnDestruction() override;

private:
    static Routine ContinueOnceReady();
    static void CheckFtueLoadFlow();
};
