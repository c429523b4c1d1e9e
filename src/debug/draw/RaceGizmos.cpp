/*
 * Draws the course of a race, its props, the runners' feet and two cameras for the current frame.
 * Draw calls one function after another; each looks up its objects in the scene or through their
 * single instance, and keeps nothing. Many lines go through DrawTo, whose ball marks the end and
 * so the direction. Waypoint markers and cameras also need their own _renderDebugInfo, while the
 * other parts have no switch here.
 */
#include "debug/draw/RaceGizmos.h"

#include "debug/draw/DebugDraw.h"
#include "race/StartingGrid.h"
#include "race/TrackPath.h"
#include "race/WayPointPlot.h"
#include "race/WayPointPlotter.h"
#include "race/cameras/IslandRaceFollowCam.h"
#include "race/cameras/IslandRaceSpecterCam.h"
#include "race/props/BallSpawner.h"
#include "race/props/Spring.h"
#include "race/runner/CharacterFoot.h"
#include "runtime/physics/Collider.h"

namespace {

constexpr Colour WHITE{1, 1, 1}, GREY{0.5f, 0.5f, 0.5f}, RED{1, 0, 0}, GREEN{0, 1, 0}, BLUE{0.2f, 0.4f, 1},
    YELLOW{1, 0.92f, 0.02f}, CYAN{0, 1, 1}, MAGENTA{1, 0, 1};
constexpr Colour LIGHT_RED{1, 0.6f, 0.6f}, LIGHT_GREEN{0.6f, 1, 0.6f}, LIGHT_CYAN{0.7f, 1, 1};

void DrawTo(Vec3 from, Vec3 to, Colour colour, float radius = 1) {
    DebugDraw::DrawLine(from, to, colour);
    DebugDraw::DrawBall(to, radius, colour);
}

// ---- the course ----

void DrawPaths() {
    constexpr float STEP = 0.25f;  // of the way from one waypoint to the next
    // Cuts the curve into straight pieces: a _pMaxPos of 2 gives eight, which start at 0, 0.25 and
    // so on up to 1.75. A quarter is exact in binary, so the sum does not drift and the last piece
    // ends at 2.
    for (const TrackPath* path : SceneObject::FindAll<TrackPath>())
        for (float at = 0; at < path->_pMaxPos(); at += STEP)
            DebugDraw::DrawLine(path->EvaluatePosition(at), path->EvaluatePosition(at + STEP), GREEN);
}

void DrawStart() {
    if (!StartingGrid::_pExists()) return;
    // There is no count to ask for: the loop ends at the first index that has no spawn point. The
    // ball lies on the spot itself, and the line reaches one unit ahead of it to show which way it
    // faces.
    for (int i = 0; const auto spot = StartingGrid::_pInstance()->GetSpawnPointFromPlayerIndex(i); ++i)
        DrawTo(spot->Position() + spot->Forward(), spot->Position(), BLUE, 0.2f);
}

void DrawMarker(const WayPointPlot& marker, const WayPointPlot& before) {
    const Transform& middle = marker.transform();
    DrawTo(before.transform().Position(), middle.Position(), CYAN);
    DrawTo(middle.Position(), middle.Position() + middle.Up() * 4, GREEN, 0.5f);
    DrawTo(middle.Position(), middle.Position() + middle.Forward() * 4, BLUE, 0.5f);
    // Pointers to the getters let one body serve both sides, and ask the same bound of this marker
    // and of the one before. Each side gets a line across from the middle and one along the edge.
    for (const auto& [bound, colour] :
         {std::pair(&WayPointPlot::_pTransRightBound, RED), {&WayPointPlot::_pTransLeftBound, YELLOW}}) {
        const Vec3 edge = (marker.*bound)().Position();
        DrawTo(middle.Position(), edge, colour);
        DebugDraw::DrawLine((before.*bound)().Position(), edge, colour);
    }
}
void DrawMarkers() {
    for (const WayPointPlotter* plotter : SceneObject::FindAll<WayPointPlotter>()) {
        const std::vector<WayPointPlot*> markers = plotter->Object().GetAllBelow<WayPointPlot>();
        // The first marker is paired with itself, so its lines from the one before have no length;
        // after that, marker 3 is paired with marker 2. The order in which GetAllBelow returns
        // them is thus the order in which the course is joined up.
        for (size_t i = 0; plotter->_renderDebugInfo && i < markers.size(); ++i)
            DrawMarker(*markers[i], *markers[i > 0 ? i - 1 : 0]);
    }
}

// ---- on it ----

void DrawProps() {
    for (const BallSpawner* spawner : SceneObject::FindAll<BallSpawner>()) {
        const auto [begin, end] = spawner->_pWay();
        DebugDraw::DrawBall(begin, spawner->_pBallRadius(), RED);
        DebugDraw::DrawBall(end, spawner->_pBallRadius(), GREEN);
    }
    for (const Spring* spring : SceneObject::FindAll<Spring>())
        if (const auto* const shape = spring->Object().Get<Collider>()) {
            // The top of the box is its centre plus half its height: a centre at 1 with a half
            // size of 0.5 gives 1.5. The line rises from there by the spring's height; a spring
            // without a collider is passed over.
            const Vec3 top = shape->WorldBox().centre + Vec3::Up() * shape->WorldBox().halfSizes.y;
            DebugDraw::DrawLine(top, top + Vec3::Up() * spring->_pHeight(), GREEN);
        }
}

void DrawFeet() {
    for (const CharacterFoot* foot : SceneObject::FindAll<CharacterFoot>())
        DebugDraw::DrawLine(foot->_pPosRay(), foot->_pPosRay() - Vec3::Up() * CharacterFoot::GROUNDED_RAY_DISTANCE,
                            GREEN);
}

// ---- cameras ----

void Draw(const IslandRaceFollowCam& camera) {
    const Vec3 eye = camera._pPosCamera();
    DebugDraw::DrawBall(eye, 1, RED);
    // This line and the one between the two look-at points show how far the camera lags: they
    // shrink to nothing as the actual values reach the desired ones.
    DrawTo(eye, camera._pPosDesired(), LIGHT_RED);
    DrawTo(eye, camera._pPosLookAtActual(), GREEN);
    DrawTo(camera._pPosLookAtActual(), camera._pPosLookAtDesired(), LIGHT_GREEN);
    const TrackDataCollector* const track = camera.Tracker();
    // Without a tracker the camera's own lines, drawn above, still stand.
    if (!track) return;
    DebugDraw::DrawBall(track->_pPosTrackSpline(), 1, LIGHT_CYAN);
    DrawTo(track->_pPosTrackSpline(), track->_pPosTrackSpline() + track->_pDirTrackSpline() * 5, LIGHT_CYAN);
}

void Draw(const IslandRaceSpecterCam& camera) {
    constexpr float LINE_LENGTH = 10;  // metres
    const Vec3 goal = camera._pPosLookAtDesired(), along = camera._pDirTrack();
    DebugDraw::DrawBall(goal, 1, GREY);
    // The first pair fixes the type of the list, so the others can be bare braces. The blue way is
    // the track's direction laid level, so it parts from the cyan one where the track climbs or
    // falls.
    for (const auto& [way, colour] : {std::pair(along, CYAN),
                                      {Vec3{along.x, 0, along.z}.Normalised(), BLUE},
                                      {camera._pDirTrackRight(), RED},
                                      {Vec3::Up(), GREEN}})
        DebugDraw::DrawLine(goal, goal + way * LINE_LENGTH, colour);
    DrawTo(goal, camera._pPosLookAtActual(), WHITE);
    DrawTo(goal, camera._pPosDesired(), LIGHT_RED);
    DebugDraw::DrawLine(camera._pPosDesired(), camera._pPosCamera(), LIGHT_RED);
    DebugDraw::DrawBall(camera._pPosCamera(), 1, RED);
    // The racer's position is asked for only when there is a racer to track.
    if (camera._pHasRacerToTrack()) DrawTo(goal, camera._pPosRacer(), MAGENTA);
}

template <class Cam>
void DrawCamera() {
    // _pExists has to be tested before _pInstance is used. The type of the camera then picks the
    // Draw overload.
    if (Cam::_pExists() && Cam::_pInstance()->_renderDebugInfo) Draw(*Cam::_pInstance());
}

}  // namespace

void RaceGizmos::Draw() {
    DrawPaths();
    DrawStart();
    DrawMarkers();
    DrawProps();
    DrawFeet();
    DrawCamera<IslandRaceFollowCam>();
    DrawCamera<IslandRaceSpecterCam>();
}
