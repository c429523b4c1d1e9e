/*
 * Draws path searches and level grids for the current frame, and keeps nothing between calls. Draw
 * looks up the testers, tools and maps in the scene and checks their own flags; DrawSearch and
 * DrawMap then do the work. The ColourOf overloads turn link types, states of a search and steps
 * in height into colours.
 */
#include "debug/draw/NavigationGizmos.h"

#include "ai/navigation/LevelMap.h"
#include "ai/navigation/PathFindTester.h"
#include "ai/navigation/WpTestingTool.h"
#include "debug/draw/DebugDraw.h"

namespace {

constexpr Colour WHITE{1, 1, 1}, RED{1, 0, 0}, YELLOW{1, 0.92f, 0.02f}, GREEN{0, 1, 0}, CYAN{0, 1, 1}, MAGENTA{1, 0, 1};

// ---- searches ----

Colour ColourOf(eLinkType type) {
    switch (type) {
        case eLinkType::DROP: return {0.2f, 1, 1};
        case eLinkType::FALL: return {0.5f, 0.7f, 1};
        case eLinkType::JUMP: return {1, 0.4f, 0.4f};
        case eLinkType::CROUCH: return {1, 1, 0.5f};
        default: return {0.6f, 1, 0.6f};
    }
}
// The order of the tests decides: a plot that is both a dead end and backtracked is red. MayLookOn
// is asked only about a plot with neither mark.
Colour ColourOf(const PathPlot& plot) {
    if (plot._deadEnd) return RED;
    if (plot._backTracked) return YELLOW;
    return PathFinderInDir::MayLookOn(plot) ? GREEN : CYAN;
}

void DrawSearch(const PathFinder& finder, bool showsProcess, bool showsPath) {
    constexpr float Radius = 0.25f;  // metres
    const bool isFound = finder._pHasFoundDestination();
    // A working search needs showsProcess; one that has stopped needs both a found destination and
    // showsPath. A search that ended without success therefore draws nothing, whatever the flags.
    if (finder._pIsWorking() ? !showsProcess : !isFound || !showsPath) return;
    for (const Vec3 end : {finder._pPosStart(), finder._pPosDestination()}) DebugDraw::DrawBall(end, Radius, MAGENTA);
    DebugDraw::DrawLine(finder._pPosStart(), finder._pPosDestination(), MAGENTA);
    // The path may be null: then the loop ends at once, and only the two ends and the line between
    // them are seen.
    for (size_t i = 0; finder._pPath() && i < finder._pPath()->_pCount(); ++i) {
        const PathPlot& plot = (*finder._pPath())[i];
        // A found way is followed along _next, an unfinished one back along _prev. A plot without
        // such a neighbour gets its ball but no line.
        const PathPlot* const other = isFound ? plot._next : plot._prev;
        DebugDraw::DrawBall(plot._posWorld, Radius, isFound ? WHITE : ColourOf(plot));
        if (other)
            DebugDraw::DrawLine(plot._posWorld, other->_posWorld,
                                isFound ? ColourOf(other->_linkType) : ColourOf(plot));
    }
}

// ---- grids ----

Colour ColourOf(const LinkData& link, float highestStep) {
    if (link._jumpLink) return MAGENTA;
    // With a highest step of 2, a link that rises by 1 is half way from green to yellow, and one
    // that falls by 1 half way to cyan. Where the highest step is 0 the link is plain green, which
    // also avoids dividing by zero.
    return highestStep > 0 ? Lerp(GREEN, link._yDiff > 0 ? YELLOW : CYAN, std::abs(link._yDiff) / highestStep) : GREEN;
}

// Links go half the way: from the other side may lead one of another kind, or none.
void DrawMap(const LevelMap& map) {
    constexpr float Radius = 0.225f;  // metres
    for (const PosData* const position : map._pPositions()) {
        const Vec3 place = position->_posRunTime;
        DebugDraw::DrawBall(place, Radius, GREEN);
        if (map._showCoOrds) DebugDraw::DrawText(place, Format("{0}, {1}", position->_pos.x, position->_pos.z), WHITE);
        for (const auto& links : position->_links)
            for (const LinkData& link : links)
                DebugDraw::DrawLine(place, (place + link._posDataLinkedTo->_posRunTime) / 2,
                                    ColourOf(link, map._pVerticalStepMax()));
    }
}

}  // namespace

void NavigationGizmos::Draw() {
    for (const PathFindTester* const tester : SceneObject::FindAll<PathFindTester>())
        DrawSearch(tester->_pPathFinder(), tester->_renderProcess, tester->_renderPath);
    for (const WpTestingTool* const tool : SceneObject::FindAll<WpTestingTool>())
        if (tool->_debugRender) DrawSearch(tool->_pPathFinder(), tool->_renderProcess, tool->_renderPath);
    for (const LevelMap* const map : SceneObject::FindAll<LevelMap>())
        if (map->_showMap) DrawMap(*map);
}
