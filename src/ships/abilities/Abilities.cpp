// What each ability does. Most of the effects live in the ships: see what asks HasAbilityTypeActive.
#include "ai/BrainBoat.h"
#include "ai/KnowledgeSystemBoat.h"
#include "engine/core/PlaneExtensions.h"
#include "match/ControllerGameRules.h"
#include "match/ControllerPowerUps.h"
#include "presentation/audio/SoundFacade.h"
#include "progression/GlobalDefines.h"
#include "runtime/core/SceneObject.h"
#include "runtime/physics/Physics.h"
#include "ships/ActorDataBoat.h"
#include "ships/ActorLogicBoat.h"
#include "ships/ActorMessagesBoat.h"
#include "ships/ActorVisualBoat.h"
#include "ships/abilities/AbilityInGame.h"

namespace {

void Tell(const ActorLogicBoat& ship, eSyncDataBoat what, std::optional<int> idTarget = {}) {
    if (ship._pActorMsgsBoat()) ship._pActorMsgsBoat()->RegisterSyncableDataChange(int(what), true, idTarget);
}
void PlayAtShip(const ActorLogicBoat& ship, const char* sound) {
    if (SoundFacade::_pExists() && ship._pIsInCameraViewPart())
        SoundFacade::_pInstance()->PlayOneShotSFX(sound, ship.transform());
}
bool IsFoe(const ActorLogicBoat& ship, const ActorLogicBoat& other) {
    return other._pIsAlive() && other._pAllegiance() != ship._pAllegiance() &&
           !other._pActorDataBoat()->CheckFlagBoat(eBoatFlags::DIVING);
}

// ---- on the own ship ----

class AbilityBattenDown : public AbilityActive {
    using AbilityActive::AbilityActive;
    void Begin() override {
        Ship()._pHealth(Ship()._pHealth() + Ship()._pHealthMax() * _pData()->_pUniqueData());
        Ship().ShowHealing();
        PlayAtShip(Ship(), "GAME_ABILITY_BATTENDOWN");
    }
};

class AbilityHeaveHo : public AbilityActive {
    using AbilityActive::AbilityActive;
    void Begin() override { PlayAtShip(Ship(), "GAME_ABILITY_HEAVEHO"); }
};

class AbilityLetLoose : public AbilityActive {
    using AbilityActive::AbilityActive;
    static constexpr float TIME_BETWEEN_FIRE = 0.2f;  // seconds

    float _pTimeActive() const override {
        const bool isRanked = ControllerGameRules::_pInstance()->_pCurrentGameMode() == eGameModes::RANKED_MODE;
        return isRanked && Ship()._pPowerUps() ? Ship()._pPowerUps()->_pTimeRampage() : AbilityActive::_pTimeActive();
    }
    void Begin() override {
        _timeTillFire = 0;
        _side = eBoatSides::PORT;
    }
    void Work() override {
        _timeTillFire -= FrameTime();
        if (_timeTillFire > 0) return;
        _timeTillFire = TIME_BETWEEN_FIRE;
        Ship().FireRandomHeaveHoCannon(_side);
        _side = _side == eBoatSides::PORT ? eBoatSides::STARBOARD : eBoatSides::PORT;
    }

    float _timeTillFire = 0;
    eBoatSides _side = eBoatSides::PORT;
};

// Balls of others fly over it.
class AbilityDiveDiveDive : public AbilityActive {
    using AbilityActive::AbilityActive;
    void Begin() override { Ship().Object().Layer = GlobalDefines::LAYER_SUBMARINE; }
    void End() override { Ship().Object().Layer = GlobalDefines::LAYER_BOAT; }
};

class AbilitySirenScream : public AbilityActive {
    using AbilityActive::AbilityActive;
    void Begin() override {
        Tell(Ship(), eSyncDataBoat::SCREAMED);
        if (Ship()._pActorVisBoat()) Ship()._pActorVisBoat()->OnSirenScream();
    }
};

class AbilityTurret : public AbilityActive {
    using AbilityActive::AbilityActive;
    void Begin() override {
        Tell(Ship(), eSyncDataBoat::SPAWN_TURRET);
        if (Ship()._pActorVisBoat()) Ship()._pActorVisBoat()->SpawnTurret(true);
    }
};

// ---- at the ship that the captain is after ----

class AbilityTargeted : public AbilityActive {
public:
    using Show = void (*)(ActorVisualBoat& ship, int idTarget);

