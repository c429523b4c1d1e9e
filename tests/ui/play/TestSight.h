// What stands in the player's way in a fight, in shares of the time: call Look in every frame.
#pragma once

#include <map>
#include <string>

#include "runtime/core/Maths.h"

class ActorLogicBoat;

class Sight {
public:
    Sight();  // hears who fires at the player's ship
    ~Sight();
    void Look();

    double _pSeconds() const { return _looks * STEP; }  // of fights
    float _pOwnUnderText() const { return Share(_ownUnderText, _looks); }
    float _pAttackersUnderButtons() const { return Share(_underButtons, _attackers); }
    float _pAttackersOffScreen() const { return Share(_offScreen, _attackers); }
    std::string Tell() const;

private:
    static constexpr double STEP = 0.1;        // seconds between two looks
    static constexpr double REMEMBERED = 3;    // seconds after a hit
    static float Share(int part, int all) { return all ? float(part) / float(all) : 0; }

    double _next = 0;
    std::map<int, double> _hits;               // when each ship hit the player's last
    int _looks = 0, _ownUnderText = 0;
    int _attackers = 0, _underButtons = 0, _offScreen = 0;
    std::map<std::string, int> _texts, _buttons;  // which they were
    int _restless = 0;
    float _distance = 0;
    double _lookedAt = 0;
    float _smallest = 1000, _largest = 0;         // metres from the camera to the own ship
};
