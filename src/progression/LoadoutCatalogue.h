// The ships and the hands there are, as data assets.
#pragma once

#include "progression/Crew.h"
#include "progression/Ship.h"
#include "runtime/core/DataAsset.h"

// Others rely on the order: bots choose among the first ones.
template <class T>
Ref<T> EntryAt(std::vector<T>& entries, uint32_t index) {
    return index < entries.size() ? Ref<T>(entries[index]) : nullptr;
}

class ShipData : public DataAsset {
    DESCRIBED(ShipData)
public:
    std::vector<Ship>& _pShips() { return _ships; }
    Ref<Ship> GetDataByIndex(uint32_t index) { return EntryAt(_ships, index); }

private:
    std::vector<Ship> _ships;
};

class CrewData : public DataAsset {
    DESCRIBED(CrewData)
public:
    std::vector<Crew>& _pCrews() { return _crews; }
    Ref<Crew> GetDataByIndex(uint32_t index) { return EntryAt(_crews, index); }

private:
    std::vector<Crew> _crews;
};
