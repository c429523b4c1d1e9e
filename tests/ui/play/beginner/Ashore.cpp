/*
 * Sends a player along each known way to an island's treasure and prints how it went. Make finds
 * the island for a way and waits until there should be something to fetch; Visit then puts the
 * ship before the landing, lets him go ashore, fetch and come back, and moves the ship off again.
 * The given step is called over and over while Make waits.
 */
#include "ui/play/beginner/Ashore.h"

#include <cstdio>

#include "islands/ControllerIslandHop.h"
#include "match/ControllerNetworkGame.h"
#include "match/FreeSailTreasureIsland.h"
#include "runtime/core/Time.h"
#include "ships/ActorLogicBoat.h"
#include "ui/play/TestLandsman.h"

// The ship is put before the landing: only what happens ashore is measured.
static void Visit(const SceneObject& island, const Way& way, bool isBeginner, const std::function<void()>& step) {
    const Transform& landing = way.Landing(island);
    Landsman player(isBeginner, step);
    Landsman::Ship()._pHealth(Landsman::Ship()._pHealthMax());
    Landsman::Ship().Teleport(landing.PointToWorld({0, 0, 7}), Vec3::Forward());
    const bool isAshore = player.GoAshore();
    const double begin = Time::Now();
    // Without a landing Fetch isn't tried, so the line says NOT ASHORE and not LOST.
    const bool hasIt = isAshore && player.Fetch(island, way, 180);
    std::printf("%-16s %-9s %s %5.1f s, %d falls\n", way.island.c_str(), way.landing.c_str(),
                hasIt      ? "won "
                : isAshore ? "LOST"
                           : "NOT ASHORE",
                Time::Now() - begin, player._pFalls());
    const ShoreView& view = player._pView();
    std::printf("  camera: close %.1f s, steep %.1f, low %.1f, hidden %.1f, through glass %.1f, %d jumps\n", view.close,
                view.steep, view.low, view.hidden, view.glass, view.jumps);
    std::fflush(stdout);
    if (!player.GoAboard()) std::printf("  not aboard again\n");
    Landsman::Ship().Teleport(landing.PointToWorld({0, 0, 40}), Vec3::Forward());
}

void Trips::Make(bool isBeginner, const std::function<void()>& step) {
    const auto& treasure = ControllerNetworkGame::_pInstance()->_pTreasureIsland();
    for (const Way& way : Way::ReadAll())
        for (const ControllerIslandHop* const island : SceneObject::FindAll<ControllerIslandHop>()) {
            // Only the beginning of the name has to match, and the first island that fits is the
            // only one visited for this way.
            if (!island->Object().Name.starts_with(way.island)) continue;
            const bool isTreasure = treasure && &treasure->Object() == &island->Object();
            // The wait ends after 90 seconds even if the island hasn't risen, and the visit is
            // made all the same.
            for (const double end = Time::Now() + 90; isTreasure && Time::Now() < end;) {
                if (treasure->_pHasRisen() && Landsman::IsAtHelm()) break;
                step();
            }
            // Others may have been quicker.
            const double begin = Time::Now();
            while (!isTreasure && !island->_pHasTreasureChest() && Time::Now() < begin + 120) step();
            // Waits of up to a second aren't worth a line. For the treasure island the loop above
            // is skipped, so nothing is told.
            if (Time::Now() > begin + 1)
                std::printf("%s was empty for %.0f s\n", way.island.c_str(), Time::Now() - begin);
            Visit(island->Object(), way, isBeginner, step);
            break;
        }
}
