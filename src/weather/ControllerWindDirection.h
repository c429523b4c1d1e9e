// The wind over the arena. The host lets it change now and then; all machines turn theirs towards the same direction.
#pragma once

#include "engine/core/ControllerBase.h"

class WaterSurface;

class WindParticles : public Component {
    DESCRIBED(WindParticles)
public:
    void _pAngleDegrees(float angle);
};

class ControllerWindDirection : public ControllerBase<ControllerWindDirection> {
    DESCRIBED(ControllerWindDirection)
public:
    static constexpr float SPEED_ANGLE_CHANGE = 35;  // degrees a second
    static constexpr const char *ROOM_PROP_KEY_DIR_NEXT = "WDDN", *ROOM_PROP_KEY_TIME_NEXT = "WDTN";

    // Where it blows to: 0 and north without a wind controller.
    static float _pAngleOfWindDegrees() { return _pExists() ? _pInstance()->_angleDegCurrent : 0; }
    static Vec3 _pDirectionOfWind3d() { return _pExists() ? _pInstance()->_direction : Vec3::Forward(); }

    float _pAngleDegCurrent() const { return _angleDegCurrent; }
    void _pAngleDegCurrent(float angle);
    std::string _pTimeTillNextChangePrint() const;

    void SetUp();  // for a new match
    void SetCurrentValuesToRoomProperties() const;
    void GetCurrentValuesFromRoomProperties();

    void EachFrame() override;

protected:
    bool TakesPlaceOf(ControllerWindDirection& first) override;

private:
    void ChooseNext();

    Vec2 _timeTillWindChangeMinMax{20, 30};  // authored, seconds
    Ref<WindParticles> _windParticles;       // authored, may be missing
    Ref<WaterSurface> _water;                // authored, or the arena's sea

    bool _firstUpdateOfGame = false;
    float _angleDegCurrent = 0, _angleDegDesired = 0;
    float _timerDirectionChange = 0, _timeNextChange = 0;
    Vec3 _direction = Vec3::Forward();
};
