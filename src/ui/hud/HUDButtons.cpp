#include "ui/hud/HUDButtons.h"

#include "engine/core/ViewExtensions.h"
#include "match/ControllerNetworkGame.h"
#include "presentation/camera/ControllerCamera.h"
#include "presentation/screens/ScreenBase.h"
#include "progression/GameData.h"
#include "runtime/core/Time.h"
#include "ships/ActorDataBoat.h"
#include "ships/ActorLogicBoat.h"
#include "ships/ActorVisualBoat.h"
#include "ships/GunSights.h"
#include "ships/TurnSign.h"
#include "ships/captains/BrainBoat.h"

DESCRIBE(HUDButtons, Component, _withFire, _withoutFire, _fireGroup, _lowerGroup, _upperGroup, _fireFlash, _lowerFlash,
         _upperFlash, _fire, _fireFill, _fireCall, _fillInVain, _fillHits, _fillIcy, _fireLevel, _levelInVain,
         _levelHits, _levelIcy, _iceWarning, _abilityInterfaces, _dock, _aside)

using Extensions::Show;

static void SetUsable(CanvasGroup& group, bool on) {
    group.SetAlpha(on ? 1 : 0);
    group.SetInteractable(on);
    group.SetBlocksHits(on);
}

void HUDButtons::BeginMatch() {
    for (const Group& each : Groups()) SetUsable(*each.group, true);
    _volleysInVain = 0;
    _wasToldToAim = _wasToldToTurnAway = false;
    _tellsReachFrom = 0;
    _firesUntil = 0;
    _usesFireLayout = false;
    Hide();
}
void HUDButtons::Hide() {
    Show(_withFire, false);
    Show(_withoutFire, false);
}
void HUDButtons::Follow(const Ref<ActorLogicBoat>& ship) {
    FollowGuns(ship);
    FollowDock(ship);
}

// ---- guns ----

void HUDButtons::UseFireLayout(bool on) {
    if (std::exchange(_usesFireLayout, on) == on) return;
    Show(_withFire, on);
    Show(_withoutFire, !on);
}

void HUDButtons::FollowGuns(const Ref<ActorLogicBoat>& ship) {
    UseFireLayout(GameData::_pInstance()->_manualFire);
    // Whoever pressed a moment too early gets his shot all the same.
    if (ship && ship->_pIsAlive() && ship->_pBrainBoat() && Time::Now() < _firesUntil) Shoot(*ship);
    Show(_fire, ship && ship->_pIsAlive());
    ActorVisualBoat* const seen = ship ? ship->_pActorVisBoat() : nullptr;
    if (seen) seen->ShowSights(_fireGroup->Alpha() > 0);
    if (!_fireFill || !_usesFireLayout || !seen) return;
    _fireFill->SetFill(seen->_pFireConeFillPort());
    // As the lanes beside the ship.
    const bool isIcy = seen->_pHasIceInSights();
    const bool hits = seen->_pHasTargetInSights();
    Extensions::SetSpriteIfChanged(*_fireFill, isIcy ? _fillIcy : hits ? _fillHits : _fillInVain);
    if (_fireLevel) {
        _fireLevel->SetFill(seen->_pFireConeFillPort());
        _fireLevel->SetColour(isIcy ? _levelIcy : hits ? _levelHits : _levelInVain);
    }
    if (!_wasToldToTurnAway && seen->_pHadBetterTurnAway() && ControllerNetworkGame::_pIsPlayerLearning()) {
        _wasToldToTurnAway = true;
        _aside->Tell({.text = ScreenBase::Localise("ADVICE.AWAY"), .isWarning = true, .until = Time::Now() + 2});
    }
    Show(_iceWarning, isIcy);
    Show(_fireCall, !isIcy && seen->_pFireConeFillPort() == 1 && seen->_pHasGoodShot());
    if (seen->_pDidPlayerCannonsRecharge() && _fire) Tweens::PunchScale(_fire, Vec3::One() * 0.25f, 0.25f, 1, 0);
}

bool HUDButtons::Fire(const Ref<ActorLogicBoat>& ship) {
    if (!ship || !ship->_pIsInUse() || !ship->_pIsAlive() || !ship->_pBrainBoat()) return false;
    constexpr double Patience = 0.4;  // seconds, shorter than any gun loads
    _firesUntil = Time::Now() + Patience;
    Shoot(*ship);
    if (_fire) Tweens::PunchScale(_fire, Vec3::One() * -0.12f, 0.15f, 1, 0);
    return true;
}

void HUDButtons::Shoot(const ActorLogicBoat& ship) {
    const ActorVisualBoat* const seen = ship._pActorVisBoat();
    if (seen && seen->_pFireConeFillPort() == 1 && ship._pIsAllowedToFireCannons()) {
        _firesUntil = 0;
        CountVolley(ship, seen->_pHasTargetInSights());
        if (!seen->_pHasTargetInSights()) {
            TellReach(*ship._pActorVisBoat());
            if (TurnSign* const sign = seen->_pTurnSign()) sign->Insist();
        }
    }
    ship._pBrainBoat()->RequestManualFire();
}

