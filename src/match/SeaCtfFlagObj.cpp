/*
 * Keeps one flag alike on all machines. Whether a ship has it is read from that ship's own state,
 * and only the owner of the view moves it, by a message to all. Each frame of play first settles
 * the ownership against the ships, then hides a carried flag, or, once the delay is over, looks
 * for ships that touch it and counts the time adrift. A touching ship that may have it takes it at
 * once if the view is here; else its machine asks the owner.
 */
#include "match/SeaCtfFlagObj.h"

#include "actors/MatchDisplay.h"
#include "match/SeaCtfFlagVisual.h"
#include "net/ControllerNetworkUsers.h"
#include "presentation/localisation/LocalisationFacade.h"
#include "runtime/core/Time.h"
#include "runtime/rooms/Rooms.h"
#include "ships/ActorDataBoat.h"
#include "ships/ActorLogicBoat.h"
#include "ships/SeaMatch.h"

DESCRIBE(SeaCtfFlagObj, NetBehaviourTovak, _teamOwner, _homePosition, _collisionRadius, _returnTime, _hasReturnTimer,
         MessageReceive_AllInstances_MoveCTF)

void SeaCtfFlagObj::OnCreation() {
    NetBehaviourTovak::OnCreation();
    _flagVisualObj = Object().Get<SeaCtfFlagVisual>();
    Rooms::AddOwnershipListener(*this);
}

void SeaCtfFlagObj::EnableFlag() {
    if (_homePosition) transform().SetPosition(_homePosition->Position());
    Object().SetActive(true);
}

void SeaCtfFlagObj::RemoveCallbackTarget() {
    Rooms::RemoveOwnershipListener(*this);
    _pNetView()->CleanUp();
}

// ---- who has it ----

bool SeaCtfFlagObj::MayHave(const ActorLogicBoat& ship) const {
    // A flag of team 0 is refused to ships of team 0 and open to team 1. With the default owner of
    // -1 both may have it.
    return ship._pIsInUse() && ship._pActorDataBoat()->_pTeamId() != _teamOwner;
}
bool SeaCtfFlagObj::Has(const ActorLogicBoat& ship) const {
    return MayHave(ship) && ship._pActorDataBoat()->CheckFlagBoat(eBoatFlags::HAS_CTF_FLAG);
}

Ref<ActorLogicBoat> SeaCtfFlagObj::FindCarrier() const {
    for (const Ref<ActorLogicBoat>& ship : ActorDataBoat::_pListBoats())
        if (Has(*ship) && ship->_pIsAlive()) return ship;
    return nullptr;
}
Ref<Transform> SeaCtfFlagObj::FindPlace() const {
    const Ref<ActorLogicBoat> ship = FindCarrier();
    return ship ? ship->transform() : transform();
}

bool SeaCtfFlagObj::IsCarriedFromHere() const {
    return std::ranges::any_of(ActorDataBoat::_pListBoats(), [this](const Ref<ActorLogicBoat>& ship) {
        return ship->_pIsLocalActor() && Has(*ship);
    });
}

// A ship that came here from a host or a player who was lost may bring it along, or be wrong about it: this machine may
// have heard of the last change of only one of two ships.
void SeaCtfFlagObj::SettleWhoHasIt() {
    // The first local ship that has the flag uses up isMine and keeps it; a second one finds false
    // and must let go. If the view isn't here, each local ship that claims the flag lets go.
    bool isMine = _pNetView()->IsMine();
    for (const Ref<ActorLogicBoat>& ship : ActorDataBoat::_pListBoats()) {
        if (!ship->_pIsLocalActor() || !Has(*ship)) continue;
        if (!std::exchange(isMine, false)) ship->ReleaseFlag(false);
        else if (ship->_pOpponentFlag() != this) ship->TakeFlag(this);
    }
    // Still true only if no local ship has it. So after a drop the view goes back to the host on
    // the next frame of play.
    if (isMine && !SeaMatch::_pIsHost()) _pNetView()->GiveTo(Rooms::HostPlayer());
}

// ---- from ship to ship ----

void SeaCtfFlagObj::TakeOwnership(ActorLogicBoat& ship) {
    if (_pNetView()->IsMine()) return ship.TakeFlag(this);
    // Contact brings a ship here frame after frame; without the pause each of them would send a
    // request.
    if (Time::Now() - _lastRequest < TIME_BETWEEN_REQUESTS) return;
    _lastRequest = Time::Now();
    _pNetView()->AskOwnership();
}

