// What the buttons of a ship's abilities have in common.
#pragma once

#include "runtime/interface/Image.h"
#include "ships/abilities/AbilityInGame.h"

class AbilityButtonBase : public Component {
    DESCRIBED(AbilityButtonBase)
public:
    virtual void SetUpFromAbilityInstance(AbilityInGame* ability);  // none changes nothing
    virtual void ResetAndTurnOff();

    void EachFrame() override;

protected:
    bool _active = false;
    Ref<AbilityInGame> _ability;  // the last one, also while the button is off

private:
    Ref<Image> _imgIcon, _imgInactive;  // authored: one of them shows
    Ref<SceneObject> _goFace;           // authored: behind the icon
    bool _pIsPassiveAbilityButton = false;
};

// Tells only what the ship can do by itself.
class AbilityButtonPassive : public AbilityButtonBase {
    DESCRIBED(AbilityButtonPassive)
public:
    void SetUpFromAbilityInstance(AbilityInGame* ability) override;
};
