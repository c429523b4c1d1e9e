// What floats in a battle royale and makes the ship stronger that takes it.
#pragma once

#include "progression/ePowerUp.h"
#include "runtime/core/DataAsset.h"
#include "runtime/core/Maths.h"

class Sprite;

// One entry of the catalogue; what a ship has of it is another thing.
struct PowerUp {
    DESCRIBED(PowerUp)

    ePowerUp _type = ePowerUp::NUM_POWERUPS;
    std::string _nameLocKey;
    Ref<Sprite> _icon;
    Colour _colour;
    float _weightStart = 0, _weightEnd = 0;  // how often it comes beside the others, early in a match and late
    std::vector<float> _values;              // of its levels; what they mean is its own business
    bool _isTakenAgain = false;              // by ships that have all levels of it, too

    std::string _pNameLocalised() const;
    float ValueOf(int level) const;  // from 1; 0 without any
};

class PowerUpCatalogue : public DataAsset {
    DESCRIBED(PowerUpCatalogue)
public:
    static const std::vector<PowerUp>& All();
    static const PowerUp& Of(ePowerUp type);  // an empty one when there is none

private:
    std::vector<PowerUp> _powerUps;
};