    AbilityTargeted(eAbility type, eSyncDataBoat event, Show show) : AbilityActive(type), _event(event), _show(show) {}

private:
    bool Prepare() override {
        const BrainBoat* const brain = Ship()._pBrainBoat();
        if (!brain || !brain->_pHasTargetValid()) return false;
        const TargetInfo& info = brain->_pTargetInfo();
        const auto* const target = dynamic_cast<const ActorLogicBoat*>(info._actorTarget.Get());
        if (!target || info._distToTarget > _pData()->_pUniqueData()) return false;
        _idTarget = target->_pIdActor();
        return true;
    }
    void Begin() override {
        Tell(Ship(), _event, _idTarget);
        if (Ship()._pActorVisBoat()) _show(*Ship()._pActorVisBoat(), _idTarget);
    }
    // These two cool down at once.
    float _pTimeActive() const override {
        const bool isInstant = _pType() == eAbility::SOUND_WAVES || _pType() == eAbility::METEOR_SHOWER;
        return isInstant ? 0 : AbilityActive::_pTimeActive();
    }

    eSyncDataBoat _event;
    Show _show;
    int _idTarget = -1;
};

// ---- tied to another ship ----

class AbilityLinked : public AbilityActive {
protected:
    using Show = void (ActorVisualBoat::*)(int idTarget);

    AbilityLinked(eAbility type, eSyncDataBoat event, Show show) : AbilityActive(type), _event(event), _show(show) {}

    float Range() const { return _pData()->_pUniqueData(); }
    virtual bool CanLink(const ActorLogicBoat& other) const = 0;
    std::vector<ActorBoatInRange> ShipsByDistance() const {
        auto found = ActorDataBoat::GetAllBoatsWithinRange(Ship()._pPosition(), Range(), true, {Ship()._pIdActor()});
        SortNearestFirst(found);
        return found;
    }
    template <class Ships>
    bool LinkFirst(const Ships& ships) {
        for (const ActorBoatInRange& near : ships) {
            if (!near._actorLogicBoat || !CanLink(*near._actorLogicBoat)) continue;
            _target = near._actorLogicBoat;
            return true;
        }
        return false;
    }

    // One that ends at once is never tied.
    void Begin() override {
        if (_pIsActive()) Link(_target->_pIdActor());
    }
    void End() override { Link(-1); }

    Ref<ActorLogicBoat> _target;

private:
    void Link(int idTarget) {
        Tell(Ship(), _event, idTarget);
        if (Ship()._pActorVisBoat()) (Ship()._pActorVisBoat()->*_show)(idTarget);
    }

    eSyncDataBoat _event;
    Show _show;
};

// The farthest victim: it has the longest way to sail out of reach.
class AbilityLifeSteal : public AbilityLinked {
public:
    explicit AbilityLifeSteal(eAbility type)
        : AbilityLinked(type, eSyncDataBoat::LIFESTEAL_TARGET_ID, &ActorVisualBoat::OnLifeStealTargetChange) {}

private:
    bool CanLink(const ActorLogicBoat& other) const override {
        return IsFoe(Ship(), other) && !other._pIsImmuneToDamage();
    }
    bool Prepare() override {
        auto found = ShipsByDistance();
        std::reverse(found.begin(), found.end());
        return LinkFirst(found);
    }
    void Work() override {
        if (!_target || !_target->_pIsInUse() || !CanLink(*_target) ||
            Extensions::DistXZSqr(*_target, Ship()) >= Range() * Range())
            Deactivate();
    }
};

class AbilityWeighAnchor : public AbilityLinked {
public:
    explicit AbilityWeighAnchor(eAbility type)
        : AbilityLinked(type, eSyncDataBoat::WEIGH_ANCHOR_TARGET_ID, &ActorVisualBoat::OnWeighAnchorTargetSet) {}

private:
    // No island may lie between.
    bool CanLink(const ActorLogicBoat& other) const override {
        if (!IsFoe(Ship(), other) || !other._pIsTargetable()) return false;
        if (Ship()._pAssignedToBotUser() && other._pActorDataBoat()->_pIsZombie()) return false;
        const Vec3 way = other._pTargetPos() - Ship()._pTargetPos();
        return !Physics::Ray(Ship()._pTargetPos(), way.Normalised(), way.Length(), GlobalDefines::LAYERMASK_ISLANDS,
                             Triggers::Ignore);
    }
    bool Prepare() override { return LinkFirst(ShipsByDistance()); }
};

// ---- always at work ----

class AbilityShipShape : public AbilityPassive {
    using AbilityPassive::AbilityPassive;
    static constexpr float TIME_BETWEEN_HEAL = 1;  // seconds

