#include "ui/hud/HUDAside.h"

#include "engine/core/ViewExtensions.h"
#include "ships/ActorDataBoat.h"
#include "ships/ActorLogicBoat.h"

DESCRIBE(HUDAside, Component, _words, _text, _powerUp)

void HUDAside::Tell(Line line) { (line.isWarning ? _nextWarning : _next) = std::move(line); }

// Whoever can't move has no use for them now.
void HUDAside::ForgetPowerUps() {
    if (_next && _next->powerUp != ePowerUp::NUM_POWERUPS) _next.reset();
    if (_shown.powerUp != ePowerUp::NUM_POWERUPS) Object().SetActive(false);
}

void HUDAside::GoOn() {
    constexpr eBoatFlags Held = eBoatFlags::FROZEN | eBoatFlags::ASLEEP | eBoatFlags::ROCKING_OUT;
    const ActorLogicBoat* const ship = ActorDataBoat::FindLocalPlayerBoat();
    if (ship && ship->_pActorDataBoat()->CheckFlagBoat(Held)) ForgetPowerUps();
    if (IsWarning()) return;
    std::optional<Line>& next = _nextWarning ? _nextWarning : _next;
    if (next) Show(*std::exchange(next, {}));
}

// Who had hardly begun to read a warning sees it again.
void HUDAside::MakeWay() {
    if (IsWarning() && !_nextWarning && _words->Current()->NormalisedTime() < 0.5f) _nextWarning = _shown;
    Object().SetActive(false);
}

void HUDAside::Forget() {
    _next.reset();
    _nextWarning.reset();
    Object().SetActive(false);
}

void HUDAside::Show(const Line& line) {
    _shown = line;
    Extensions::SetTextIfChanged(*_text, line.text);
    Object().SetActive(true);
    _words->Stop();
    _words->Play("Line");
    if (line.powerUp == ePowerUp::NUM_POWERUPS) return _powerUp->HideTile();
    constexpr float beside = 52;  // units from the first letter to the middle of the icon
    const Vec3 place = _powerUp->transform().LocalPosition();
    _powerUp->transform().SetLocalPosition({-_text->TextSize().x / 2 - beside, place.y, place.z});
    _powerUp->_pId(line.powerUp);
    _powerUp->ShowTile();
    _powerUp->SetLevel(line.level);
}
