/*
 * Leads the player's ship out of another ship's ring of poison: EachFrame asks FindWayOut for a
 * goal and hands it to HUDPointer, and after a while adds a written explanation.
 */
#include "ui/hud/HUDEscapePointer.h"

#include "engine/core/PlaneExtensions.h"
#include "progression/Ability.h"
#include "progression/GameData.h"
#include "runtime/core/Time.h"
#include "ships/ActorDataBoat.h"
#include "ships/ActorLogicBoat.h"
#include "ships/Plight.h"
#include "ui/hud/HUDPlight.h"
#include "weather/ControllerBattleArea.h"

DESCRIBE(HUDEscapePointer, HUDPointer)

static Ref<Ability> FindTrick() { return GameData::_pInstance()->GetAbilityDataByInternalId(eAbility::BANANAGEDDON); }

std::optional<Vec3> HUDEscapePointer::FindWayOut() {
    constexpr float Beyond = 9;  // metres from its edge: clear of the ship itself
    const ActorLogicBoat* const own = ActorDataBoat::FindLocalPlayerBoat();
    const Ref<Ability> trick = FindTrick();
    int poisoner = -1;
    if (!own || !own->_pIsAlive() || own->_pPlight()._pIsHelpless() || !trick ||
        !own->_pActorDataBoat()->AreWeInRangeOfABananageddon(poisoner))
        return {};
    const ActorLogicBoat* const other = ActorDataBoat::FindActorLogicBoat(poisoner);
    if (!other) return {};
    const Vec3 way = Extensions::Level(own->_pPosition() - other->_pPosition());
    // Straight away from the poisoner: with a reach of 30 the goal lies 39 metres from it. If both
    // ships lie on one spot there is no direction to normalise, and the ship's own heading serves.
    const Vec3 goal =
        other->_pPosition() + (way == Vec3() ? own->_pForward() : way.Normalised()) * (trick->_pUniqueData() + Beyond);
    return ControllerBattleArea::_pIsNear(goal, 0) ? std::nullopt : std::optional(goal);
}

void HUDEscapePointer::OnActivation() { _shownFor = 0; }

// Beside his ship the player first reads that he is poisoned.
void HUDEscapePointer::EachFrame() {
    // Without a way out the former goal stays.
    if (const auto goal = FindWayOut()) _pWorldPositionToPointAt(*goal);
    _shownFor += Time::Delta();
    const Ref<Ability> trick = FindTrick();
    if (_shownFor > HUDPlight::TIME_TO_READ && HasToExplain() && trick)
        Explain("ADVICE.RING", nullptr, trick->_pNameLocalised());
}
