// How he runs, jumps and falls.
#include "actors/MovementSystemBase.h"
#include "engine/core/PlaneExtensions.h"
#include "islands/ControllerIslandHop.h"
#include "islands/hopper/ActorDataIslandHopper.h"
#include "islands/hopper/ActorLogicIslandHopper.h"
#include "islands/hopper/ActorVisualIslandHopper.h"
#include "islands/hopper/CharacterController.h"
#include "presentation/audio/HapticManager.h"
#include "presentation/audio/SoundFacade.h"
#include "presentation/camera/ControllerCamera.h"
#include "presentation/screens/ScreenFacade.h"
#include "progression/GameData.h"
#include "progression/GlobalDefines.h"
#include "runtime/core/Time.h"
#include "runtime/physics/Body.h"
#include "runtime/physics/Collider.h"
#include "runtime/physics/Contact.h"
#include "runtime/picture/Input.h"
#include "ships/ActorMessagesBoat.h"
#include "ships/ActorVisualBoat.h"
#include "ui/hud/ScreenLayerRespawn.h"

namespace {

constexpr float FastestFall = 18;      // metres a second
constexpr float FastestClimb = 7;      // metres a second: up steps and slopes
constexpr float Grip = 30;             // metres a second²: how a push ends on the ground, times the friction
constexpr float AirDrag = 4;           // metres a second²: and in the air
constexpr float TimeToHelp = 1.4f;     // seconds
constexpr float TimeToSettle = 0.15f;  // seconds
constexpr float AtRest = 1;            // metres a second: what touches a steep rock never quite rests

}  // namespace

using Extensions::Level;

// ---- each frame ----

void ActorLogicIslandHopper::EachFrame() {
    ActorLogicProject::EachFrame();
    // The actor lives on through frames in which this logic is switched off; then neither the
    // melee wait nor the kill floor is looked at.
    if (!_pIsAlive() || !_pShouldUpdateLogic()) return;
    _playerMeleeCoolDown = std::max(_playerMeleeCoolDown - Time::Delta(), 0.f);
    if (_pIsPlayer() && _playerMeleeCoolDown <= 0 && Input::KeyPressed(Key::E) && _actorVisIslandHopper) {
        _actorVisIslandHopper->OnMelee();
        if (auto* const messages = _actorBoatOwner->_pActorMsgsBoat())
            messages->RegisterSyncableDataChange(int(eSyncDataBoat::HOPPER_MELEE), true);
        _playerMeleeCoolDown = MIN_TIME_BETWEEN_MELEE;
    }
    UpdateGlobalKillFloor();
}

// Latches _hasSunken so that one fall starts one return. OnLost gives false while the player's
// respawn overlay shows, and then the next frame tries again. Without an overlay he is put back
// inside OnLost, so his height is read once more afterwards: if he is above KILLFLOOR_SAFETY_Y
// again, he is not marked and his next fall counts.
void ActorLogicIslandHopper::UpdateGlobalKillFloor() {
    if (_hasSunken || !_pIsInUse() || _pPosition().y > KILLFLOOR_SAFETY_Y) return;
    // Unless he is back on the island already.
    _hasSunken = OnLost() && _pPosition().y <= KILLFLOOR_SAFETY_Y;
}

// Serves the kill floor and the visual part's quicksand. False means nothing was started, because
// the respawn overlay is up already. With an overlay he is put back by its half-way callback, so a
// caller can't count on his new place when this returns.
bool ActorLogicIslandHopper::OnLost() {
    const auto& layer = ScreenLayerRespawn::_pInstance();
    if (_pIsPlayer() && layer && layer->_pIsShowing()) return false;
    const auto comeBack = [hopper = Ref(this)] { ControllerIslandHop::ReturnLocalHopperToSpawn(false, hopper); };
    if (_pIsPlayer()) {
        HapticManager::DoVibrate();
        SoundFacade::PlayOneShotSFX("GAME_CANNON_FIRE", ControllerCamera::_pPosCamera());
    }
    if (_pIsPlayer() && layer) {
        layer->SetOnHalfWayCallback(comeBack);
        Facades<ScreenFacade>::Instance()->ShowPopupOverlay(layer);
    } else comeBack();
    return true;
}

// ---- each physics step ----

void ActorLogicIslandHopper::EachPhysicsStep() {
    ActorLogicProject::EachPhysicsStep();
    if (!_pIsAlive() || !_pShouldUpdateLogic()) return;
    // Steer sets the direction and speed that Walk turns into a step, so it goes first. Jump goes
    // last, so that Walk doesn't work with a velocity that a jump is just changing.
    if (_input) Steer();
    if (!_pIsKinematic()) Walk();
    if (_input) Jump();
    auto* const messages = _actorBoatOwner->_pActorMsgsBoat();
    if (!messages) return;
    messages->_pHopperPosSync(_pPosition());
    // Whoever comes late, or misses one message, sees his chest, too.
    messages->RegisterSyncableDataChange(int(eSyncDataBoat::HOPPER_FLAGS), false);
}

