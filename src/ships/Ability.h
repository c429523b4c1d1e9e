// What a ship or a member of its crew can do besides sailing and firing.
#pragma once

#include "runtime/core/Enum.h"
#include "runtime/picture/Texture.h"

enum class eAbility {
    BATTEN_DOWN = 0,
    HEAVE_HO = 1,
    LET_LOOSE = 2,
    SHIP_SHAPE = 3,
    REINFORCE_HULL = 4,
    AGAINST_THE_WIND = 5,
    NO_PREY_NO_PAY = 6,
    DIVE_DIVE_DIVE = 7,
    TELL_TALE = 8,
    SOUND_WAVES = 9,
    DRAGONS_BREATH = 10,
    BLUNDERBUSS = 11,
    BAD_MEDICINE = 12,
    BURN_EM = 13,
    SIREN_SCREAM = 14,
    LIFESTEAL = 15,
    WEIGH_ANCHOR = 16,
    TURRET = 17,
    METEOR_SHOWER = 18,
    BANANAGEDDON = 19,
    SAIL_HO = 20,
    NONE = 21,
    NUM_ABILITIES = 21
};
DESCRIBE_ENUM(eAbility, BATTEN_DOWN, HEAVE_HO, LET_LOOSE, SHIP_SHAPE, REINFORCE_HULL, AGAINST_THE_WIND, NO_PREY_NO_PAY,
              DIVE_DIVE_DIVE, TELL_TALE, SOUND_WAVES, DRAGONS_BREATH, BLUNDERBUSS, BAD_MEDICINE, BURN_EM, SIREN_SCREAM,
              LIFESTEAL, WEIGH_ANCHOR, TURRET, METEOR_SHOWER, BANANAGEDDON, SAIL_HO, NONE)

class Ability : public Referable {
public:
    enum class eRange { NA = -1, SHORT = 0, MEDIUM = 1, LONG = 2, COUNT = 3 };

    const Ref<Sprite>& _pIcon() const { return _icon; }

private:
    Ref<Sprite> _icon;
};
DESCRIBE_ENUM(Ability::eRange, NA, SHORT, MEDIUM, LONG, COUNT)
