// A ring in the water beside an island in which ships sell their chests.
#pragma once

#include <optional>
#include <vector>

#include "runtime/core/SceneObject.h"

class ActorVisualBoat;
class CoinShower;
class ParticleSystem;
class SphereCollider;

// The ship sells; the shop shows it. With a sphere as trigger, on the layer "ShipTrigger".
class ControllerIslandShop : public Component {
    DESCRIBED(ControllerIslandShop)
public:
    static constexpr float TIME_DELAY_INTRA = 0.5f;  // seconds from one chest to the next

    // So many chests fly from the ship to the shop.
    void SetUpSalesProcedureWithBoat(ActorVisualBoat& ship, int numChests);

    // Those on their way.
    struct Sale {
        Vec3 from, to;
        std::optional<Vec3> chest;  // none: it is still aboard
    };
    std::vector<Sale> _pSales() const;

    void OnCreation() override;
    void OnActivation() override;
    void EachFrame() override;
    void OnDestruction() override;

private:
    // One chest on its way.
    class ScheduledCashIn {
    public:
        static constexpr float TIME_FLIGHT = 1.5f, SPEED_SCALE = 3, ARCH_HEIGHT = 6;  // seconds, a second, metres

        ScheduledCashIn(ActorVisualBoat& ship, float delay, Vec3 end, const Ref<CoinShower>& pay);
        bool UpdateCashIn();  // false: it is over
        void ShutDown();
        bool _pPlayerCashIn() const { return _localPlayer; }
        Sale _pSale() const;

    private:
        bool TakeOff();
        void Arrive() const;

        bool _localPlayer;
        float _delay, _timerActive = 0;  // seconds
        Ref<ActorVisualBoat> _boatOrigin;
        Ref<SceneObject> _goChest;
        Ref<CoinShower> _pay;
        Vec3 _posStart, _posEnd;
    };

    void UpdateRings();
    void CheckRules();

    // Authored.
    Ref<SceneObject> _goRoot;  // switched off where nobody goes ashore
    Ref<Transform> _markerCashIn;
    float _particleActiveScaleFactor = 19.23f, _particleOurterScaleFactor = 19.56f;  // metres of radius for size 1
    Ref<ParticleSystem> _fxOuterRing, _fxOuterActive, _fxInnerRing;
    Ref<CoinShower> _pay;  // for each chest; may be missing

    std::vector<ScheduledCashIn> _cashIns;
    Ref<SphereCollider> _collider;
    bool _isShowingFx = false, _hasCheckedRules = false;
};
