/*
 * Shows chests being sold at an island shop: each flies in an arc from the ship to a marker while
 * particle rings call the player. SetUpSalesProcedureWithBoat queues one ScheduledCashIn per chest
 * with growing delays, and EachFrame steps them until each reports that it is over. The flying
 * chest is borrowed from a pool, so ShutDown has to run before an entry is dropped. The match
 * rules are asked for every frame until there are some, and may then switch off the shop's root
 * object.
 */
#include "islands/ControllerIslandShop.h"

#include "islands/CoinShower.h"
#include "net/pools/PoolHubLocal.h"
#include "presentation/audio/SoundFacade.h"
#include "progression/RunningMatch.h"
#include "runtime/core/Log.h"
#include "runtime/core/Time.h"
#include "runtime/physics/SphereCollider.h"
#include "runtime/picture/ParticleSystem.h"
#include "ships/ActorDataBoat.h"
#include "ships/ActorLogicBoat.h"
#include "ships/ActorVisualBoat.h"

DESCRIBE(ControllerIslandShop, Component, _goRoot, _markerCashIn, _particleActiveScaleFactor,
         _particleOurterScaleFactor, _fxOuterRing, _fxOuterActive, _fxInnerRing, _pay)

static void Switch(const Ref<ParticleSystem>& effect, bool on) {
    if (effect && on) effect->Play();
    else if (effect) effect->Stop();
}

// ---- a chest on its way ----

ControllerIslandShop::ScheduledCashIn::ScheduledCashIn(ActorVisualBoat& ship, float delay, Vec3 end,
                                                       const Ref<CoinShower>& pay)
    : _localPlayer(ship._pIsPlayer()), _delay(delay), _boatOrigin(ship), _pay(pay), _posEnd(end) {}

bool ControllerIslandShop::ScheduledCashIn::TakeOff() {
    // Taken at take-off and not when the sale was queued, as the ship may have moved during the
    // delay.
    _posStart = _boatOrigin->_pTargetPos();
    SceneObject* const chest = PoolHubLocal::_pExists() ? PoolHubLocal::_pInstance()->RequestPooledObject(
                                                              ePooledTypeLocal::LOCAL_CHEST_CASHIN, false)
                                                        : nullptr;
    if (!chest) return false;
    _goChest = chest;
    chest->transform().SetLocalScale({});
    chest->SetActive(true);
    SoundFacade::PlayOneShotSFX("GAME_SHOP_CHEST_START", _posStart);
    return true;
}

bool ControllerIslandShop::ScheduledCashIn::UpdateCashIn() {
    // Tested before the delay, so chests still waiting are dropped too when the ship is gone, dead
    // or out of view. They never reach Arrive, so no pay is shown for them.
    if (!_boatOrigin || !_boatOrigin->_pIsAlive() || !_boatOrigin->_pIsInCameraViewPart()) return false;
    if (_delay > 0) {
        _delay -= Time::Delta();
        return true;
    }
    if (!_goChest && !TakeOff()) return false;
    const float share = Clamp01(_timerActive / TIME_FLIGHT);
    Transform& chest = _goChest->transform();
    chest.SetLocalScale(MoveTowards(chest.LocalScale(), Vec3::One(), SPEED_SCALE * Time::Delta()));
    // The sine adds nothing at either end and the full height in the middle: after 0.75 of 1.5
    // seconds share is 0.5, and the chest is 6 metres above the straight line.
    chest.SetPosition(Lerp(_posStart, _posEnd, share) + Vec3::Up() * (std::sin(share * Pi) * ARCH_HEIGHT));
    chest.SetForward(_posEnd - chest.Position());
    if (share >= 1) {
        Arrive();
        return false;
    }
    _timerActive += Time::Delta();
    return true;
}

void ControllerIslandShop::ScheduledCashIn::Arrive() const {
    SoundFacade::PlayOneShotSFX("GAME_SHOP_CHEST_CASHIN", _posEnd);
    PoolHubLocal::ShowEffect(ePooledTypeLocal::FX_PICKUP_COLLECT_CHEST_SEA, _posEnd);
    // _boatOrigin was tested earlier in the same UpdateCashIn call, so it can be used here without
    // another look.
    if (_pay) _pay->Pay(*_boatOrigin);
}

