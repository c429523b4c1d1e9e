/*
 * Holds ships that reach the risen island. Each frame it looks for ship colliders within the
 * radius, and marks and shrinks each ship it finds there for the first time. Raising and sinking
 * are announced to the player.
 */
#include "match/SeaTreasureIsland.h"

#include "actors/MatchDisplay.h"
#include "presentation/localisation/LocalisationFacade.h"
#include "progression/GlobalDefines.h"
#include "runtime/physics/Collider.h"
#include "runtime/physics/Physics.h"
#include "ships/ActorDataBoat.h"
#include "ships/ActorLogicBoat.h"

DESCRIBE(SeaTreasureIsland, RisingIsland, _collisionRadius)

void SeaTreasureIsland::EachFrame() {
    RisingIsland::EachFrame();
    if (!_pHasRisen()) return;
    const int count = Physics::Overlap(_pPosition(), _collisionRadius,
                                       uint32_t(GlobalDefines::LAYERMASK_SHIP_COLLISION), Triggers::Count, _collisions);
    // One frame handles at most the 16 colliders that the array has room for.
    for (int i = 0; i < count; ++i) {
        ActorLogicBoat* const ship =
            _collisions[size_t(i)] ? _collisions[size_t(i)]->Object().Get<ActorLogicBoat>() : nullptr;
        // The insert fails for an actor already noted, so a ship that stays, or has several
        // colliders, is docked and shrunk once.
        if (!ship || !_arrivedBoats.insert(ship->_pIdActor()).second) continue;
        ship->_pActorDataBoat()->SetFlagBoat(eBoatFlags::DOCKED_WITH_ISLAND, true);
        ship->ShrinkForIsland();
    }
}

void SeaTreasureIsland::OnRaise() {
    // Without this, ships held at an earlier rise would be passed over at the next.
    _arrivedBoats.clear();
    MatchDisplay::Get()->ShowLocalisedBannerMessage("IN_GAME_MESSAGING.ISLAND_APPEARED.TITLE",
                                                    "IN_GAME_MESSAGING.ISLAND_APPEARED.SUBTITLE");
}

void SeaTreasureIsland::OnSink() {
    MatchDisplay::Get()->AddNews(LocalisationFacade::Instance().GetString("IN_GAME_MESSAGING.ISLAND_SINK.SUBTITLE"),
                                 eNewsIcon::NONE);
}
