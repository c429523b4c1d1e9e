// What plain moves share: they send their actor to a point, and on whenever it stops short of it.
#pragma once

#include "ai/BehaveBase.h"

class BehaveMoveCore : public BehaveBase {
public:
    void InitialiseData() override;
    void OnPause() override { Stand(); }
    void OnShutdown() override { Stand(); }

protected:
    void SetOff(Vec3 destination);
    void Stand();
    // Else it sees to it that the actor goes on.
    bool HasArrived();
    bool _pIsUnderWay() const { return _isUnderWay; }

private:
    bool _isUnderWay = false, _hasMoved = false;  // since it last set off
    Vec3 _destination;
};
