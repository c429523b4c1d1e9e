#include "ui/hud/HUDAside.h"

#include "engine/core/ViewExtensions.h"
#include "runtime/core/Time.h"
#include "ships/ActorDataBoat.h"
#include "ships/ActorLogicBoat.h"
#include "ships/SeaMatch.h"
#include "ui/frontend/ScreenLayerCharacterPopup.h"
#include "weather/ControllerBattleArea.h"

DESCRIBE(HUDAside, Component, _words, _text, _powerUp, _plate)

void HUDAside::Tell(Line line) {
    if (line.isWarning) {
        _nextWarning = std::move(line);
        return;
    }
    if (!line.IsOfPowerUp()) _next.clear();
    _next.push_back(std::move(line));
}

// Whoever can't move has no use for them now, and in the last duel they would lie over the other ship.
void HUDAside::ForgetPowerUps() {
    std::erase_if(_next, &Line::IsOfPowerUp);
    if (_shown.IsOfPowerUp()) Object().SetActive(false);
}

// Who is in the storm has to get out of it, and needn't know more. Who is near it, or will be in it, isn't soothed.
void HUDAside::HeedStorm(const ActorLogicBoat& ship) {
    constexpr float Near = 10;  // metres
    const Vec3 place = ship._pPosition();
    const bool isInStorm = ship._pActorDataBoat()->CheckFlagBoat(eBoatFlags::OUT_OF_BOUNDS);
    const bool isNear =
        ControllerBattleArea::_pIsNear(place, Near) || !ControllerBattleArea::_pIsCalmFor(place, INFINITY);
    const auto isIdle = [&](const Line& line) { return !line.isWarning && (isInStorm || (isNear && line.isSoothing)); };
    std::erase_if(_next, isIdle);
    if (isIdle(_shown)) Object().SetActive(false);
}

void HUDAside::GoOn() {
    constexpr eBoatFlags Held = eBoatFlags::FROZEN | eBoatFlags::ASLEEP | eBoatFlags::ROCKING_OUT;
    const ActorLogicBoat* const ship = ActorDataBoat::FindLocalPlayerBoat();
    const bool isLastDuel =
        ship && SeaMatch::_pGameMode() == eGameModes::RANKED_MODE && ActorDataBoat::FindLastOpponent(*ship);
    if (isLastDuel || (ship && ship->_pActorDataBoat()->CheckFlagBoat(Held))) ForgetPowerUps();
    if (ship) HeedStorm(*ship);
    const auto& speaker = ScreenLayerCharacterPopup::_pInstance();
    if (IsWarning() || (speaker && speaker->_pIsSpeaking())) return;
    if (_nextWarning && _nextWarning->until < Time::Now()) _nextWarning.reset();
    if (_nextWarning) return Show(*std::exchange(_nextWarning, {}));
    if (_next.empty() || !HasBeenRead()) return;
    Show(_next.front());
    _next.pop_front();
}

bool HUDAside::HasBeenRead() const {
    constexpr float Read = 1.5f;  // seconds
    return !Object().IsActive() || !_words->IsPlaying() || _words->Current()->Time() > Read;
}

// Who had hardly begun to read a warning sees it again.
void HUDAside::MakeWay() {
    if (IsWarning() && !_nextWarning && _words->Current()->NormalisedTime() < 0.5f) _nextWarning = _shown;
    Object().SetActive(false);
}

void HUDAside::Forget() {
    _next.clear();
    _nextWarning.reset();
    Object().SetActive(false);
}

// One line is read in passing, two aren't.
void HUDAside::Fit() {
    constexpr float Smallest = 0.8f;
    if (_largest == 0) _largest = _text->FontSize();
    for (const float size : {1.f, 0.9f, Smallest}) {
        _text->SetFontSize(_largest * size);
        if (_text->TextSize().y < 2 * _text->FontSize()) return;
    }
}

void HUDAside::Show(const Line& line) {
    _shown = line;
    Extensions::SetTextIfChanged(*_text, line.text);
    Fit();
    Object().SetActive(true);
    _words->Stop();
    _words->Play("Line");
    constexpr float beside = 56;  // units from the first letter to the middle of the icon
    constexpr Vec2 margins{72, 24};
    const bool hasIcon = line.IsOfPowerUp();
    const Vec2 size = _text->TextSize();
    _plate->SetSize(size + margins + Vec2{hasIcon ? beside : 0, 0});
    _plate->SetAnchoredPosition({hasIcon ? -beside / 2 : 0, _plate->AnchoredPosition().y});
    if (!hasIcon) return _powerUp->HideTile();
    const Vec3 place = _powerUp->transform().LocalPosition();
    _powerUp->transform().SetLocalPosition({-size.x / 2 - beside, place.y, place.z});
    _powerUp->_pId(line.powerUp);
    _powerUp->ShowTile();
    _powerUp->SetLevel(line.level);
}