void SeaCtfFlagObj::OnOwnershipRequest(NetView& view, const NetPlayerPtr& player) {
    // A flag that a ship of this machine carries is not given away. The asker's ship is tested
    // again here, since it may have sunk since it touched the flag.
    if (&view != _pNetView() || !player || !view.IsMine() || IsCarriedFromHere()) return;
    const auto& roster = ControllerNetworkUsers::_pInstance();
    const auto ship = roster->GetActorAssignedToNetworkUserId(player->Number()).As<ActorLogicBoat>();
    if (ship && ship->_pIsAlive() && MayHave(*ship)) view.GiveTo(player);
}

// To the host it comes back without a ship.
void SeaCtfFlagObj::OnOwnershipTransfered(NetView& view, const NetPlayerPtr&) {
    if (&view != _pNetView() || !view.IsMine() || SeaMatch::_pIsHost()) return;
    const Ref<ActorLogicBoat> ship = ActorDataBoat::FindLocalPlayerBoat();
    // If the ship has sunk in the meantime nothing is taken, and SettleWhoHasIt passes the view on
    // to the host.
    if (ship && ship->_pIsAlive()) ship->TakeFlag(this);
}

void SeaCtfFlagObj::DropFlag(ActorLogicBoat& ship) {
    if (!_pNetView()->IsMine() || !Has(ship)) return;
    MessageSend_Owner_MoveCTF(ship._pPosition());
    ship.ReleaseFlag(true);
}
void SeaCtfFlagObj::ReturnFlag(ActorLogicBoat& ship) {
    // Without a home nothing is sent and the flag stays where it is; the ship lets go in either
    // case.
    ResetPosition();
    ship.ReleaseFlag(false);
}

// ---- where it is ----

bool SeaCtfFlagObj::IsHome(Vec3 position) const {
    // Nearness is enough, within 0.1. Without a home the answer is always no, so such a flag is
    // never at its base.
    return _homePosition && Distance(position, _homePosition->Position()) < 0.1f;
}
bool SeaCtfFlagObj::_pIsAtBase() const { return IsHome(transform().Position()) && !FindCarrier(); }

void SeaCtfFlagObj::ResetPosition() {
    if (_homePosition) MessageSend_Owner_MoveCTF(_homePosition->Position());
}

void SeaCtfFlagObj::MessageSend_Owner_MoveCTF(Vec3 position) {
    if (_pNetView()->IsMine())
        _pNetView()->Call("MessageReceive_AllInstances_MoveCTF", CallTarget::ALL, true, _pNetView()->Id(), position);
}
void SeaCtfFlagObj::MessageReceive_AllInstances_MoveCTF(int id, Vec3 position) {
    // An infinite or undefined position would spoil the transform and every distance measured from
    // it.
    if (id != _pNetView()->Id() || !std::isfinite(position.LengthSqr())) return;
    transform().SetPosition(position);
    _returnTimer = 0;
    if (IsHome(position))
        MatchDisplay::Get()->AddNews(
            LocalisationFacade::Instance().GetString(_teamOwner == 0 ? "IN_GAME_MESSAGING.EVENT_FLAG_RETURNED_RED"
                                                                     : "IN_GAME_MESSAGING.EVENT_FLAG_RETURNED_BLUE"),
            eNewsIcon::NONE);
}

// ---- adrift or at home ----

void SeaCtfFlagObj::EachFrame() {
    if (!SeaMatch::_pGamePlayActive()) return;
    SettleWhoHasIt();
    const bool isCarried = bool(FindCarrier());
    if (_flagVisualObj) isCarried ? _flagVisualObj->HideObj() : _flagVisualObj->ShowObj();
    if (isCarried) {
        // Set anew on each carried frame, so the 0.8 seconds begin when the flag is let go. A flag
        // that nobody has carried yet starts from 0 and can be taken at once.
        _onEnableDelay = ON_ENABLE_COLLISION_DELAY;
        _returnTimer = 0;
    } else if ((_onEnableDelay -= Time::Delta()) <= 0) {
        UpdateCollisions();
        UpdateReturnTimer();
    }
}

void SeaCtfFlagObj::UpdateCollisions() {
    // The first ship that settles the matter ends the search: a local one that may have the flag,
    // or one that may not, which sends a flag adrift home. Remote ships that may have it are
    // passed over, as their own machines ask for it.
    for (const Ref<ActorLogicBoat>& ship : ActorDataBoat::GetBoatsTouching(transform().Position(), _collisionRadius)) {
        if (!ship->_pIsAlive()) continue;
        if (MayHave(*ship)) {
            if (ship->_pIsLocalActor()) return TakeOwnership(*ship);
        } else if (!_pIsAtBase()) return ResetPosition();
    }
}

void SeaCtfFlagObj::UpdateReturnTimer() {
    // Each machine counts, but only the owner's reset sends anything. Its message then sets the
    // timer to 0 wherever it arrives.
    if (!_hasReturnTimer || _pIsAtBase()) _returnTimer = 0;
    else if ((_returnTimer += Time::Delta()) > _returnTime) ResetPosition();
}
