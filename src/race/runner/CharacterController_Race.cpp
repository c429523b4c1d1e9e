#include "race/runner/CharacterController_Race.h"

#include "engine/core/PlaneExtensions.h"
#include "race/runner/ActorLogicCharacter.h"
#include "race/runner/ActorVisualCharacter.h"
#include "runtime/core/SceneObject.h"

DESCRIBE(CharacterController_Race, CharacterController)

void CharacterController_Race::OnCreation() { _runner = Object().Get<ActorLogicCharacter>(); }

void CharacterController_Race::EachFrame() {
    if (!_runner || !_pIsEnabled()) return _pWorldSpaceJoystick({});
    const Vec3 way = _runner->_pActorVisCharacter()->_pPosLookAhead() - _runner->_pPosition();
    _pWorldSpaceJoystick(Extensions::XZtoXY(way).Normalised());
}
