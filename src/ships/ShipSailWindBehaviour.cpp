/*
 * Sorts the angle between ship and wind into three brackets and slides the sail's blend to the
 * position of the current one. A flap is laid over that position without changing it. Dye and
 * flutter share one material override, so Wear sets both anew each time.
 */
#include "ships/ShipSailWindBehaviour.h"

#include "runtime/core/Time.h"
#include "runtime/core/Transform.h"
#include "runtime/picture/Material.h"
#include "runtime/picture/MeshRenderer.h"
#include "weather/ControllerWindDirection.h"

DESCRIBE(ShipSailWindBehaviour, Component, _sailMesh, _shipTransform, _maxSailTime, _sailLoweredPosition,
         _sailMidPosition, _sailRaisedPositon, _noiseMaxValue)

void ShipSailWindBehaviour::BeforeFirstFrame() {
    // EachFrame divides by it.
    if (_maxSailTime == 0) _maxSailTime = 1;
    _currentSailPosition = _sailLoweredPosition;
    if (_sailMesh) _sailMesh->SetBlend(0, _currentSailPosition);
}

void ShipSailWindBehaviour::Dye(std::optional<Colour> colour) {
    if (std::exchange(_dye, colour) != colour && _sailMesh) Wear();
}

void ShipSailWindBehaviour::Wear() const {
    static const int Offset = Material::Id("Offset"), Sail = Material::Id("_Sail");
    MaterialValues values;
    // With 0.15 authored, the brackets give 0, 0.075 and 0.15.
    values.SetNumber(Offset, _noiseMaxValue * float(_previousBracket) / 2);
    if (_dye) values.SetColour(Sail, *_dye);
    _sailMesh->SetOverride(values);
}

void ShipSailWindBehaviour::EachFrame() {
    if (!_sailMesh || !_shipTransform || !_updateSails) return;
    const float offWind = std::abs(DeltaAngle(_shipTransform->Yaw(), ControllerWindDirection::_pAngleOfWindDegrees()));
    const int bracket = offWind < 60 ? 0 : offWind < 120 ? 1 : 2;
    if (std::exchange(_previousBracket, bracket) != bracket) {
        _changingSail = true;
        _currentSailTime = 0;
        // Starts from where the sail is now, so that a turn halfway through a change makes no
        // jump.
        _startSailPosition = _currentSailPosition;
        Wear();
    }
    if (!_changingSail && _flap == 0) return;
    if (_changingSail) {
        _currentSailTime += Time::Delta();
        const float goal = bracket == 0 ? _sailLoweredPosition : bracket == 1 ? _sailMidPosition : _sailRaisedPositon;
        _currentSailPosition = Lerp(_startSailPosition, goal, _currentSailTime / _maxSailTime);
        _changingSail = _currentSailPosition != goal;
    }
    _flap = std::max(_flap - Time::Delta() / 0.5f, 0.f);
    // The flap dies within half a second. Meanwhile the sine runs through 14 radians, a good two
    // swings, and their width shrinks from 70 to 0, so the sail comes to rest without a jerk.
    _sailMesh->SetBlend(0, _currentSailPosition - 70 * _flap * std::sin(14 * _flap));
}
