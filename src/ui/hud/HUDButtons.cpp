/*
 * Shows the buttons that suit the ship it is given and passes presses on to that ship. Follow
 * compares the state of each frame with what already shows, so layouts and tweens change only when
 * something has changed. Apart from that, HideAll, ShowButton and FlashButton work on the three
 * groups by number, and BeginMatch makes all three usable again.
 */
#include "ui/hud/HUDButtons.h"

#include "engine/core/ViewExtensions.h"
#include "match/ControllerNetworkGame.h"
#include "presentation/camera/ControllerCamera.h"
#include "progression/GameData.h"
#include "ships/ActorDataBoat.h"
#include "ships/ActorLogicBoat.h"
#include "ships/ActorVisualBoat.h"
#include "ships/captains/BrainBoat.h"

DESCRIBE(HUDButtons, Component, _withFire, _withoutFire, _fireGroup, _lowerGroup, _upperGroup, _fireFlash, _lowerFlash,
         _upperFlash, _fire, _fireFill, _abilityInterfaces, _dock)

using Extensions::Show;

// The group stays active and only turns transparent, so it must also stop taking input and
// blocking hits, or an unseen button would still catch the thumb.
static void SetUsable(CanvasGroup& group, bool on) {
    group.SetAlpha(on ? 1 : 0);
    group.SetInteractable(on);
    group.SetBlocksHits(on);
}

void HUDButtons::BeginMatch() {
    for (const Group& each : Groups()) SetUsable(*each.group, true);
    _usesFireLayout = false;
    Show(_withFire, false);
    Show(_withoutFire, false);
}
void HUDButtons::Follow(const Ref<ActorLogicBoat>& ship) {
    FollowGuns(ship);
    FollowDock(ship);
}

// ---- guns ----

void HUDButtons::UseFireLayout(bool on) {
    // The exchange stores the new value and yields the old one, so calls that change nothing end
    // here.
    if (std::exchange(_usesFireLayout, on) == on) return;
    Show(_withFire, on);
    Show(_withoutFire, !on);
}

void HUDButtons::FollowGuns(const Ref<ActorLogicBoat>& ship) {
    UseFireLayout(GameData::_pInstance()->_manualFire);
    Show(_fire, ship && ship->_pIsAlive());
    const ActorVisualBoat* const seen = ship ? ship->_pActorVisBoat() : nullptr;
    // The fill shows the port side's value, and only in the layout with a fire button.
    if (!_fireFill || !_usesFireLayout || !seen) return;
    _fireFill->SetFill(seen->_pFireConeFillPort());
    if (seen->_pDidPlayerCannonsRecharge() && _fire) Tweens::PunchScale(_fire, Vec3::One() * 0.25f, 0.25f, 1, 0);
}

// True means that the request reached the ship's brain, not that a shot was fired.
bool HUDButtons::Fire(const Ref<ActorLogicBoat>& ship) {
    if (!ship || !ship->_pIsInUse() || !ship->_pIsAlive() || !ship->_pBrainBoat()) return false;
    ship->_pBrainBoat()->RequestManualFire();
    if (_fire) Tweens::PunchScale(_fire, Vec3::One() * -0.12f, 0.15f, 1, 0);
    return true;
}

// ---- the way ashore ----

void HUDButtons::HideDock() {
    if (!_dock) return;
    // FollowDock reads this flag as the state of the button, so it is cleared along with hiding.
    // If the ship can still dock, the next Follow brings the button back.
    _dock->SetInteractable(false);
    Show(_dock, false);
}

void HUDButtons::FollowDock(const Ref<ActorLogicBoat>& ship) {
    if (!_dock) return;
    const bool canDock =
        ship && ship->_pIsAlive() && ship->_pActorDataBoat()->CheckFlagBoat(eBoatFlags::CAN_ISLAND_HOP);
    // Without this the tween would start anew in each frame and never get to its end.
    if (canDock == _dock->IsInteractable()) return;
    _dock->SetInteractable(canDock);
    Transform& button = _dock->transform();
    // The shrinking tween switches the button off at its end. Left running, it could do so to a
    // button that has just come back.
    Tweens::Stop(&button);
    if (canDock) {
        Show(_dock, true);
        button.SetLocalScale({});
        Tweens::Scale(button, 1, 0.3f).Ease(Ease::OutBack);
    } else
        Tweens::Scale(button, 0, 0.15f).OnEnd([dock = _dock] {
            // The tween may outlast the button, so the reference is tested when it ends.
            if (dock) dock->Object().SetActive(false);
        });
}

void HUDButtons::Dock(const Ref<ActorLogicBoat>& ship) {
    // Nobody goes ashore while the treasure island rises or the camera does anything but follow
    // the ship.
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
    // The place in this array is the number that ShowButton and FlashButton take, so the order has
    // to stay.
    return {{{_fireGroup, _fireFlash}, {_lowerGroup, _lowerFlash}, {_upperGroup, _upperFlash}}};
}

void HUDButtons::HideAll() {
    Show(_withFire, true);
    for (const auto& [group, flash] : Groups()) {
        SetUsable(*group, false);
        if (flash) flash->SetEnabled(false);
    }
}
void HUDButtons::ShowButton(int button) {
    Show(_withFire, true);
    if (button >= 0 && button < 3) SetUsable(*Groups()[size_t(button)].group, true);
}
void HUDButtons::FlashButton(int button) {
    Show(_withFire, true);
    if (button < 0 || button >= 3) return;
    const auto [group, flash] = Groups()[size_t(button)];
    // SetUsable sets the alpha to exactly 1 or 0, so the comparison tells shown from hidden.
    if (group->Alpha() != 1 || !flash) return;
    flash->SetEnabled(true);
    flash->Play();
}