ControllerIslandShop::Sale ControllerIslandShop::ScheduledCashIn::_pSale() const {
    if (_goChest) return {_posStart, _posEnd, _goChest->transform().Position()};
    return {_boatOrigin ? _boatOrigin->_pTargetPos() : _posEnd, _posEnd, {}};
}

void ControllerIslandShop::ScheduledCashIn::ShutDown() {
    // On destruction the pool may already be gone. Clearing the reference makes a second call do
    // nothing.
    if (_goChest && PoolHubLocal::_pExists())
        PoolHubLocal::_pInstance()->ReturnInstance(_goChest->Id(), ePooledTypeLocal::LOCAL_CHEST_CASHIN);
    _goChest = nullptr;
}

// ---- the shop ----

void ControllerIslandShop::OnCreation() { _collider = Object().Get<SphereCollider>(); }

void ControllerIslandShop::OnActivation() {
    _hasCheckedRules = false;
    if (!_collider) return;
    const auto fit = [radius = _collider->Radius()](const Ref<ParticleSystem>& ring, float factor) {
        // A ring of size 1 fits a radius equal to the factor: with 19.23, a radius of 38.46 gives
        // size 2. A radius or factor of 0 or less leaves size 1 and avoids the division.
        if (ring) ring->_startSize = radius > 0 && factor > 0 ? radius / factor : 1;
    };
    fit(_fxOuterActive, _particleActiveScaleFactor);
    fit(_fxOuterRing, _particleOurterScaleFactor);
}

void ControllerIslandShop::OnDestruction() {
    for (ScheduledCashIn& cashIn : _cashIns) cashIn.ShutDown();
}

void ControllerIslandShop::SetUpSalesProcedureWithBoat(ActorVisualBoat& ship, int numChests) {
    if (!_markerCashIn) return Log::Warning("ControllerIslandShop - no cash in trans defined, " + Object().Name, this);
    // The first chest starts at once, the third after 2 * 0.5 = 1 second.
    for (int i = 0; i < numChests; ++i)
        _cashIns.emplace_back(ship, float(i) * TIME_DELAY_INTRA, _markerCashIn->Position(), _pay);
}

std::vector<ControllerIslandShop::Sale> ControllerIslandShop::_pSales() const {
    std::vector<Sale> sales;
    for (const ScheduledCashIn& cashIn : _cashIns) sales.push_back(cashIn._pSale());
    return sales;
}

void ControllerIslandShop::EachFrame() {
    UpdateRings();
    if (!_cashIns.empty()) {
        std::erase_if(_cashIns, [](ScheduledCashIn& cashIn) {
            const bool isOver = !cashIn.UpdateCashIn();
            // ScheduledCashIn has no destructor that gives the chest back, so this must happen
            // before the entry is erased.
            if (isOver) cashIn.ShutDown();
            return isOver;
        });
        if (_cashIns.empty()) Switch(_fxOuterActive, false);
    }
    if (!_hasCheckedRules) CheckRules();
}

// They call the player who has something to sell.
void ControllerIslandShop::UpdateRings() {
    const ActorLogicBoat* const ship = ActorDataBoat::FindLocalPlayerBoat();
    const bool hasChests = ship && ship->_pNumChests() > 0;
    // Stores the new state and compares it with the old one, so the rings are switched only on a
    // change.
    if (hasChests != std::exchange(_isShowingFx, hasChests)) {
        if (!hasChests) Switch(_fxOuterActive, false);
        Switch(_fxOuterRing, hasChests);
        Switch(_fxInnerRing, hasChests);
    }
    // Must follow the switching above: the player's hold may be empty while the chests are still
    // in the air, and the active ring stays on for those.
    if (std::ranges::any_of(_cashIns, &ScheduledCashIn::_pPlayerCashIn)) Switch(_fxOuterActive, true);
}

void ControllerIslandShop::CheckRules() {
    const GameModeData* const rules = RunningMatch::_pRuleData();
    // The flag stays false here, so the next frame asks again.
    if (!rules) return;
    _hasCheckedRules = true;
    if (_goRoot && !rules->_pHasIslandGameplay) _goRoot->SetActive(false);
}
