// What the camera looks at beside the player's ship.
#include "actors/ActorDataBase.h"
#include "actors/ActorLogicProject.h"
#include "match/cameras/CamModShipFollow.h"
#include "match/cameras/TowardsOthers.h"
#include "presentation/camera/ControllerCamera.h"
#include "ships/ActorDataBoat.h"
#include "ships/ActorLogicBoat.h"
#include "ships/SeaMatch.h"
#include "weather/ControllerBattleArea.h"

Vec3 CamModShipFollow::Lean() const {
    const Vec3 towardsOthers = MoveTowards(Vec3(), TowardsOthers(*_targetActor, _leanRange, _southCounts), _leanMost);
    const float towardsOthersShare = towardsOthers.Length() / std::max(_leanMost, 0.1f);

    const float speed =
        Clamp01(_targetActor->_pVelocity().Length() / std::max(_targetActor->_pActorData()->_pSpeedMax(), 1.f));
    const float alone = 1 - Clamp01(towardsOthersShare);
    Vec3 lean = towardsOthers + _targetActor->_pForward() * (_leanAhead * speed * alone * alone);
    if (lean.z < 0) lean.z *= _leanSouth;

    // Never away from who fires from out in the storm.
    const Vec3 calm = TowardsCalm();
    const float awayFromOthers = Clamp01(-Dot(towardsOthers, calm.Normalised()) / std::max(_leanMost, 0.1f) * 2);
    lean += calm * (1 - awayFromOthers);

    lean.z = std::max(lean.z, -_leanSouthMost);
    lean.x += PastButtons(lean);
    return InViewOfLastFoe(lean);
}

std::vector<Vec3> CamModShipFollow::WaysToFoes(float range) const {
    std::vector<Vec3> ways;
    for (const Ref<ActorLogicBoat>& foe : ActorDataBoat::FindFoesNear(*_targetActor, range))
        ways.push_back(foe->_pPosition() - _targetActor->_pPosition());
    return ways;
}

// Ships that fight side by side are seen from near by, unless somebody farther off may fire, too. One sees less far to
// the south, and counters stand in the north.
float CamModShipFollow::Closeness() const {
    constexpr float Reach = 42, Wide = 27, Close = 15, South = 0.8f, North = 0.3f;  // metres; shares
    float farthest = 0;
    for (const Vec3 way : WaysToFoes(Reach))
        farthest = std::max(farthest, way.Length() + std::max(-way.z * South, way.z * North));
    return farthest > 0 ? Clamp01((Wide - farthest) / (Wide - Close)) : 0;
}

// From shortly before the edge on; the farther out the ship is, the more.
Vec3 CamModShipFollow::TowardsCalm() const {
    constexpr float Before = 14, Beyond = 10;  // metres
    const SeaRules* const rules = SeaMatch::_pRules();
    if (!rules || !rules->_pRuleData()._pIsBoundaryPain || !ControllerBattleArea::_pExists()) return {};
    const ControllerBattleArea& area = *ControllerBattleArea::_pInstance();
    const Vec3 place = _targetActor->_pPosition();
    // The last ring is so small that one sees most of it, and its middle is where the others are.
    if (IsInLastRing()) return MoveTowards(Vec3(), -place * _leanToMiddle, _leanCalm * 1.3f);
    const float edge = area._pWillSoonReach(place) ? area._pRadiusNext() : area._pSizeCurrent();
    return -place.Normalised() * (_leanCalm * Clamp01((place.Length() - edge + Before) / (Before + Beyond)));
}

// So far east that opponents come out from under the fire buttons, as far as the ship itself and the opponent next to it
// stay well in the picture. Who is far beyond the guns' reach doesn't count yet.
float CamModShipFollow::PastButtons(Vec3 lean) const {
    constexpr float Near = 30, Reach = 38, North = 1, South = 6, Most = 14, West = 18;  // metres
    Vec3 next;
    float nearest = Reach, past = 0;
    for (const Vec3 way : WaysToFoes(Reach)) {
        const Vec3 place = way - lean;
        const float below = Clamp01((-place.z - North) / (South - North));
        const float counts = Clamp01((Reach - way.Length()) / (Reach - Near));
        past = std::max(past, Clamp(place.x - _freeEast, 0, Most) * below * counts);
        if (way.Length() < nearest) nearest = way.Length(), next = way;
    }
    return std::min(past, std::max(West + std::min(next.x, 0.f) - lean.x, 0.f));
}

// The last opponent stays in the picture as long as the player's own ship does, too.
Vec3 CamModShipFollow::InViewOfLastFoe(Vec3 lean) const {
    constexpr float Far = 60, Aside = 24, North = 11, South = 12;  // metres; what is free of counters and buttons
    const ActorLogicBoat* const last = ActorDataBoat::FindLastOpponent(*_targetActor);
    const Vec3 way = last ? last->_pPosition() - _targetActor->_pPosition() : Vec3();
    if (!last || !last->_pIsTargetable() || way.Length() > Far) return lean;
    const auto fit = [](float wanted, float foe, float low, float high) {
        return Clamp(Clamp(wanted, foe - high, foe + low), -high, low);
    };
    return {fit(lean.x, way.x, Aside, Aside), 0, fit(lean.z, way.z, South, North)};
}