// On ice the way he goes changes but slowly.
void ActorLogicIslandHopper::Slide(Vec2 stick) {
    const ActorDataIslandHopper& data = *_actorDataIslandHopper;
    // The acceleration shrinks by ice friction over normal friction: with 10, 0.1 and 0.5 it is 10
    // * 0.1 / 0.5 = 2 metres a second². Direction and speed change together as one vector, and a
    // released stick slows him at the same rate. The lower bound keeps a friction of zero from
    // dividing.
    const float grip = data._pAcceleration() * data._pFrictionIce() / std::max(data._pFrictionNormal(), 0.01f);
    const Vec3 way = MoveTowards(_actorMoveDirection * _speedActual, Vec3{stick.x, 0, stick.y} * data._pSpeedMax(),
                                 grip * Time::Delta() * _timeScale);
    _speedActual = way.Length();
    // Close to a standstill the vector gives no steady direction, so he keeps the last one.
    if (_speedActual > 0.1f) _actorMoveDirection = way.Normalised();
}

void ActorLogicIslandHopper::Steer() {
    _input->ReadNow();
    const Vec2 stick = _input->_pWorldSpaceJoystick();
    if (_isStanding && _actorDataIslandHopper->CheckFlagIslandHopper(eIslandHopperFlags::ON_ICE)) return Slide(stick);
    // A stick pushed no more than a tenth leaves the direction alone, so he brakes along the way
    // he ran. A new direction holds at once; only the speed takes time.
    if (stick.LengthSqr() > 0.01f) _actorMoveDirection = Vec3{stick.x, 0, stick.y}.Normalised();
    const bool isGrounded = _pIsGrounded();
    const float factor = !isGrounded          ? SPEED_MULTIPLIER_AIR
                         : _pShouldMoveSlow() ? SPEED_MULTIPLIER_SLOW
                                              : SPEED_MULTIPLIER_GROUND;
    const bool runsByItself = GameData::_pInstance()->_autoMove && !_input->_pIsAiInput();
    // A half-pushed stick asks for half the speed the factor allows. With _autoMove its length
    // doesn't count, except for AI input.
    _speedDesired = factor * _actorDataIslandHopper->_pSpeedMax() * (runsByItself ? 1 : stick.Length());
    const float change = _speedActual < _speedDesired ? _actorDataIslandHopper->_pAcceleration()
                                                      : _actorDataIslandHopper->_pDeceleration();
    _speedActual = MoveTowards(_speedActual, _speedDesired, change * Time::Delta() * _timeScale);
}

// The stick does not press him against what he touches: he would hang there, or tremble.
Vec3 ActorLogicIslandHopper::AlongWalls(Vec3 step) const {
    // Takes out the part of the step that goes into a wall and leaves what leads away: (3, 0, 4)
    // against the normal (-1, 0, 0) becomes (0, 0, 4). Giving way to one wall can push him into
    // another, hence the second round. The normals must have length one.
    for (int round = 0; round < 2; ++round)
        for (const Vec3& wall : _walls) step -= wall * std::min(Dot(step, wall), 0.f);
    // Walls at a sharp angle can still be in his way after both rounds; then he takes no step of
    // his own. The small margin lets rounding errors pass.
    for (const Vec3& wall : _walls)
        if (Dot(step, wall) < -0.001f) return {};  // a corner
    return step;
}

void ActorLogicIslandHopper::StandOn(const Footing& ground, Vec3& place, Vec3& velocity) {
    // Limits the way down as well as up: with physics steps of 0.02 seconds his height follows the
    // ground by at most 0.14 metres a step. Who has just landed is set on it at once.
    const float most = FastestClimb * Time::Delta();
    place.y = _isStanding ? MoveTowards(place.y, ground._pHeight(), most) : ground._pHeight();
    const float friction = _collider ? _collider->Material()._frictionDynamic : 1;
    // His run is not in here, since Walk adds it to the place. What comes to rest is what pushes
    // have left: at friction 1 and 0.02 seconds, 0.6 metres a second each step.
    velocity = MoveTowards(Level(velocity), Vec3(), friction * Grip * Time::Delta());
    // What is no ground has to bear him: where it ends he falls.
    if (!ground._pGround()) velocity.y = -_actorDataIslandHopper->_pGravityDown() * Time::Delta();
}

