/*
 * Holds the moves of a pirate ashore and keeps his animator in step with him. Each frame, after
 * the base class has run the moves, the animator gets his speed, direction and flags, the layers
 * are blended towards what he is doing, and now and then he fidgets. A small table of hashes
 * answers questions about moves without needing one of them at hand.
 */
#include "islands/hopper/MovementSystemHopper.h"

#include <algorithm>

#include "islands/hopper/ActorDataIslandHopper.h"
#include "islands/hopper/ActorVisualIslandHopper.h"
#include "islands/hopper/MoveHopper.h"
#include "progression/GlobalDefines.h"
#include "runtime/animation/StateMachine.h"
#include "runtime/core/Factories.h"
#include "runtime/core/Game.h"
#include "runtime/core/Random.h"
#include "runtime/core/Time.h"
#include "ships/ActorDataBoat.h"
#include "ships/ActorVisualBoat.h"

// Registered by name as the program loads, so that the factory can make one from the name alone.
RUN_ON_LOAD([] { Factories<MovementSystemBase(ActorVisualBase&)>::Add<MovementSystemHopper>("MovementSystemHopper"); })

namespace {

struct HopperMove {
    uint32_t hash;
    int priority;
    const char* name;
};
template <class Move>
constexpr HopperMove Entry(const char* name) {
    return {Move::MOVE_STATIC_HASH, Move::MOVE_PRIORITY, name};
}
// Has to list the same moves as SetUpMoveChains. One that is missing here would still play, but
// IsHopperMove would deny it, and its priority and name would be left to the base class.
constexpr HopperMove moves[] = {Entry<MoveHopperMelee>("MoveHopperMelee"), Entry<MoveHopperJump>("MoveHopperJump"),
                                Entry<MoveHopperHop>("MoveHopperHop"),
                                Entry<MoveHopperCannonFly>("MoveHopperCannonFly"),
                                Entry<MoveHopperCelebrate>("MoveHopperCelebrate")};

const HopperMove* FindMove(uint32_t hash) {
    const auto found = std::ranges::find(moves, hash, &HopperMove::hash);
    return found == std::end(moves) ? nullptr : found;
}

}  // namespace

MovementSystemHopper::MovementSystemHopper(ActorVisualBase& actor)
    : MovementSystemProject(actor),
      _actorOwnerVisHopper(dynamic_cast<ActorVisualIslandHopper*>(&actor)),
      _timerFidget(LooksRandom::Float(TIME_FIDGET_MIN, TIME_FIDGET_MAX)) {}

void MovementSystemHopper::SetUpMoveChains() {
    AddChain(Make<MoveHopperMelee>());
    AddChain(Make<MoveHopperJump>());
    AddChain(Make<MoveHopperHop>());
    AddChain(Make<MoveHopperCannonFly>());
    AddChain(Make<MoveHopperCelebrate>());
}

bool MovementSystemHopper::IsHopperMove(uint32_t hash) { return FindMove(hash) != nullptr; }
int MovementSystemHopper::GetMovePriority(uint32_t hashId) const {
    const HopperMove* const move = FindMove(hashId);
    return move ? move->priority : MovementSystemProject::GetMovePriority(hashId);
}
std::string MovementSystemHopper::GetMoveNameFromHash(uint32_t hashId) const {
    const HopperMove* const move = FindMove(hashId);
    return move ? move->name : MovementSystemProject::GetMoveNameFromHash(hashId);
}

bool MovementSystemHopper::_pIsFlying() const { return IsPlayingMove(MoveHopperCannonFly::MOVE_STATIC_HASH); }
bool MovementSystemHopper::_pIsHopping() const { return IsPlayingMove(MoveHopperHop::MOVE_STATIC_HASH); }
bool MovementSystemHopper::_pIsCelebrating() const { return IsPlayingMove(MoveHopperCelebrate::MOVE_STATIC_HASH); }

// While the flag is up, flight and dance end without landing him or sending him home. The old
// value is put back, not simply false, so that a call within another does not lower the flag too
// early.
void MovementSystemHopper::DropAllMoves() {
    const bool wasDropping = std::exchange(_isDropping, true);
    ForceStopAllMoves();
    _isDropping = wasDropping;
}

