#include "debug/draw/Gizmos.h"

#include "debug/draw/DebugDraw.h"
#include "debug/draw/NavigationGizmos.h"
#include "hazards/Env_Tornado.h"
#include "islands/LandingArea.h"
#include "islands/hopper/ActorDataIslandHopper.h"
#include "islands/hopper/ActorLogicIslandHopper.h"
#include "islands/hopper/CharacterController.h"
#include "race/StartingGrid.h"
#include "race/TrackPath.h"
#include "race/runner/CharacterFoot.h"

DESCRIBE(Gizmos, Component)

namespace {

constexpr Colour RED{1, 0, 0}, GREEN{0, 1, 0}, BLUE{0.2f, 0.4f, 1};

template <class... Args, class... Given>
void Draw(void (*shape)(Args...), Given&&... arguments) {
    DebugDraw::_setOverrideDrawLineFunc(DebugDraw::EDrawLineFunc::Gizmos);
    shape(std::forward<Given>(arguments)...);
}
void DrawBall(Vec3 place, float radius, Colour colour) { Draw(&DebugDraw::DrawBall, place, radius, colour); }

void DrawLandings() {
    for (const LandingArea* area : SceneObject::FindAll<LandingArea>()) {
        for (const Vec2 place : {Vec2{1, 0}, Vec2{0, 0}}) DrawBall(area->GetSpawnLocation(place), 0.25f, BLUE);
        for (const Vec2 place : {Vec2{0, 1}, Vec2{0.5f, 0.5f}, Vec2{1, 1}})
            DrawBall(area->GetSpawnLocation(place), 0.25f, GREEN);
    }
}

void DrawWhirls() {
    for (const Env_Tornado* whirl : SceneObject::FindAll<Env_Tornado>())
        for (const auto& [radius, colour] :
             {std::pair(whirl->_pAoeRadiusMin(), RED), std::pair(whirl->_pAoeRadiusMax(), GREEN)})
            Draw(&DebugDraw::DrawCircleXZ, whirl->transform().Position(), radius, 1, colour, nullptr);
}

void DrawSticks() {
    for (const auto& pirate : ActorDataIslandHopper::_pListIslandHoppers()) {
        const CharacterController* const input = pirate->_pInput();
        if (!input) continue;
        const Vec3 from = pirate->_pPosition() + Vec3::Up();
        const Vec2 stick = input->_pWorldSpaceJoystick();
        Draw(&DebugDraw::DrawLine, from, from + Vec3{stick.x, 0, stick.y} * 2, GREEN);
    }
}

void DrawRace() {
    constexpr float STEP = 0.25f;  // of the way from one waypoint to the next
    for (const TrackPath* path : SceneObject::FindAll<TrackPath>())
        for (float at = 0; at < path->_pMaxPos(); at += STEP)
            Draw(&DebugDraw::DrawLine, path->EvaluatePosition(at), path->EvaluatePosition(at + STEP), GREEN);
    for (const CharacterFoot* foot : SceneObject::FindAll<CharacterFoot>())
        Draw(&DebugDraw::DrawLine, foot->_pPosRay(),
             foot->_pPosRay() - Vec3::Up() * CharacterFoot::GROUNDED_RAY_DISTANCE, GREEN);
    if (!StartingGrid::_pExists()) return;
    for (int i = 0; const auto spot = StartingGrid::_pInstance()->GetSpawnPointFromPlayerIndex(i); ++i) {
        DrawBall(spot->Position(), 0.2f, BLUE);
        Draw(&DebugDraw::DrawLine, spot->Position(), spot->Position() + spot->Forward(), BLUE);
    }
}

}  // namespace

void Gizmos::EachFrame() {
    if (!DebugDraw::ShowsGizmos) return;
    DrawLandings();
    DrawWhirls();
    DrawSticks();
    DrawRace();
    NavigationGizmos::Draw();
}
