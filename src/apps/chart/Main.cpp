// Makes the ways over islands, for bots who go ashore.
//
//     chart                          in the folder of the project: over all that have changed
//     chart LookoutRock              of assets/templates/Islands/; of treasure islands, where no bots go, it only tells
//                                    whether ways lead to the prize
//     chart LookoutRock picture.png   shows them from above, too: walking green, jumps red, falls blue
#include <cstdio>

#include "islands/IslandChart.h"
#include "runtime/core/Game.h"

static bool Chart(const std::string& name, bool isWanted, const char* picture) {
    if (!IslandChart::IsIsland(name)) {
        std::printf("%s: nobody can land there\n", name.c_str());
        return false;
    }
    IslandChart island(name);
    if (!isWanted && (!island._pIsForBots() || island.IsUpToDate())) return true;
    island.Make();
    const WpMap* const map = island._pMap();
    std::printf("%s: %zu places\n", name.c_str(), map ? map->_pWpsIterate().size() : 0);
    for (const std::string& problem : island.Unreachable()) std::printf("    %s\n", problem.c_str());
    if (map && island._pIsForBots()) island.Write("assets");
    if (island._pIsForBots() && !island._pHasWays())
        std::printf("    it needs a child: { \"template\": \"Ways/%s\" }\n", name.c_str());
    return map && (!picture || island.SavePicture(picture));
}

int main(int count, char** arguments) {
    Game::StartTool("EmptyScene");
    bool isGood = true;
    if (count > 1) isGood = Chart(arguments[1], true, count > 2 ? arguments[2] : nullptr);
    else
        for (const std::string& island : IslandChart::Islands()) isGood &= Chart(island, false, nullptr);
    Game::Stop();
    return isGood ? 0 : 1;
}