    void Tick() override {
        if (!_pValidToRun()) return;
        _timeTillHeal -= FrameTime();
        if (_timeTillHeal > 0) return;
        _timeTillHeal = TIME_BETWEEN_HEAL;
        Ship()._pHealth(Ship()._pHealth() + Ship()._pHealthMax() * _pData()->_pUniqueData());
    }

    float _timeTillHeal = 0;
};

class AbilityDragonsBreath : public AbilityPassive {
    using AbilityPassive::AbilityPassive;

    void Tick() override {
        if (!_pValidToRun()) return;
        if (_timeTillBreath > 0) _timeTillBreath -= FrameTime();
        const KnowledgeSystemBoat* const knowledge =
            Ship()._pBrainBoat() ? Ship()._pBrainBoat()->_pKnowledgeBoat() : nullptr;
        if (_timeTillBreath > 0 || !knowledge || !knowledge->_pHasBowThreat()) return;
        _timeTillBreath = _pData()->_pUniqueData2();
        Tell(Ship(), eSyncDataBoat::ENGAGED_DRAGONS_BREATH);
        if (Ship()._pActorVisBoat()) Ship()._pActorVisBoat()->OnEngagedDragonsBreath();
        for (const ActorProjectInRange& near : knowledge->_pAllActorsVisibleFromBow()) {
            const ActorLogicProject* const actor = near._actorLogicProject.Get();
            if (actor && actor->_pActorMessages() && actor->_pAllegiance() != Ship()._pAllegiance() &&
                !actor->_pIsImmuneToDamage())
                actor->_pActorMessages()->MessageSend_AllInstances_TakeDamage(
                    _pData()->_pUniqueData(), Ship()._pIdActor(), int(eDamageTypeProject::GAS));
        }
    }

    float _timeTillBreath = 0;
};

template <class T>
std::unique_ptr<AbilityInGame> Make(eAbility type) {
    return std::make_unique<T>(type);
}
template <eSyncDataBoat Event, void (*Show)(ActorVisualBoat&, int)>
std::unique_ptr<AbilityInGame> MakeTargeted(eAbility type) {
    return std::make_unique<AbilityTargeted>(type, Event, Show);
}

}  // namespace

std::unique_ptr<AbilityInGame> AbilityInGame::InstantiateAbilityInstanceByType(eAbility type) {
    using enum eSyncDataBoat;
    // By eAbility.
    static constexpr std::unique_ptr<AbilityInGame> (*KINDS[])(eAbility) = {
        Make<AbilityBattenDown>,
        Make<AbilityHeaveHo>,
        Make<AbilityLetLoose>,
        Make<AbilityShipShape>,
        Make<AbilityPassive>,  // REINFORCE_HULL
        Make<AbilityPassive>,  // AGAINST_THE_WIND
        Make<AbilityPassive>,  // NO_PREY_NO_PAY
        Make<AbilityDiveDiveDive>,
        Make<AbilityActive>,  // TELL_TALE
        MakeTargeted<SPLINTER_SHOT_ID, [](ActorVisualBoat& ship, int target) { ship.OnSplinterShotRequest(target); }>,
        Make<AbilityDragonsBreath>,
        MakeTargeted<BLUNDERBUSS_SHOT_ID,
                     [](ActorVisualBoat& ship, int target) { ship.OnAbilityBlunderBussFire(target); }>,
        MakeTargeted<BADEMEDICINE_SHOT_ID,
                     [](ActorVisualBoat& ship, int target) {
                         ship.OnAbilityCannonShotRequest(target, eAbility::BAD_MEDICINE);
                     }>,
        MakeTargeted<BURNEM_SHOT_ID, [](ActorVisualBoat& ship,
                                        int target) { ship.OnAbilityCannonShotRequest(target, eAbility::BURN_EM); }>,
        Make<AbilitySirenScream>,
        Make<AbilityLifeSteal>,
        Make<AbilityWeighAnchor>,
        Make<AbilityTurret>,
        MakeTargeted<METEOR_CALL, [](ActorVisualBoat& ship, int target) { ship.OnMetorCallRequest(target); }>,
        Make<AbilityActive>,   // BANANAGEDDON
        Make<AbilityPassive>,  // SAIL_HO
    };
    static_assert(std::size(KINDS) == size_t(eAbility::NUM_ABILITIES));
    if (size_t(type) < std::size(KINDS)) return KINDS[size_t(type)](type);
    Log::Warning("AbilityInGame - ability type unknown on instantate request: " + ToText(type));
    return nullptr;
}
