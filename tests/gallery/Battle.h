// A battle of 16 ships that sail and fire by themselves, made from what the game can show. It repeats from its seed.
#pragma once

#include <string>
#include <vector>

#include "runtime/core/Component.h"
#include "runtime/core/Maths.h"

class BattleShip;

class Battle : public Component {
    DESCRIBED(Battle)
public:
    void OnCreation() override;
    void EachFrame() override;

    const std::vector<Ref<BattleShip>>& Ships() const { return _ships; }
    const std::string& Story() const { return _story; }  // every hit so far, with the places of both ships
    // The nearest place where that ship touches neither land nor others.
    Vec3 FreePlace(const BattleShip& ship, Vec3 place) const;
    void Show(const char* effect, Vec3 place, Quat turn = {}, SceneObject* parent = nullptr);
    void Tell(const BattleShip& from, const BattleShip& hit);

private:
    std::vector<Ref<BattleShip>> _ships;
    std::vector<Ref<SceneObject>> _effects;
    std::string _story;
};

class BattleShip : public Component {
    DESCRIBED(BattleShip)
public:
    void EachFrame() override;
    void TakeHit(const BattleShip& from);
    bool IsAfloat() const { return _health > 0; }

    Ref<Battle> battle;
    int number = 0;

private:
    const BattleShip* Nearest() const;
    void Steer(const BattleShip* enemy);
    void Fire(const BattleShip& enemy);
    void Explode();
    void Sink();
    void ReturnToSea();

    float _speed = 4, _lean = 0, _reload = 0, _sunk = 0;
    int _health = 5;
    bool _burns = false;
};

// A ball on its way.
class BattleShot : public Component {
    DESCRIBED(BattleShot)
public:
    void EachFrame() override;

    Ref<BattleShip> from;
    Vec3 velocity;
};

// Looks at its ship from above and behind, as the player does.
class BattleView : public Component {
    DESCRIBED(BattleView)
public:
    void AfterEachFrame() override;

private:
    float _back = 11, _height = 9.5f, _pitch = 34;
    int _ship = 0;
    float _yaw = 0;
    bool _isThere = false;
};
