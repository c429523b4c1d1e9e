// All islands and shops of the arena, and how far each is from the player's ship.
#pragma once

#include <limits>
#include <vector>

#include "engine/core/ControllerBase.h"
#include "islands/ControllerIslandHop.h"
#include "islands/ControllerIslandShop.h"

// An island, or a shop, as seen from one place. Distances and directions are those on the sea.
template <class Island>
struct IslandReference {
    IslandReference() = default;
    IslandReference(const Ref<Island>& island, Vec3 from) : _island(island), _posReference(from) {
        if (!island) return;
        _place = PlaceOf(*island, from);
        const Vec3 way{_place.x - from.x, 0, _place.z - from.z};
        _distance = way.Length();
        _dirFlat = way.Normalised();
    }

    Ref<Island> _island;
    float _distance = 0;  // metres
    Vec3 _dirFlat;
    Vec3 _posReference;  // from where it was measured
    Vec3 _place;         // the nearest dock, or the shop

private:
    static Vec3 PlaceOf(const ControllerIslandHop& island, Vec3 from) { return island.GetClosetsDockToPos(from); }
    static Vec3 PlaceOf(const ControllerIslandShop& shop, Vec3) { return shop.transform().Position(); }
};
using IslandDockReference = IslandReference<ControllerIslandHop>;
using IslandShopReference = IslandReference<ControllerIslandShop>;

// One in every arena. It finds islands that are not there yet, too, but only shops that are open.
class IslandData : public ControllerBase<IslandData> {
    DESCRIBED(IslandData)
public:
    using Islands = std::vector<Ref<ControllerIslandHop>>;

    // A locked island stays in the lists.
    const Islands& _pTreasureIslands() const { return _islandsTreasure; }
    const Islands& _pChestIslands() const { return _islandsChest; }
    const std::vector<Ref<ControllerIslandShop>>& _pShops() const { return _islandsShop; }

    // The nearest to the player's ship. Without one: no island, farther away than anything.
    const IslandDockReference& _pClosestTreasureToPlayer() const { return First(_islandDataTreasure); }
    const IslandDockReference& _pClosestChestToPlayer() const { return First(_islandDataChest); }
    const IslandShopReference& _pClosestShopToPlayer() const { return First(_islandDataShop); }
    Vec3 _pPosOfClosestTreasureDockToPlayer() const { return _pClosestTreasureToPlayer()._place; }
    Vec3 _pPosClosestIslandShopToPlayer() const { return _pClosestShopToPlayer()._place; }

    // All of them, the nearest first.
    const std::vector<IslandDockReference>& _pIslandDataTreasures() const { return _islandDataTreasure; }
    const std::vector<IslandDockReference>& _pIslandDataChests() const { return _islandDataChest; }
    const std::vector<IslandShopReference>& _pIslandDataShops() const { return _islandDataShop; }

    void OnActivation() override;
    void EachPhysicsStep() override;

private:
    template <class Island>
    static const IslandReference<Island>& First(const std::vector<IslandReference<Island>>& islands) {
        static const IslandReference<Island> none = [] {
            IslandReference<Island> far;
            far._distance = std::numeric_limits<float>::max();
            far._dirFlat = Vec3::Forward();
            return far;
        }();
        return islands.empty() ? none : islands.front();
    }

    Islands _islandsTreasure, _islandsChest;
    std::vector<Ref<ControllerIslandShop>> _islandsShop;
    // The nearest first, as the player's last ship saw them.
    std::vector<IslandDockReference> _islandDataTreasure, _islandDataChest;
    std::vector<IslandShopReference> _islandDataShop;
};
