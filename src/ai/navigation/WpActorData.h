// Who walks over islands: how large each kind is, and how far it jumps and falls. Maps are made for one of them.
#pragma once

#include <string>
#include <vector>

#include "runtime/core/DataAsset.h"
#include "runtime/core/Maths.h"

// Metres.
struct WpActor {
    DESCRIBED(WpActor)

    std::string _name = "Default";
    int _sectorsForValidEdge = 5;  // of eight: in so many directions there must be ground round a place to stand on
    float _radiusActor = 0.3f, _heightActor = 0.7f;
    float _distJumpMaxVert = 1, _distJumpMaxHoriz = 1.5f;
    float _distFallMax = 2;
    float _radiusWpMax = 1.2f;
    float _slopeMaxDeg = 45;
    int _layerMask = 1;  // of what stops it, and what it stands on
    Colour _colour = {1, 1, 1, 1};
};

class WpActorData : public DataAsset {
    DESCRIBED(WpActorData)
public:
    static constexpr const char* DATA_NAME_DEFAULT = "WpActorData";

    const std::vector<WpActor>& _pActors() const { return _actors; }
    const WpActor* GetActorDataByIdName(const std::string& name) const;  // or none
    const WpActor* GetActorDataByIndex(int index) const;                 // or none
    void BankActorTypeData(const WpActor& actorType);                    // tools: in place of the one of that name

    // The game's own; none when it is missing.
    static WpActorData* Get() { return Resources::Load<WpActorData>(DATA_NAME_DEFAULT); }

private:
    std::vector<WpActor> _actors;  // authored
};
