/*
 * Decides who wins the pile, and reports him when its animation is done. A touch makes a hopper
 * the comer; once IsThere agrees, WonBy makes him the winner, hands out rewards and starts the
 * animation, whose end calls OnCollectComplete. _winner and _isGone keep new comers out in
 * between, until the reset clears both.
 */
#include "islands/ControllerIslandHopPrize.h"

#include "islands/ControllerIslandHop.h"
#include "islands/hopper/ActorLogicIslandHopper.h"
#include "islands/hopper/ActorVisualIslandHopper.h"
#include "match/ControllerNetworkGame.h"
#include "progression/GlobalDefines.h"
#include "progression/Moments.h"
#include "runtime/animation/StateMachine.h"
#include "runtime/physics/Collider.h"
#include "runtime/picture/ParticleSystem.h"
#include "ships/ActorMessagesBoat.h"
#include "ships/ActorVisualBoat.h"
#include "ui/hud/ScreenIslandHop.h"

DESCRIBE(ControllerIslandHopPrize, Component, _fxAttract, OnCollectComplete)

void ControllerIslandHopPrize::OnCreation() {
    Object().Layer = GlobalDefines::LAYER_IR_TRIGGER;
    _animsPrizePile = Object().GetBelow<StateMachine>(true);
}

void ControllerIslandHopPrize::SetTrigger(const char* name) {
    // The island may reset it before its own creation.
    if (!_animsPrizePile) _animsPrizePile = Object().GetBelow<StateMachine>(true);
    if (_animsPrizePile) _animsPrizePile->SetTrigger(name);
}

bool ControllerIslandHopPrize::_pWinnerIsLocalplayer() const { return _winner && _winner->_pIsPlayer(); }

void ControllerIslandHopPrize::ResetPrizeForCollection() {
    // With no winner left, an end cue from an animation still running reports nobody.
    _winner = nullptr;
    _isGone = false;
    for (const Ref<ParticleSystem>& effect : _fxAttract)
        if (effect) effect->Play();
    SetTrigger("Reset");
}

void ControllerIslandHopPrize::OnTriggerEntered(Collider& other) {
    const Ref<ActorLogicIslandHopper> hopper = other.Object().Get<ActorLogicIslandHopper>();
    // Who still dances falls into it once more when the island goes down.
    if (!_winner && !_isGone && hopper && !hopper->_pIsCelebrating()) _comer = hopper;
    OnTriggerStayed(other);  // before another comes
}
void ControllerIslandHopPrize::OnTriggerStayed(Collider& other) {
    // Others may stay in the trigger too, so the object is compared. A comer who is not there yet
    // is asked again at each stay, and the exchange lets him win once.
    if (_comer && &other.Object() == &_comer->Object() && IsThere(*_comer)) WonBy(std::exchange(_comer, nullptr));
}

// Another machine's pirate is seen to run on for a moment when he has stopped, or was struck back.
bool ControllerIslandHopPrize::IsThere(const ActorLogicIslandHopper& hopper) const {
    const ActorVisualBoat* const ship = hopper._pActorBoatOwner();
    // A local hopper is believed at once, as is one without a ship or messages to compare with.
    if (hopper._pIsLocalActor() || !ship || !ship->_pActorMsgsBoat()) return true;
    constexpr float Near = 0.1f;  // metres
    const Vec3 place = transform().Position(), told = ship->_pActorMsgsBoat()->_pHopperPosSync();
    // Seen 1 metre away and told at 1.05, he is there, as 1.05 is below 1.1; told at 3, he has to
    // wait.
    return Distance(told, place) < Distance(hopper._pPosition(), place) + Near;
}

void ControllerIslandHopPrize::WonBy(const Ref<ActorLogicIslandHopper>& hopper) {
    _winner = hopper;
    // Without an animation the pile is not gone: it can be won again as soon as OnCollectComplete
    // has cleared the winner.
    _isGone = bool(_animsPrizePile);
    for (const Ref<ParticleSystem>& effect : _fxAttract)
        if (effect) effect->Stop();
    if (hopper->_pActorVisIslandHopper()) hopper->_pActorVisIslandHopper()->OnWinTreasurePile(this);

    std::vector<Reward> rewards;
    // Without a network game the list stays empty, and the screen is given it like that.
    if (ControllerNetworkGame::_pExists())
        rewards = ControllerNetworkGame::_pInstance()->AwardRunningReward(hopper->_pNetworkIdOfUserInControl());
    const bool isPlayers = hopper->_pIsPlayer();
    if (isPlayers && ScreenIslandHop::_pInstance()) ScreenIslandHop::_pInstance()->ShowRewards(rewards);
    if (_animsPrizePile) SetTrigger("Collect");
    else OnCollectComplete();
    if (isPlayers) Moments::_OnPrizeReached();
}

// The island may have been reset while the animation ran: then nobody has won.
void ControllerIslandHopPrize::OnCollectComplete() {
    // Taken out as it is read, so a second cue for the same win sends nothing.
    if (const Ref<ActorLogicIslandHopper> winner = std::exchange(_winner, nullptr))
        ControllerIslandHop::OnPrizeReached(winner->_pNetworkIdOfUserInControl());
}