// Layers 1 to 3 go to 0 both here and in the animator. BlendLayer compares with _layerWeights
// only, so if the two differed it might never correct the animator.
void MovementSystemHopper::Initialise() {
    DropAllMoves();
    for (int layer = 1; layer < 4; ++layer) {
        _layerWeights[layer] = 0;
        if (_pAnimatorOwner()) _pAnimatorOwner()->SetLayerWeight(layer, 0);
    }
}

// ---- each frame ----

void MovementSystemHopper::Tick() {
    MovementSystemProject::Tick();
    TellAnimator();
    BlendLayers();
    Fidget();
}

void MovementSystemHopper::TellAnimator() {
    StateMachine* const animator = _pAnimatorOwner();
    if (!_actorOwnerVisHopper || !animator || !_actorOwnerVisHopper->_pTransModel()) return;
    static const int speed = StateMachine::Id("Speed"), horiz = StateMachine::Id("Horiz"),
                     vert = StateMachine::Id("Vert"), grounded = StateMachine::Id("Grounded"),
                     flying = StateMachine::Id("Flying"), multiplier = StateMachine::Id("SpeedMultiplier");
    animator->SetFloat(speed, _actorOwnerVisHopper->_pSpeedNormalised());
    // As the model sees it: going to the right of where he looks gives 1 and 0, straight ahead 0
    // and 1. Height is dropped before normalising, so a slope does not shorten the step; how fast
    // he goes is told by Speed alone.
    const Vec3 way = _actorOwnerVisHopper->_pTransModel()->DirectionToLocal(_actorOwnerVisHopper->_pDirMove());
    const Vec3 level = Vec3{way.x, 0, way.z}.Normalised();
    animator->SetFloat(horiz, level.x);
    animator->SetFloat(vert, level.z);
    animator->SetBool(grounded, _actorOwnerVisHopper->_pIsGrounded());
    const ActorVisualBoat* const ship = _actorOwnerVisHopper->_pActorBoatOwner();
    const ActorDataIslandHopper* const data = _actorOwnerVisHopper->_pActorDataIslandHopper();
    // Without ship or data the last two values stay as they were.
    if (!ship || !ship->_pActorDataBoat() || !data) return;
    animator->SetBool(flying, ship->_pActorDataBoat()->CheckFlagBoat(eBoatFlags::HOPPER_FLYING));
    animator->SetFloat(multiplier, data->CheckFlagIslandHopper(eIslandHopperFlags::ON_ICE) ? 1.8f : 1);
}

// Moves the weight a little each frame, by time and not by frames, and leaves the animator alone
// once it has arrived.
void MovementSystemHopper::BlendLayer(int layer, bool on) {
    const float weight = MoveTowards(_layerWeights[layer], on ? 1 : 0, LAYER_WEIGHT_SPEED_CHANGE * Time::Delta());
    if (weight == _layerWeights[layer]) return;
    _layerWeights[layer] = weight;
    _pAnimatorOwner()->SetLayerWeight(layer, weight);
}

void MovementSystemHopper::BlendLayers() {
    if (!_actorOwnerVisHopper || !_pAnimatorOwner()) return;
    // A dance turns the other two layers off, even if he moves or strikes meanwhile.
    const bool dances = _pIsCelebrating();
    const bool moves = _actorOwnerVisHopper->_pIsMoving() || _pIsJumping() || _pIsHopping() || _pIsFlying();
    BlendLayer(GlobalDefines::ANIMLAYER_CELEBRATIONS, dances);
    BlendLayer(GlobalDefines::ANIMLAYER_MOVEMENT, !dances && moves);
    // His arms go back to what they did before while the blow ends.
    const bool strikes = _pIsAttacking() && GetCurrentStateNormalisedTime(GlobalDefines::ANIMLAYER_ATTACK) < 0.75f;
    BlendLayer(GlobalDefines::ANIMLAYER_ATTACK, !dances && strikes);
}

void MovementSystemHopper::Fidget() {
    _timerFidget -= Time::Delta();
    if (_timerFidget > 0) return;
    // Wound up again before the animator is looked for, so without one he just waits for the next
    // turn.
    _timerFidget = LooksRandom::Float(TIME_FIDGET_MIN, TIME_FIDGET_MAX);
    if (!_pAnimatorOwner()) return;
    // The number goes first, so that it is there when the trigger is acted upon.
    _pAnimatorOwner()->SetInt("FidgetId", LooksRandom::Int(0, NUM_FIDGETS));
    _pAnimatorOwner()->SetTrigger("Fidget");
}
