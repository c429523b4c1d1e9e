// A ship's values and state, and searches among all ships.
#pragma once

#include <map>

#include "actors/ActorDataProject.h"
#include "actors/ActorRegistry.h"

class Ability;
class ActorLogicBoat;
enum class eAbility;

// What all machines know of a ship beside its place and health. The owner sets them; they travel as one number.
enum class eBoatFlags {
    DAMAGED = 1 << 0,
    SHOW_DIRECTION_MARKER = 1 << 1,
    HAS_INPUT_DIRECTION = 1 << 2,
    HULL_REINFORCED = 1 << 3,
    PASSIVE_HEALING = 1 << 4,
    IMMUNE_TO_WIND = 1 << 5,
    SPEED_BOOST = 1 << 6,
    FAST_LOCK_ON = 1 << 7,
    OUT_OF_BOUNDS = 1 << 8,
    COULD_FIRE_IF_WANTED = 1 << 9,  // unused
    DOCKED_WITH_ISLAND = 1 << 10,
    HAS_CTF_FLAG = 1 << 11,  // or the skull
    IS_ZOMBIE = 1 << 12,     // stays when the ship comes back
    DIVING = 1 << 13,
    TELLING_TALL_TALE = 1 << 14,
    ASLEEP = 1 << 15,
    ROCKING_OUT = 1 << 16,
    TAKEN_MEDICINE = 1 << 17,
    BURNING_DOT = 1 << 18,
    BANANAGEDDON = 1 << 19,
    CAN_ISLAND_HOP = 1 << 20,
    HOPPER_ACTIVE = 1 << 21,  // its pirate is ashore
    SINKING = 1 << 22,
    HOPPER_FLYING = 1 << 23,
    FROZEN = 1 << 24
};
constexpr eBoatFlags operator|(eBoatFlags a, eBoatFlags b) { return eBoatFlags(int(a) | int(b)); }

struct ActorBoatInRange : ActorProjectInRange {
    ActorBoatInRange() = default;
    ActorBoatInRange(ActorLogicBoat* ship, float dist, Vec3 dirFromPosToThis, eBoatSides sideOfBoat);

    Ref<ActorLogicBoat> _actorLogicBoat;
};

class ActorDataBoat : public ActorDataProject {
    DESCRIBED(ActorDataBoat)
public:
    // ---- all ships, also those that wait in a pool, in the order of their creation ----

    static const std::vector<Ref<ActorLogicBoat>>& _pListBoats() { return _actorLogicBoats._pAll(); }
    static ActorLogicBoat* FindActorLogicBoat(int idActor);  // or none
    static ActorLogicBoat* FindLocalPlayerBoat();            // or none
    static std::map<int, float> GetAllBoatsHealth();         // by the id of their users

    // Ships afloat whose target point is not farther than that; flat: whatever their height. In the order of the list.
    static std::vector<ActorBoatInRange> GetAllBoatsWithinRange(Vec3 pos, float range, bool flatRange,
                                                                std::initializer_list<int> exclusions = {});
    // Each ship in use that reaches into that sphere, among the first so many colliders there: 16 at most.
    static std::vector<Ref<ActorLogicBoat>> GetBoatsTouching(Vec3 place, float radius, size_t mostColliders = 16);
    // Of those that can be aimed at.
    static std::optional<ActorBoatInRange> GetNearestBoatToPos(Vec3 pos, std::initializer_list<int> exclusions = {});

    // ---- its state ----

    int _pFlagsBoat() const { return _flagsBoat; }
    void _pFlagsBoat(int value);                                                  // as it came from the owner
    bool CheckFlagBoat(eBoatFlags flag) const { return _flagsBoat & int(flag); }  // any of them
    void SetFlagBoat(eBoatFlags flag, bool set);                                  // and tells the other machines
    void ToggleFlagBoat(eBoatFlags flag) { _pFlagsBoat(_flagsBoat ^ int(flag)); }
    void ClearFlags() override;  // the actor's, too

    bool _pIsZombie() const { return CheckFlagBoat(eBoatFlags::IS_ZOMBIE); }
    int _pTeamId() const;  // -1 without a user
    float _pDistanceTraveled() const { return _distanceTraveled; }
    void _pDistanceTraveled(float metres) { _distanceTraveled = metres; }

    // ---- its values: with the loadout of its user, abilities at work and power-ups ----

    UserData* _pUserData() const override { return ActorDataProject::_pUserData(); }
    void _pUserData(UserData* value) override;  // reckons the loadout's stats in
    float _pHealthMax() const override;
    float _pSpeedMax() const override;  // metres a second
    float _pAcceleration() const override { return _acceleration * _agility; }
    float _pDeceleration() const override { return _deceleration * _agility; }
    float _pAngVelDeg() const override { return _angVelDeg * _agility; }
    float _pDamagePerProjectile() const;
    float _pTimeFireCool() const;                                                // seconds between broadsides
    float _pTimeFireCharge() const { return _timeFireCharge * SightsFactor(); }  // seconds in the sights before one

    const std::string& _pInternalId() const { return _internalId; }
    float _pSphereCastRadius() const { return _sphereCastRadius; }
    const std::string& _pAmbientAudio() const { return _ambientAudio; }

    // ---- what ships near by do to it ----

    bool AreWeInRangeOfATallTale() const;
    // How many poison it; and who is the nearest of them, when there is one.
    int AreWeInRangeOfABananageddon(int& idOfDamageCredit) const;

    void OnCreation() override;
    void OnDestruction() override;

private:
    static bool HasAnyShip(eBoatFlags flag);
    const Ability* Active(eAbility type) const;  // none: it is not at work on this ship
    float SightsFactor() const;
    // Ships of others near by that are at it; the nearest one's id is told, when there is one.
    int CountOthersAtIt(eBoatFlags flag, eAbility ability, int& idNearest) const;

    // Authored.
    float _timeFireCool = 0, _timeFireCharge = 0;  // seconds
    float _damagePerBall = 0;
    std::string _internalId;      // of its record in the game data, such as "Ship00_DeadReconing"
    float _sphereCastRadius = 0;  // metres, about the hull
    std::string _ambientAudio;    // the sound group that its player hears all the time

    float _agility = 1, _healthAdded = 0, _damageAdded = 0;  // by the stats of its user's loadout
    int _flagsBoat = 0;
    float _distanceTraveled = 0;  // metres that the player's statistics don't hold yet
    Ref<ActorLogicBoat> _actorLogicBoat;

    static inline ActorRegistry<ActorLogicBoat, ActorBoatInRange> _actorLogicBoats;
    static inline std::optional<int> _flagsOfAll;  // together; reckoned anew after a change
};
