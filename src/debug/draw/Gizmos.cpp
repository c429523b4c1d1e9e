/*
 * Draws shapes each frame for landing areas, tornadoes and the sticks of pirates, then calls
 * NavigationGizmos and RaceGizmos. EachFrame is the common gate: while DebugDraw::ShowsGizmos is
 * off, none of them is called. The shapes of this file pass through Draw, which selects the Gizmos
 * line function before it calls the shape.
 */
#include "debug/draw/Gizmos.h"

#include "debug/draw/DebugDraw.h"
#include "debug/draw/NavigationGizmos.h"
#include "debug/draw/RaceGizmos.h"
#include "hazards/Env_Tornado.h"
#include "islands/LandingArea.h"
#include "islands/hopper/ActorDataIslandHopper.h"
#include "islands/hopper/ActorLogicIslandHopper.h"
#include "islands/hopper/CharacterController.h"

DESCRIBE(Gizmos, Component)

namespace {

constexpr Colour RED{1, 0, 0}, GREEN{0, 1, 0}, BLUE{0.2f, 0.4f, 1};

// Args comes from the shape and Given from the call, so they are deduced apart and a value such as
// nullptr can convert to the parameter's type. A function pointer carries no default arguments:
// each one must be passed.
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

}  // namespace

void Gizmos::EachFrame() {
    if (!DebugDraw::ShowsGizmos) return;
    DrawLandings();
    DrawWhirls();
    DrawSticks();
    NavigationGizmos::Draw();
    RaceGizmos::Draw();
}
