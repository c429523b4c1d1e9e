// What stands in the player's way, in shares of the time: call Look in every frame. Most of it counts while somebody fires
// at him; an opponent under a button or the map always does.
#pragma once

#include <algorithm>
#include <map>
#include <string>

#include "runtime/core/Maths.h"
#include "runtime/core/Referable.h"

class ActorLogicBoat;
class Camera;

class Sight : public Referable {
public:
    Sight();
    ~Sight() override;
    void Look();

    double _pSeconds() const { return _looks * STEP; }  // of fights
    float _pOwnUnderText() const { return Share(_underText, _looks); }
    float _pOpponentsUnderButtons() const { return Share(_underButtons, _watched); }
    float _pOpponentsUnderMap() const { return Share(_underMap, _watched); }
    float _pOpponentsBehindGlass() const { return Share(_behindGlass, _watched); }  // of buttons, and in reach
    float _pAttackersOffScreen() const { return Share(_offScreen, _attackers); }
    float _pRestless() const { return Share(_restless, _looks); }  // the own ship grows or shrinks visibly
    std::string Tell() const;

private:
    static constexpr double STEP = 0.1;      // seconds between two looks
    static constexpr double REMEMBERED = 3;  // seconds after a hit
    static float Share(int part, int all) { return all ? float(part) / float(all) : 0; }

    void OnDamage(float amount, int actor, int damager);
    void LookForTexts(const Camera& camera, const ActorLogicBoat& own);
    void LookUnderButtons(const Camera& camera, const ActorLogicBoat& own);
    void LookForAttackers(const Camera& camera, const ActorLogicBoat& own);
    void LookAtSize(const Camera& camera, const ActorLogicBoat& own);
    void LookAtBars(const ActorLogicBoat& own);
    void LookAtSigns();
    void LookAtCompany(const Camera& camera, const ActorLogicBoat& own);

    // For how many looks something was so, and how many in a row at most.
    struct Spell {
        int all = 0, now = 0, longest = 0;
        void Count(bool isSo) {
            all += isSo;
            now = isSo ? now + 1 : 0;
            longest = std::max(longest, now);
        }
    };

    double _next = 0;
    std::map<int, double> _hits;  // when each ship hit the player's last
    float _distance = 0;          // of the camera from the own ship, at the last look
    int _watched = 0, _underButtons = 0, _underMap = 0, _behindGlass = 0;  // looks at all, also in peace
    int _looks = 0, _underText = 0, _restless = 0, _attackers = 0, _offScreen = 0;
    std::map<int, bool> _areBelow;  // the bars near the player, by their ships
    std::map<int, Vec2> _places;    // likewise, seen from them
    int _barJumps = 0, _barsUnseen = 0;
    int _bars = 0, _barMoves = 0, _ownBarMoves = 0, _barsOnOthers = 0;
    Spell _ownBarOnOther, _ownBarOnOwn, _oneShape, _alongside;  // the player's bar and his ship, whoever else is there
    Spell _barOnBar, _labelOnSign, _barAstray;
    std::map<std::string, int> _inTheWay;  // texts and buttons
};
