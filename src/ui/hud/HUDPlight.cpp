#include "ui/hud/HUDPlight.h"

#include "engine/core/ViewExtensions.h"
#include "progression/Ability.h"
#include "progression/GameData.h"
#include "progression/Harm.h"
#include "progression/PowerUp.h"
#include "runtime/core/Time.h"
#include "ships/ActorDataBoat.h"
#include "ships/ActorLogicBoat.h"
#include "ships/shots/NetworkCannonBallSeeker.h"

DESCRIBE(HUDPlight, Component, _group, _plate, _picture, _name)

void HUDPlight::OnActivation() {
    _left = 0;
    _group->SetAlpha(0);
    NetworkCannonBallSeeker::_OnMeteorAtPlayer.Add(this, &HUDPlight::OnMeteor);
}
void HUDPlight::OnDeactivation() { NetworkCannonBallSeeker::_OnMeteorAtPlayer.Remove(this, &HUDPlight::OnMeteor); }

void HUDPlight::OnMeteor() {
    Tell(eAbility::METEOR_SHOWER);
    _left = TIME_METEOR;
}

void HUDPlight::EachFrame() {
    _left = std::max(_left - Time::Delta(), 0.f);
    if (const ActorLogicBoat* const ship = ActorDataBoat::FindLocalPlayerBoat(); ship && ship->_pIsAlive()) Look(*ship);
    else _left = 0;
    const float shown = MoveTowards(_group->Alpha(), _pIsShown() ? 1 : 0, Time::Delta() / FADE_DURATION);
    _group->SetAlpha(shown);
    transform().SetLocalScale(Vec3::One() * Lerp(1.6f, 1, shown));  // it slams down on the ship
}

// The worst first.
void HUDPlight::Look(const ActorLogicBoat& ship) {
    using enum eBoatFlags;
    const auto has = [&](eBoatFlags flag) { return ship._pActorDataBoat()->CheckFlagBoat(flag); };
    const auto tell = [&](ePowerUp type) {
        const PowerUp& powerUp = PowerUpCatalogue::Of(type);
        Tell(powerUp._icon, powerUp._pNameLocalised());
    };
    if (ship._pKnockbackPos() != Vec3()) {
        if (ship._pKnockbackBy() == eAbility::NONE) tell(ePowerUp::PUSHBACK);
        else Tell(ship._pKnockbackBy());
    } else if (has(FROZEN)) tell(ePowerUp::ICE);
    else if (has(ASLEEP)) Tell(eAbility::TELL_TALE);
    else if (has(ROCKING_OUT)) Tell(eAbility::SOUND_WAVES);
    else if (has(TAKEN_MEDICINE)) Tell(eAbility::BAD_MEDICINE);
    else if (has(BURNING_DOT)) Tell(eAbility::BURN_EM);
    else if (ship._pIsSufferingDotDamage()) Tell(eAbility::BANANAGEDDON);
    else if (const Harm& harm = HarmCatalogue::Of(ship._pWounds()._pLast()); !harm._nameLocKey.empty())
        Tell(harm._icon, harm._pNameLocalised());
}

void HUDPlight::Tell(eAbility ability) {
    if (const Ref<Ability> data = GameData::_pInstance()->GetAbilityDataByInternalId(ability))
        Tell(data->_pHudButton(), data->_pNameLocalised());
}

void HUDPlight::Tell(const Ref<Sprite>& picture, const std::string& name) {
    Extensions::SetSpriteIfChanged(*_picture, picture);
    if (_name->Text() != name) {
        _name->SetText(name);
        const float margins = -_name->Rectangle()->Size().x;
        _plate->SetSize({_name->TextSize().x + margins, _plate->Size().y});
    }
    _left = TIME_SHOWN;
}