// Whether he has ground under him, and if not, whether he still falls.
void ActorLogicIslandHopper::MindGround(const Footing& footing, Vec3 place) {
    constexpr float Touching = 0.05f, Still = 0.004f;  // metres; metres in a physics step
    // The height is the body's and not the planned one, because only the body shows whether rocks
    // really stop him.
    const float height = _rigidbody->Position().y, change = height - std::exchange(_heightBefore, height);
    // Wedged between rocks he may gain speed downwards and still get no lower. So there is no
    // lower limit for the speed, only for how little his height changes.
    const bool isHeld = _rigidbody->Velocity().y < AtRest && std::abs(change) < Still;
    // With _timeHeld above zero he stood on a hold between rocks and not on ground. Then, as in
    // the air, ground counts only from less than 5 centimetres above it.
    const bool stoodOnGround = _isStanding && _timeHeld == 0;
    const bool isOnGround = footing._pIsGround() && (stoodOnGround || place.y - footing._pHeight() < Touching);
    if (isOnGround) _lastGround = {place.x, footing._pHeight(), place.z};
    _timeOffGround = isOnGround ? 0 : _timeOffGround + Time::Delta();
    _timeHeld = isOnGround || !isHeld ? 0 : _timeHeld + Time::Delta();
}

// Between steep rocks there is no ground. He can stand there, and jump; who doesn't get out like that is put back.
void ActorLogicIslandHopper::HelpOutOfClefts(Footing& footing, Vec3& place) {
    constexpr float Near = 3, Deep = 1;  // metres: else he has jumped off, or falls
    // _timeOffGround goes on while he stands in a cleft, so there, too, he has 1.4 seconds to get
    // out.
    const bool isStuck = _timeOffGround > TimeToHelp && Distance(place, _lastGround) < Near &&
                         _rigidbody->Position().y > _lastGround.y - Deep;
    // Being put back goes first. Otherwise, once he has been held for more than 0.15 seconds, the
    // footing is told to bear him at his own height, and Walk can let him stand there.
    if (isStuck) {
        place = _lastGround;
        // What the footing felt belongs to the old place, and Walk measures his height with it
        // next.
        footing.Feel(place);
        _timeHeld = _timeOffGround = 0;
    } else if (_timeHeld > TimeToSettle) footing.StandOn(place.y);
}

// Plans place and velocity from the body's own and writes them back at the end. Running and being
// carried go into the place; pushes, jumps and falls go into the velocity. The footing is the
// visual part's, so what is felt here also decides _pIsGrounded.
void ActorLogicIslandHopper::Walk() {
    Body& body = *_rigidbody;
    Footing& footing = _actorVisIslandHopper->_pFooting();
    Vec3 place = body.Position(), velocity = body.Velocity();
    // Read before Feel, so drift and turn are those of the ground he stood on until now. The turn
    // goes into his direction, too, or he would run askew on turning ground.
    _carried = _isStanding ? footing.Drift() : Vec3();
    const float turn = _isStanding ? footing.Turn() : 0;
    if (turn != 0) _actorMoveDirection = Quat::About(Vec3::Up(), turn) * _actorMoveDirection;
    place += _carried + AlongWalls(_actorMoveDirection * (_speedActual * Time::Delta()));
    // These contacts are used up. Left in, they would go on blocking him after he has moved away.
    _walls.clear();
    footing.Feel(place);
    MindGround(footing, place);
    HelpOutOfClefts(footing, place);

    const ActorDataIslandHopper& data = *_actorDataIslandHopper;
    const bool rises = _pIsRising();
    const float above = place.y - footing._pHeight(), fall = -velocity.y * Time::Delta();
    // Standing, he keeps to ground as far as REACH below him and so walks down steps. In the air
    // he lands only on what this step's fall reaches: at 5 metres a second and 0.02 seconds, 0.1 +
    // 0.01 metres.
    const float reach = _isStanding ? Footing::REACH : std::max(fall, 0.f) + 0.01f;
    const bool stands = footing._pIsGround() && !rises && above <= reach;
    if (stands) StandOn(footing, place, velocity);
    else {
        // Who leaves moving ground keeps its speed.
        if (_isStanding) velocity += Level(_carried) / Time::Delta();
        if (footing._pIsGround() && above < 0) place.y = footing._pHeight();  // the ground rises faster
        velocity.y -= (velocity.y > 0 ? data._pGravityUp() : data._pGravityDown()) * Time::Delta();
        velocity.y = std::max(velocity.y, -FastestFall);
        const Vec3 level = MoveTowards(Level(velocity), Vec3(), AirDrag * Time::Delta());
        velocity = {level.x, velocity.y, level.z};
    }
    // Set only now, because StandOn and the speed kept from moving ground ask whether he stood in
    // the step before.
    _isStanding = stands;
    if (velocity != body.Velocity()) body.SetVelocity(velocity);
    if (!SamePoint(place, body.Position())) body.MoveTo(place);
}