// A newcomer who fires again and again while nobody lies before his guns is told once to turn them to whoever is near, or
// what the lanes beside his ship say.
void HUDButtons::CountVolley(const ActorLogicBoat& ship, bool hits) {
    _volleysInVain = hits ? 0 : _volleysInVain + 1;
    if (_volleysInVain == MOST_VOLLEYS_IN_VAIN && !_wasToldToAim && ControllerNetworkGame::_pIsPlayerLearning()) {
        _wasToldToAim = true;
        constexpr float Near = 25;  // metres
        const bool hasFoe = std::ranges::any_of(
            ActorDataBoat::GetAllBoatsWithinRange(ship._pPosition(), Near, true, {ship._pIdActor()}),
            [&](const ActorBoatInRange& other) { return !GunSights::IsIcy(ship, *other._actorLogicBoat); });
        _aside->Tell({.text = ScreenBase::Localise(hasFoe ? "ADVICE.SIDE" : "ADVICE.LANE"), .isWarning = true});
    }
}

// Newcomers often fire at ships that they only just see.
void HUDButtons::TellReach(ActorVisualBoat& ship) {
    constexpr double Rarely = 8;  // seconds
    if (Time::Now() < _tellsReachFrom || !ControllerNetworkGame::_pIsPlayerLearning()) return;
    if (ship.SayTooFar()) _tellsReachFrom = Time::Now() + Rarely;
}

// ---- the way ashore ----

void HUDButtons::HideDock() {
    if (!_dock) return;
    _dock->SetInteractable(false);
    Show(_dock, false);
}

void HUDButtons::FollowDock(const Ref<ActorLogicBoat>& ship) {
    if (!_dock) return;
    const bool canDock =
        ship && ship->_pIsAlive() && ship->_pActorDataBoat()->CheckFlagBoat(eBoatFlags::CAN_ISLAND_HOP);
    if (canDock == _dock->IsInteractable()) return;
    _dock->SetInteractable(canDock);
    Transform& button = _dock->transform();
    Tweens::Stop(&button);
    if (canDock) {
        Show(_dock, true);
        button.SetLocalScale({});
        Tweens::Scale(button, 1, 0.3f).Ease(Ease::OutBack);
    } else
        Tweens::Scale(button, 0, 0.15f).OnEnd([dock = _dock] {
            if (dock) dock->Object().SetActive(false);
        });
}

void HUDButtons::Dock(const Ref<ActorLogicBoat>& ship) {
    if (ControllerNetworkGame::_pTreasureIslandRising() ||
        ControllerCamera::_pCurrentModType() != eCameraMods::SHIP_FOLLOW)
        return;
    if (ship && ship->_pActorVisBoat()) ship->_pActorVisBoat()->SendOutIslandHopper();
}

// ---- tricks ----

void HUDButtons::RegisterAbilities(ActorLogicBoat& ship) {
    for (auto row = _abilityInterfaces.rbegin(); row != _abilityInterfaces.rend(); ++row)
        if (*row) (*row)->RegisterAbilitiesForBoat(ship);
}
void HUDButtons::UnRegisterAllAbilities() {
    for (auto row = _abilityInterfaces.rbegin(); row != _abilityInterfaces.rend(); ++row)
        if (*row) (*row)->UnRegisterAllAbilities();
}

// ---- one after the other, as they are taught ----

std::array<HUDButtons::Group, 3> HUDButtons::Groups() const {
    return {{{_fireGroup, _fireFlash}, {_lowerGroup, _lowerFlash}, {_upperGroup, _upperFlash}}};
}

void HUDButtons::HideAll() {
    Show(_withFire, true);
    for (const auto& [group, flash] : Groups()) {
        SetUsable(*group, false);
        if (flash) flash->SetEnabled(false);
    }
    for (const auto& abilities : _abilityInterfaces) abilities->ShowPassive(false);
}
// What the ship does by itself is no riddle beside buttons that are known.
void HUDButtons::ShowButton(int button) {
    Show(_withFire, true);
    if (button >= 0 && button < 3) SetUsable(*Groups()[size_t(button)].group, true);
    if (std::ranges::any_of(Groups(), [](const Group& each) { return each.group->Alpha() < 1; })) return;
    for (const auto& abilities : _abilityInterfaces) abilities->ShowPassive(true);
}
void HUDButtons::FlashButton(int button) {
    Show(_withFire, true);
    if (button < 0 || button >= 3) return;
    const auto [group, flash] = Groups()[size_t(button)];
    if (group->Alpha() != 1 || !flash) return;
    flash->SetEnabled(true);
    flash->Play();
}
