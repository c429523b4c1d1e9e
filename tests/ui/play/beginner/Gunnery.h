// What became of the balls that the player has fired, and of the broadsides whose side glowed when they left.
#pragma once

#include <map>
#include <string>
#include <vector>

class ActorLogicBoat;
class ActorLogicProjectile;

class Gunnery {
public:
    Gunnery();

    void Look();  // each frame
    std::string Tell() const;

private:
    struct Broadside {
        double at;
        bool isPort, isPromised, isAbeam, isWarned;
        int balls = 0, hits = 0;
    };

    size_t FindBroadside(const ActorLogicBoat& own, bool isPort);
    void LookForIce(const ActorLogicBoat& own);

    std::map<const ActorLogicProjectile*, bool> _flies;
    std::map<const ActorLogicProjectile*, size_t> _broadsideOf;
    std::vector<Broadside> _broadsides;
    size_t _lastToHit = 0;
    int _fired = 0, _hit = 0;
    bool _isFrozen = false, _seesIce = false;
    int _frozen = 0, _unwarned = 0, _gone = 0;
    double _begin, _first = 0;  // Time::Now(), seconds after that
};
