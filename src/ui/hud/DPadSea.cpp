#include "ui/hud/DPadSea.h"

#include "presentation/camera/ControllerCamera.h"
#include "progression/GameData.h"
#include "ships/ActorDataBoat.h"
#include "ships/ActorLogicBoat.h"
#include "ships/ActorVisualBoat.h"
#include "ships/BoatController_Human.h"
#include "ships/SeaMatch.h"
#include "ships/TurnSign.h"
#include "ui/hud/ScreenHUD.h"

DESCRIBE(DPadSea, BasicDpad, _learnt, _turn, _hideDpad)

void DPadSea::OnCreation() {
    BasicDpad::OnCreation();
    _instance = this;
    if (_rectTransform) {
        _startPos = _rectTransform->AnchoredPosition();
        _anchors = _rectTransform->Anchors();
    }
    GameData::_pInstance()->_OnInputSettingsChanged.Add(this, &DPadSea::OnJoystickSettingsChanged);
    OnJoystickSettingsChanged();
    BoatController_Human::_OnDragStarted.Add(this, &DPadSea::_pStartScreenpos);
    BoatController_Human::_OnSteered.Add(this, &DPadSea::_pInputVec);
}

void DPadSea::OnDestruction() {
    GameData::_pInstance()->_OnInputSettingsChanged.Remove(this, &DPadSea::OnJoystickSettingsChanged);
}

// Who watches steers the view, once he has read how he did.
static bool CanSteer() {
    if (ControllerCamera::_pCurrentModType() == eCameraMods::SPECTATE)
        return !ScreenHUD::_pInstance() || !ScreenHUD::_pInstance()->_pWords()._pIsFateTold();
    const ActorLogicBoat* const ship = ActorDataBoat::FindLocalPlayerBoat();
    return SeaMatch::_pGamePlayActive() && ship && ship->_pIsAlive();
}

// One that is seen now, or none.
static const TurnSign* FindTurnSign() {
    const ActorLogicBoat* const ship = ActorDataBoat::FindLocalPlayerBoat();
    const TurnSign* const sign = ship && ship->_pActorVisBoat() ? ship->_pActorVisBoat()->_pTurnSign() : nullptr;
    return sign && sign->_pSide() != 0 ? sign : nullptr;
}

void DPadSea::EachFrame() {
    BasicDpad::EachFrame();
    if (_turn) ShowTurn();
}

// The pad looks as the camera does.
void DPadSea::ShowTurn() {
    const TurnSign* const sign = FindTurnSign();
    _turn->Object().SetActive(sign);
    if (!sign) return;
    _turn->SetAlpha(sign->_pLight());
    _turn->transform().SetLocalScale(Vec3::One() * (1 + sign->_pSwell()));
    const auto camera = ControllerCamera::_pTransformCamera();
    _turn->transform().SetLocalEuler({0, 0, (camera ? camera->Yaw() : 0) - sign->_pCourse()});
}

float DPadSea::AlphaAtRest() const { return !_hideDpad ? 1 : !CanSteer() ? 0 : FindTurnSign() ? 0.8f : 0.2f; }

void DPadSea::ShowLearnt(float share) const {
    _learnt->Object().SetActive(share > 0);
    _learnt->SetFill(share);
}

void DPadSea::OnJoystickSettingsChanged() {
    _isAnchored = GameData::_pInstance()->_pAnchoredJoystick();
    if (!_rectTransform) return;
    _rectTransform->SetAnchors(_anchors);  // until the next press
    _rectTransform->SetAnchoredPosition(_startPos);
}
