/*
 * Keeps the kinds of walkers in one list; lookups return pointers into it, which a newly added
 * kind can leave dangling.
 */
#include "ai/navigation/WpActorData.h"

#include <algorithm>

DESCRIBE(WpActor, void, _name, _sectorsForValidEdge, _radiusActor, _heightActor, _distJumpMaxVert, _distJumpMaxHoriz,
         _distFallMax, _radiusWpMax, _slopeMaxDeg, _layerMask, _colour)
DESCRIBE(WpActorData, DataAsset, _actors)

const WpActor* WpActorData::GetActorDataByIdName(const std::string& name) const {
    const auto found = std::ranges::find(_actors, name, &WpActor::_name);
    return found == _actors.end() ? nullptr : &*found;
}
const WpActor* WpActorData::GetActorDataByIndex(int index) const {
    return index >= 0 && size_t(index) < _actors.size() ? &_actors[size_t(index)] : nullptr;
}

void WpActorData::BankActorTypeData(const WpActor& actorType) {
    // The name is the key: a known kind is overwritten in place, so indices stay as they are.
    const auto known = std::ranges::find(_actors, actorType._name, &WpActor::_name);
    if (known == _actors.end()) _actors.push_back(actorType);
    else *known = actorType;
}