void ActorLogicIslandHopper::OnCollisionStayed(const Contact& contact) {
    if (!_pIsLocalActor() || _pIsKinematic() || contact.points.empty()) return;
    // What is too steep to stand on becomes a wall for the next Walk, flattened to length one as
    // AlongWalls needs it.
    for (const ContactPoint& point : contact.points)
        if (std::abs(point.normal.y) < Footing::STEEPEST) _walls.push_back(Level(point.normal).Normalised());
    const SceneObject& other = contact.other.Object();
    if (other.Layer != GlobalDefines::LAYER_IR_OBSTACLE_STATIC || _pIsGrounded()) return;
    const float force = other.Tag == GlobalDefines::TAG_NO_PUSHBACK ? FORCE_CONTACT_SMALL : FORCE_CONTACT;
    _rigidbody->AddForce(contact.points.front().normal * force, ForceMode::Acceleration);
}

// ---- jumping ----

bool ActorLogicIslandHopper::_pIsGrounded() const {
    return !_actorVisIslandHopper || _actorVisIslandHopper->_pIsGrounded();
}

bool ActorLogicIslandHopper::_pIsRising() const {
    return _rigidbody && _rigidbody->Velocity().y > _actorDataIslandHopper->_pGravityDown() * Time::PhysicsStep();
}

// Both ways to jump ask here: the press that OnJumpPressed is told of, and the button that Jump
// reads in each physics step.
bool ActorLogicIslandHopper::_pCanJump() const {
    const ActorVisualIslandHopper* const visual = _actorVisIslandHopper.Get();
    const MovementSystemBase* const moves = visual ? visual->_pMovementSystem() : nullptr;
    if (!_actorDataIslandHopper || !moves || _pShouldMoveSlow()) return false;
    // Who has jumped onto the treasure dances as he lands, whatever his thumb does.
    const bool isBusy =
        visual->_pIsCelebrating() || visual->_isFlying() || moves->_pIsJumping() || moves->_pHasQueuedMoves();
    // Past a ledge there is ground below him on his way up, too.
    return !isBusy && _jumpDeBump <= 0 && _pIsGrounded() && !_pIsRising();
}

void ActorLogicIslandHopper::OnJumpPressed() {
    if (_pIsLocalActor() && _pCanJump()) StartJump();
}

void ActorLogicIslandHopper::Jump() {
    const MovementSystemBase* const moves = _pMovementSystem();
    // While the jump move plays, a held button adds lift until _pJumpMaxForceTime is over. The
    // wait before the next jump counts down only once the move has ended.
    if (moves && moves->_pIsJumping()) {
        _jumpDuration += Time::Delta();
        if (_input->_pJumpPressed() && _jumpDuration < _actorDataIslandHopper->_pJumpMaxForceTime())
            _rigidbody->AddForce(Vec3::Up() * (_actorDataIslandHopper->_pJumpForceHold() * Time::Delta()));
        return;
    }
    _jumpDeBump = std::max(_jumpDeBump - Time::Delta(), 0.f);
    if (_input->_pJumpPressed() && _pCanJump()) StartJump();
}

void ActorLogicIslandHopper::StartJump() {
    if (!_pIsLocalActor() || !_rigidbody) return;
    const Vec3 velocity = _rigidbody->Velocity();
    // A fall is stopped before the impulse, or it would eat up part of the jump: -2 becomes 0,
    // while an upward 1 stays.
    _rigidbody->SetVelocity({velocity.x, std::max(velocity.y, 0.f), velocity.z});
    _rigidbody->AddForce(Vec3::Up() * _actorDataIslandHopper->_pJumpForce(), ForceMode::Impulse);
    _jumpDeBump = TIME_JUMP_DEBUMP;
    _jumpDuration = 0;
    if (_actorVisIslandHopper) _actorVisIslandHopper->OnJumped();
    auto* const messages = _actorBoatOwner ? _actorBoatOwner->_pActorMsgsBoat() : nullptr;
    if (messages) messages->RegisterSyncableDataChange(int(eSyncDataBoat::HOPPER_JUMP), true);
}

void ActorLogicIslandHopper::FindReferenceVelocityAndSpeed() {
    // Taken from his run and not from the body, whose velocity holds only pushes, jumps and falls.
    _actorSpeed = _speedActual;
    _actorVelocity = _actorMoveDirection * _speedActual;
}
