#include "ui/hud/HUDPlight.h"

#include "actors/MatchDisplay.h"
#include "engine/core/ViewExtensions.h"
#include "net/UserData.h"
#include "presentation/localisation/LocalisationFacade.h"
#include "progression/Ability.h"
#include "progression/GameData.h"
#include "progression/Harm.h"
#include "progression/PowerUp.h"
#include "runtime/core/Time.h"
#include "ships/ActorDataBoat.h"
#include "ships/ActorLogicBoat.h"
#include "ships/Menace.h"
#include "ships/shots/NetworkCannonBallSeeker.h"

DESCRIBE(HUDPlight, Component, _group, _plate, _picture, _name, _goNext, _pictureNext)

void HUDPlight::OnActivation() {
    _plights.clear();
    _isIceExplained = false;
    _group->SetAlpha(0);
    NetworkCannonBallSeeker::_OnMeteorAtPlayer.Add(this, &HUDPlight::OnMeteor);
    Menace::_OnPlayerInRing.Add(this, &HUDPlight::OnRing);
}
void HUDPlight::OnDeactivation() {
    NetworkCannonBallSeeker::_OnMeteorAtPlayer.Remove(this, &HUDPlight::OnMeteor);
    Menace::_OnPlayerInRing.Remove(this, &HUDPlight::OnRing);
}

void HUDPlight::OnMeteor() { Tell(Kind::COMES, eAbility::METEOR_SHOWER, TIME_METEOR); }
void HUDPlight::OnRing(eAbility trick, float time) { Tell(time > 0 ? Kind::COMES : Kind::HURTS, trick, time); }

void HUDPlight::EachFrame() {
    for (Plight& plight : _plights) plight.left -= Time::Delta(), plight.age += Time::Delta();
    if (const ActorLogicBoat* const ship = ActorDataBoat::FindLocalPlayerBoat(); ship && ship->_pIsAlive()) Look(*ship);
    else _plights.clear();
    std::erase_if(_plights, [](const Plight& plight) { return plight.left <= 0 && plight.age >= TIME_TO_READ; });
    const auto urgency = [](const Plight& plight) {
        return std::pair(plight.kind, plight.kind == Kind::COMES ? plight.left : -plight.left);
    };
    std::ranges::stable_sort(_plights, {}, urgency);
    if (_pIsShown()) Show();
    const float shown = MoveTowards(_group->Alpha(), _pIsShown() ? 1 : 0, Time::Delta() / FADE_DURATION);
    _group->SetAlpha(shown);
    transform().SetLocalScale(Vec3::One() * Lerp(1.6f, 1, shown));  // it slams down on the ship
}

void HUDPlight::Look(const ActorLogicBoat& ship) {
    using enum eBoatFlags;
    const auto has = [&](eBoatFlags flag) { return ship._pActorDataBoat()->CheckFlagBoat(flag); };
    const auto tell = [&](Kind kind, ePowerUp type, const std::string& by = "", int count = 0) {
        const PowerUp& powerUp = PowerUpCatalogue::Of(type);
        Tell(kind, powerUp._icon, by.empty() ? powerUp._pNameLocalised() : by, 0, count);
    };
    if (ship._pKnockbackPos() != Vec3()) {
        if (ship._pKnockbackBy() == eAbility::NONE) tell(Kind::SHOVES, ePowerUp::PUSHBACK);
        else Tell(Kind::HOLDS, ship._pKnockbackBy());
    }
    if (has(FROZEN)) {  // the picture and the ice say what it is; short words leave the fight to be seen
        const ActorLogicBoat* const by = ActorDataBoat::FindActorLogicBoat(ship._pFrozenBy());
        const UserData* const captain = by ? by->_pActorDataBoat()->_pUserData() : nullptr;
        tell(Kind::HOLDS, ePowerUp::ICE, captain ? captain->_pNickName() : "", int(std::ceil(ship._pSecondsFrozen())));
        if (captain && !std::exchange(_isIceExplained, true)) ExplainIce();
    }
    if (has(ASLEEP)) Tell(Kind::HOLDS, eAbility::TELL_TALE);
    if (has(ROCKING_OUT)) Tell(Kind::HOLDS, eAbility::SOUND_WAVES);
    if (has(TAKEN_MEDICINE)) Tell(Kind::HURTS, eAbility::BAD_MEDICINE);
    if (has(BURNING_DOT)) Tell(Kind::HURTS, eAbility::BURN_EM);
    else if (ship._pIsSufferingDotDamage()) Tell(Kind::HURTS, eAbility::BANANAGEDDON);
    const eHarm last = ship._pWounds()._pLast();
    const bool isToldAbove = last == eHarm::BURN_EM || last == eHarm::BANANAGEDDON;
    if (const Harm& harm = HarmCatalogue::Of(last); !isToldAbove && !harm._nameLocKey.empty())
        Tell(Kind::HAS_HIT, harm._icon, harm._pNameLocalised());
}

// He has time to read now.
void HUDPlight::ExplainIce() {
    const std::string name = PowerUpCatalogue::Of(ePowerUp::ICE)._pNameLocalised();
    MatchDisplay::Get()->ShowWarning(
        "", Format(LocalisationFacade::Instance().GetString("ADVICE.FROZEN"), "<color=#FFC83D>" + name + "</color>"));
}

void HUDPlight::Tell(Kind kind, eAbility ability, float time) {
    if (const Ref<Ability> data = GameData::_pInstance()->GetAbilityDataByInternalId(ability))
        Tell(kind, data->_pHudButton(), data->_pNameLocalised(), time);
}

// Each is told once, as the most urgent thing that it is now.
void HUDPlight::Tell(Kind kind, const Ref<Sprite>& picture, const std::string& name, float time, int count) {
    constexpr float UntilToldAgain = 0.2f;  // seconds
    time = std::max(time, UntilToldAgain);
    const auto known = std::ranges::find(_plights, name, &Plight::name);
    if (known == _plights.end()) return _plights.push_back({kind, picture, name, time, 0, count});
    known->count = count;
    if (known->left > 0 && known->kind < kind) return;
    known->kind = kind;
    known->left = time;
}

void HUDPlight::Show() const {
    const Plight& first = _plights.front();
    Extensions::SetSpriteIfChanged(*_picture, first.picture);
    const std::string text = first.name + (first.count > 0 ? "  " + std::to_string(first.count) : "");
    Extensions::SetTextIfChanged(*_name, text, *_plate);
    Extensions::Show(_goNext, _plights.size() > 1);
    if (_pictureNext && _plights.size() > 1) Extensions::SetSpriteIfChanged(*_pictureNext, _plights[1].picture);
}
