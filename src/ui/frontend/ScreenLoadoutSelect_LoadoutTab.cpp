/*
 * Shows what fills one place of the loadout and follows its changes. SetUp reads the object of
 * _type from ControllerLoadout and fills the pictures, or shows the empty state; it runs on
 * activation and again when a change of that type is announced. Being active and being hovered are
 * set from outside and only alter the look and whether the button reacts. The tabs share the frame
 * number of the last equip sound.
 */
#include "ui/frontend/ScreenLoadoutSelect_LoadoutTab.h"

#include "presentation/screens/ScreenBaseProject.h"
#include "progression/Ability.h"
#include "progression/ControllerLoadout.h"
#include "progression/GameData.h"
#include "runtime/animation/Tween.h"
#include "runtime/core/Time.h"

DESCRIBE(ScreenLoadoutSelect_LoadoutTab, Component, _type, _transPortraitContainer, _portraits, _goEmpty,
         _goBackgroundActive, _goBackgroundInactive, _button, _imgGreyedOut, _imgHovered, _imgPortraitFrame,
         _imgAbility)

// One that is active cannot be tapped, unless somebody asks for that as urgently.
void ScreenLoadoutSelect_LoadoutTab::OnCreation() {
    // Made here once; _pButtonInteractableStateRequests dereferences it, so nobody may ask for it
    // before creation.
    _buttonInteractableStateRequests.emplace(BooleanStateRequests::DSetState(_button, &Button::SetInteractable),
                                             BooleanStateRequests::DGetState(_button, &Button::IsInteractable), true);
}

void ScreenLoadoutSelect_LoadoutTab::OnActivation() {
    // Catches up with whatever changed while the tab was inactive and heard nothing.
    SetUp();
    ControllerLoadout::_OnLoadoutObjectChanged.Add(this, &ScreenLoadoutSelect_LoadoutTab::OnLoadoutObjectChanged);
}
void ScreenLoadoutSelect_LoadoutTab::OnDeactivation() {
    ControllerLoadout::_OnLoadoutObjectChanged.Remove(this, &ScreenLoadoutSelect_LoadoutTab::OnLoadoutObjectChanged);
}

// All tabs hear of all changes, and another set changes everything at once: that makes one sound.
void ScreenLoadoutSelect_LoadoutTab::OnLoadoutObjectChanged(eLoadOutObject type) {
    if (type == _type) {
        SetUp();
        Tweens::Stop(&_portraits->Object());
        // A punch cut short leaves the scale somewhere off 1, and the next one would start from
        // there.
        _portraits->transform().SetLocalScale(Vec3::One());
        Tweens::PunchScale(_portraits, Vec3::One() * 0.12f, 0.35f, 5);
    }
    // The first tab to hear in frame 500 finds an older number, stores 500 and plays; the others
    // find 500 and stay silent. The -1 at the start lets the very first change sound.
    if (std::exchange(_frameOfLastSound, Time::Frame()) != Time::Frame())
        ScreenBaseProject<>::PlayGuiSound(ScreenBaseProject<>::eGuiSounds::GUI_EQUIP);
}

void ScreenLoadoutSelect_LoadoutTab::SetUp() {
    _objData = ControllerLoadout::GetLoadoutObjectData(_type);
    _transPortraitContainer->Object().SetActive(bool(_objData));
    _goEmpty->SetActive(!_objData);
    // The pictures keep their former contents here; the container around the portrait is already
    // switched off.
    if (!_objData) return;
    const GameData& gameData = *GameData::_pInstance();
    const Ref<Ability> ability = gameData.GetAbilityDataByInternalId(_objData->_pAbility());
    _imgAbility->SetSprite(ability ? ability->_pIcon() : nullptr);
    _imgAbility->Object().SetActive(bool(ability));
    _imgPortraitFrame->SetSprite(gameData.GetCardFrame(_objData->_pRarity()));
    _portraits->SetLoadoutObject(_objData);
}

void ScreenLoadoutSelect_LoadoutTab::_pIsActive(bool isActive) {
    _goBackgroundActive->SetActive(isActive);
    _goBackgroundInactive->SetActive(!isActive);
    _buttonInteractableStateRequests->RequestState(isActive, this, 1, false);
    _button->SetInteractable(!isActive);
}

void ScreenLoadoutSelect_LoadoutTab::_pIsHovered(bool isHovered) {
    // Repeated calls with the same state must not start the swing afresh.
    if (std::exchange(_isHovered, isHovered) == isHovered) return;
    _imgHovered->Object().SetActive(isHovered);
    Tweens::Stop(&_transPortraitContainer->Object());
    // Starts at -5 degrees and turns by 10 to +5 in 1 / (2 * 4) = 0.125 seconds, so there and back
    // takes a quarter of a second. On leaving, it straightens what the stopped tween left tilted.
    _transPortraitContainer->SetLocalEuler({0, 0, isHovered ? -JIGGLE_ANGLE_DEG : 0});
    if (isHovered)
        Tweens::RotateLocal(_transPortraitContainer, {0, 0, 2 * JIGGLE_ANGLE_DEG}, 1 / (2 * JIGGLE_ANGLE_FREQ))
            .Relative()
            .Loops(0, LoopMode::BackAndForth);
}
