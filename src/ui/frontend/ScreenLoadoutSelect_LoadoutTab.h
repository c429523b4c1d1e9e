// One of the three places to fill before one can sail: the ship and two hands.
#pragma once

#include <optional>

#include "engine/core/BooleanStateRequests.h"
#include "progression/eLoadOutObject.h"
#include "runtime/core/SceneObject.h"
#include "runtime/interface/Button.h"
#include "runtime/interface/Image.h"
#include "ui/frontend/UIPortraits.h"

// Shows who is there. A tap brings the cards that fit, a card dropped on it takes the place.
class ScreenLoadoutSelect_LoadoutTab : public Component {
    DESCRIBED(ScreenLoadoutSelect_LoadoutTab)
public:
    static constexpr float JIGGLE_ANGLE_DEG = 5;
    static constexpr float JIGGLE_ANGLE_FREQ = 4;  // a second

    void SetUp();
    void _pIsActive(bool isActive);  // its cards are on the table
    bool _pIsGreyedOut() const { return _imgGreyedOut->Object().IsActiveSelf(); }
    void _pIsGreyedOut(bool isGreyedOut) { _imgGreyedOut->Object().SetActive(isGreyedOut); }
    bool _pIsHovered() const { return _isHovered; }
    void _pIsHovered(bool isHovered);  // a card is held over it

    const Ref<LoadoutObject>& _pLoadoutObject() const { return _objData; }
    eLoadOutObject _pLoadoutObjectType() const { return _type; }
    Transform& _pTransCenter() const { return _portraits->transform(); }
    BooleanStateRequests& _pButtonInteractableStateRequests() { return *_buttonInteractableStateRequests; }

    void OnCreation() override;
    void OnActivation() override;
    void OnDeactivation() override;

private:
    void OnLoadoutObjectChanged(eLoadOutObject type);

    // Authored.
    eLoadOutObject _type = eLoadOutObject::SHIP;
    Ref<Transform> _transPortraitContainer;
    Ref<UIPortraits> _portraits;
    Ref<SceneObject> _goEmpty, _goBackgroundActive, _goBackgroundInactive;
    Ref<Button> _button;
    Ref<Image> _imgGreyedOut, _imgHovered, _imgPortraitFrame, _imgAbility;

    Ref<LoadoutObject> _objData;
    std::optional<BooleanStateRequests> _buttonInteractableStateRequests;
    bool _isHovered = false;
    static inline int64_t _frameOfLastSound = -1;
};
