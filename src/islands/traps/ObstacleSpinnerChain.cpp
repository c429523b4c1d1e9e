/*
 * Adds inertia to the spinner: the actual speed moves towards the wanted one, and turn, loop
 * volume and the swing of the links all follow from it.
 */
#include "islands/traps/ObstacleSpinnerChain.h"

#include "runtime/audio/AudioSource.h"
#include "runtime/core/Time.h"
#include "runtime/core/Transform.h"

DESCRIBE(ObstacleSpinnerChain::CentrifugalObject, void, _eulersMin, _eulersMax, _transform)
DESCRIBE(ObstacleSpinnerChain, ObstacleSpinner, _acceleration, _chainTrans)

float ObstacleSpinnerChain::_pImpactPercentage() const {
    // Share of full speed from 0 to 1, as 90 of 360 gives 0.25. A full speed of 0 gives 0 rather
    // than a division by zero.
    return _pSpeedDegPerSec() > 0 ? Clamp(_speedActual / _pSpeedDegPerSec(), 0.f, 1.f) : 0;
}

void ObstacleSpinnerChain::OnCreation() {
    ObstacleSpinner::OnCreation();
    SwingOut();  // it hangs until it is started
}

void ObstacleSpinnerChain::StartOperation() {
    // A start while it still runs down begins from rest again.
    _speedActual = 0;
    ObstacleSpinner::StartOperation();
}

void ObstacleSpinnerChain::EachFrame() {
    // The base turns the bar first, so this frame's turn uses the speed reached in the last one.
    ObstacleSpinner::EachFrame();
    if (_pLoop() && _pLoop()->IsPlaying()) _pLoop()->_volume = _pImpactPercentage();
    const float wanted = _pActive() ? _pSpeedDegPerSec() : 0;
    if (_speedActual == wanted) return;
    // At 90 degrees a second² it takes 4 seconds to reach 360. An acceleration of 0 leaves the
    // speed where it is.
    _speedActual = MoveTowards(_speedActual, wanted, _acceleration * Time::Delta());
    SwingOut();
}

void ObstacleSpinnerChain::SwingOut() {
    // With angles of 0 at rest and 60 at full speed, a quarter of the speed gives 15.
    for (const CentrifugalObject& link : _chainTrans)
        if (link._transform)
            link._transform->SetLocalEuler(link._eulersMin +
                                           (link._eulersMax - link._eulersMin) * _pImpactPercentage());
}
