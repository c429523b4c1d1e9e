// What a ship or a member of its crew can do besides sailing and firing.
#pragma once

#include "progression/eAbility.h"
#include "runtime/core/DataAsset.h"
#include "runtime/core/Maths.h"

class Sprite;

// One entry of the catalogue; the ability at work on a ship is another thing.
class Ability : public Referable {
    DESCRIBED(Ability)
public:
    enum class eRange { NA = -1, SHORT = 0, MEDIUM = 1, LONG = 2, COUNT = 3 };

    const std::string& _pInternalId() const { return _internalId; }
    eAbility _pType() const { return _typeId; }
    bool _pIsPassive() const { return _isPassive; }  // for show
    std::string _pNameLocalised() const;
    std::string _pDescLocalised() const;
    std::string _pDescShortLocalised() const;

    float _pTimeCoolDown() const { return _timeCoolDown; }  // seconds
    float _pTimeActive() const { return _timeActive; }      // seconds
    // What they mean is each ability's own business.
    float _pUniqueData() const { return _uniqueData; }
    float _pUniqueData2() const { return _uniqueData2; }
    float _pUniqueData3() const { return _uniqueData3; }

    const Ref<Sprite>& _pIcon() const { return _icon; }
    const Ref<Sprite>& _pImageOfUse() const { return _imageOfUse; }
    const Ref<Sprite>& _pHudButton() const { return _hudButton; }
    Colour _pColourPrimary() const { return _colorPrimary; }
    Colour _pColorSecondary() const { return _colorSecondary; }
    eRange _pRange() const { return _range; }

private:
    std::string _internalId;
    eAbility _typeId = eAbility::NONE;
    bool _isPassive = false;
    std::string _nameLocalId, _descLocalId, _descShortLocalId;
    float _timeCoolDown = -1, _timeActive = -1;
    float _uniqueData = 0, _uniqueData2 = 0, _uniqueData3 = 0;
    Ref<Sprite> _icon, _imageOfUse, _hudButton;
    Colour _colorPrimary, _colorSecondary;
    eRange _range = eRange::NA;
};
DESCRIBE_ENUM(Ability::eRange, NA, SHORT, MEDIUM, LONG, COUNT)

class AbilityData : public DataAsset {
    DESCRIBED(AbilityData)
public:
    std::vector<Ability>& _pAbilitites() { return _abilitites; }
    Ref<Ability> GetDataByIndex(int index);

private:
    std::vector<Ability> _abilitites;
};
