// What can be collected in one place: an island, say.
#pragma once

#include "ships/pickups/PickupBase.h"

class ActorLogicIslandHopper;

class ControllerPickupsInArea : public Component {
    DESCRIBED(ControllerPickupsInArea)
public:
    struct PickupTypeAndWeight {
        DESCRIBED(PickupTypeAndWeight)

        ePickupType _type = ePickupType::NUM_PICKUPS;
        float _weight = 1;
    };
    using Choice = std::vector<PickupTypeAndWeight>;

    // In one place, and perhaps again after it has been collected.
    struct PickupTracker {
        DESCRIBED(PickupTracker)

        Choice _types;
        Ref<Transform> _transSpawn;
        bool _respawn = false;
        float _timeBeforeReSpawn = 0;  // seconds

        float _timerRespawn = 0;
        Ref<PickupBase> _pickupIngame;
    };
    // In many places, once; each further group a second later.
    struct PickupsUntracked {
        DESCRIBED(PickupsUntracked)

        Choice _types;
        std::vector<Ref<Transform>> _locations;  // their children are the places
    };

    // Active and ready to be set up; none when the pool has none.
    static PickupBase* TakeFromPool(ePooledTypeLocal pool);
    static PickupBase* GetInstanceOfType(ePickupType type);
    static PickupBase* PlaceFreeChest(Vec3 position);  // on the water, of no area
    static constexpr int MOST_FREE_CHESTS = 32;
    // By weight; NUM_PICKUPS: none.
    static ePickupType ChooseType(const Choice& types);

    static const std::vector<Ref<ControllerPickupsInArea>>& _pAll() { return _all; }  // set up; some may be gone
    static ControllerPickupsInArea* Find(int idController);                           // or none

    int _pIdController() const { return _idController; }  // -1: messages don't reach it
    void _pIdController(int id) { _idController = id; }

    void SetUpForUse();
    void ShutDown();
    void ResetChestPickup();
    void ResetUntrackedPickups();
    void PlaceSeaChest(Vec3 position) { PlaceChest(ePickupType::CHEST_SEA, position); }
    void PlaceLandChest(Vec3 position) { PlaceChest(ePickupType::CHEST_ISLAND, position); }

    bool _pHasChestOnIsland() const;  // also in the hands of a pirate there
    bool HasHopperCollectableChest() const;
    bool _pIsChestOnWater() const;
    bool _pIsChestCollected() const;
    Ref<Transform> _pTransChest() const;
    const Ref<Transform>& _pTransChestSpawn() const { return _transChestSpawn; }  // none: no chest on land
    const std::vector<PickupTracker>& _pPickupsTracked() const { return _pickupsTracked; }
    const std::vector<PickupsUntracked>& _pPickupsUntracked() const { return _pickupsUnTracked; }
    const Ref<PickupBase>& _pChest() const { return _pickupChest; }
    int _pActorIdCurrentChestOwnerHopper() const;  // -1: none
    // What the room remembers of the chest, for those who come late: "" while it lies where it began.
    std::string ChestState() const;

    void EachFrame() override;
    void OnDestruction() override { ShutDown(); }

private:
    void ReturnUntrackedPickups();
    void PlaceChest(ePickupType type, Vec3 position);
    const ActorLogicIslandHopper* ChestsPirate() const;
    void ForgetCarrier();
    void TakeChest(ePickupType type, Vec3 position, Quat rotation);
    void Track(PickupTracker& tracker);
    PickupBase* Place(const Choice& types, const Transform& place, float delay);

    int _idController = -1;  // authored, as all of these
    std::vector<PickupsUntracked> _pickupsUnTracked;
    std::vector<PickupTracker> _pickupsTracked;
    Ref<Transform> _transChestSpawn;  // none: no chest on land

    static inline std::vector<Ref<ControllerPickupsInArea>> _all;

    bool _setUpForUse = false;
    std::vector<Ref<PickupBase>> _pickupsUntrackedInPlay;
    Ref<PickupBase> _pickupChest;
};
