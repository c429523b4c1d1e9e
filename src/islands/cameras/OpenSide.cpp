#include "islands/cameras/OpenSide.h"

#include "progression/GlobalDefines.h"
#include "runtime/core/Time.h"
#include "runtime/physics/Physics.h"

// All round, beginning with that way. A pole hides nobody, and before a rock's edge there is some room.
std::array<bool, OpenSide::SIDES> OpenSide::Look(Vec3 head, Vec3 way) {
    std::array<bool, SIDES> isHit{}, isRock{}, isOpen{};
    const auto at = [](const std::array<bool, SIDES>& all, int side) { return all[size_t((side + SIDES) % SIDES)]; };
    for (int i = 0; i < SIDES; ++i) {
        const Vec3 tried = Quat::About(Vec3::Up(), float(i) * STEP) * way;
        isHit[size_t(i)] = Physics::Ray(head, tried.Normalised(), tried.Length(),
                                        uint32_t(GlobalDefines::LAYERMASK_GROUND_CHECK), Triggers::Ignore)
                               .has_value();
    }
    for (int i = 0; i < SIDES; ++i) isRock[size_t(i)] = at(isHit, i) && (at(isHit, i - 1) || at(isHit, i + 1));
    for (int i = 0; i < SIDES; ++i) isOpen[size_t(i)] = !at(isRock, i - 1) && !at(isRock, i) && !at(isRock, i + 1);
    return isOpen;
}

// How far to turn. It never goes past a rock: rather the other way round, or not all the way. Before the middle of a rock
// both ways are as long, and it keeps to the one that it has begun.
float OpenSide::Goal(const std::array<bool, SIDES>& isOpen, float wanted) const {
    const float first = wanted < 0 ? -1.f : 1.f;
    const auto at = [&](float turn) {
        const int side = int(std::lround(turn / STEP)) % SIDES;
        return isOpen[size_t((side + SIDES) % SIDES)];
    };
    for (const float turn : {wanted, wanted - first * 360}) {
        bool isFree = at(turn);
        for (float on = 0; isFree && on < std::abs(turn); on += STEP) isFree = at(std::copysign(on, turn));
        if (isFree) return turn;
    }
    const float begun = _speed != 0 ? std::copysign(1.f, _speed) : first;
    for (float turn = 0; turn <= 180; turn += STEP)
        for (const float way : {begun, -begun})
            if (at(way * turn)) return way * turn;
    return wanted;
}

Vec3 OpenSide::Swing(Vec3 head, Vec3 eye) {
    constexpr float Fastest = 82, Acceleration = 400, Haste = 4;  // degrees a second, each second; a second
    const Vec3 way = eye - head;
    const float wanted = std::atan2(way.x, way.z) / DegreesToRadians;
    const bool begins = _time < 0;
    const float seconds = float(Time::Now() - std::exchange(_time, Time::Now()));
    if (begins) _side = wanted, _speed = 0;
    const float off = DeltaAngle(_side, wanted);
    const float turn = Goal(Look(head, Quat::About(Vec3::Up(), -off) * way), off);
    if (begins) _side += turn;
    else {
        _speed = MoveTowards(_speed, Clamp(turn * Haste, -Fastest, Fastest), Acceleration * seconds);
        _side += _speed * seconds;
    }
    return head + Quat::About(Vec3::Up(), DeltaAngle(wanted, _side)) * way;
}
