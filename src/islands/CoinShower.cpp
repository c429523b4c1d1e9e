/*
 * Flies coins in an arch from this object to a ship. Pay gives waiting coins a ship and staggered
 * starts; EachFrame moves them, and landing clears the ship, which frees the coin for another
 * payment.
 */
#include "islands/CoinShower.h"

#include "net/pools/PoolHubLocal.h"
#include "presentation/audio/SoundFacade.h"
#include "runtime/core/Time.h"
#include "ships/ActorVisualBoat.h"

DESCRIBE(CoinShower, Component, _coinsEach, _seconds, _apart, _arch)

void CoinShower::OnCreation() {
    for (Transform* const coin : transform().Children()) {
        coin->Object().SetActive(false);
        _coins.emplace_back().body = coin;
    }
}

void CoinShower::Pay(ActorVisualBoat& ship) {
    Coin* last = nullptr;
    int count = 0;
    for (Coin& coin : _coins) {
        // Coins under way are passed over, so payments in quick succession may get fewer, or none.
        if (coin.to || count >= _coinsEach) continue;
        // With the defaults the third coin starts at -0.12 seconds, and the offsets run -1.4,
        // -0.7, 0, 0.7, 1.4, then repeat.
        coin = {coin.body, ship, -_apart * float(count), 0.7f * float(count % 5 - 2)};
        ++count;
        last = &coin;
    }
    if (last) last->isLast = true;
}

void CoinShower::EachFrame() {
    for (Coin& coin : _coins)
        if (coin.to) Fly(coin);
        else if (coin.body->Object().IsActiveSelf()) coin.body->Object().SetActive(false);  // its ship is gone
}

void CoinShower::Fly(Coin& coin) const {
    coin.time += Time::Delta();
    const float share = coin.time / _seconds;
    // Read anew in each frame, so that the coin follows a moving ship. Halfway there the sine is 1
    // and the arch at its full height.
    const Vec3 end = coin.to->_pTargetPos();
    coin.body->Object().SetActive(share > 0 && share < 1);
    if (share < 1) {
        const Vec3 begin = transform().Position(), aside = Cross(Vec3::Up(), end - begin).Normalised() * coin.aside;
        coin.body->SetPosition(Lerp(begin, end, Clamp01(share)) +
                               (Vec3::Up() * _arch + aside) * std::sin(Clamp01(share) * Pi));
        coin.body->SetRotation(Quat::FromEuler({share * 700, share * 400, 0}));
        return;
    }
    if (coin.to->_pIsPlayer()) SoundFacade::PlayOneShotSFX("GAME_COIN_DROP", end);
    if (coin.isLast) PoolHubLocal::ShowEffect(ePooledTypeLocal::FX_PICKUP_COLLECT_CHEST_SEA, end);
    coin.to = nullptr;
}
