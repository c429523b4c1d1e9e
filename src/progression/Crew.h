// A member of the crew as the game's data knows it.
#pragma once

#include "progression/LoadoutObject.h"
#include "progression/eLoadOutObject.h"
#include "runtime/core/Enum.h"

class SceneObject;

enum class eFrontOrRear { FRONT = 0, REAR = 1 };
DESCRIBE_ENUM(eFrontOrRear, FRONT, REAR)

// Their colours are on the sails of whichever ship carries them.
class Crew : public LoadoutObject {
    DESCRIBED(Crew)
public:
    eCrewOrShip _pCrewOrShip() const override { return eCrewOrShip::CREW; }

    const Ref<Sprite>& _pSpriteInsignia() const { return _spriteInsignia; }
    Ref<Material> GetSailMaterial(const std::string& shipId) const;
    // The first of a crew dresses the front sails, the second the rear ones.
    void ApplySailToShipModel(eFrontOrRear sail, SceneObject& shipModel, const std::string& shipId) const;

private:
    Ref<Sprite> _spriteInsignia;
    Ref<Material> _sailMat_Galleon, _sailMat_Steamer, _sailMat_Sloop, _sailMat_Catamaran, _sailMat_Turtle,
        _sailMat_Dreadnought;
};
