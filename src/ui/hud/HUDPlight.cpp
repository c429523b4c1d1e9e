/*
 * Tells the player what holds, hurts or threatens his ship. Look polls the ship's state each
 * frame, while events report meteors and rings; both end in Tell, which keeps one entry for each
 * picture in _plights. EachFrame ages the entries, drops those that are over, sorts them by
 * urgency and shows the first, with the picture of the second as what is next.
 */
#include "ui/hud/HUDPlight.h"

#include <map>

#include "engine/core/ViewExtensions.h"
#include "presentation/localisation/LocalisationFacade.h"
#include "progression/Ability.h"
#include "progression/GameData.h"
#include "progression/Harm.h"
#include "progression/PowerUp.h"
#include "runtime/core/Time.h"
#include "ships/ActorDataBoat.h"
#include "ships/ActorLogicBoat.h"
#include "ships/Menace.h"
#include "ships/Plight.h"
#include "ships/shots/NetworkCannonBallSeeker.h"

DESCRIBE(HUDPlight, Component, _group, _plate, _picture, _name, _goNext, _pictureNext)

namespace {

// What they do to a ship says more than their names.
const std::map<eAbility, const char*> States{
    {eAbility::TELL_TALE, "PLIGHT.ASLEEP"},    {eAbility::SOUND_WAVES, "PLIGHT.DANCING"},
    {eAbility::BAD_MEDICINE, "PLIGHT.SLOWED"}, {eAbility::BURN_EM, "PLIGHT.BURNING"},
    {eAbility::WEIGH_ANCHOR, "PLIGHT.HOOKED"}, {eAbility::BANANAGEDDON, "PLIGHT.POISONED"},
    {eAbility::LIFESTEAL, "PLIGHT.DRAINED"}};

}  // namespace

// Each Add here needs its Remove in OnDeactivation.
void HUDPlight::OnActivation() {
    _plights.clear();
    _group->SetAlpha(0);
    NetworkCannonBallSeeker::_OnMeteorAtPlayer.Add(this, &HUDPlight::OnMeteor);
    Menace::_OnPlayerInRing.Add(this, &HUDPlight::OnRing);
}
void HUDPlight::OnDeactivation() {
    NetworkCannonBallSeeker::_OnMeteorAtPlayer.Remove(this, &HUDPlight::OnMeteor);
    Menace::_OnPlayerInRing.Remove(this, &HUDPlight::OnRing);
}

void HUDPlight::OnMeteor() {
    const Ref<Ability> meteor = GameData::_pInstance()->GetAbilityDataByInternalId(eAbility::METEOR_SHOWER);
    // The entry lasts until the strike, and what strikes sooner is sorted first.
    if (meteor) Tell(Kind::COMES, meteor->_pType(), meteor->_pTimeToStrike());
}
// Time left means that the ring is yet to strike; at 0 it hurts already, and Tell gives the entry
// its shortest life.
void HUDPlight::OnRing(eAbility trick, float time) { Tell(time > 0 ? Kind::COMES : Kind::HURTS, trick, time); }

void HUDPlight::EachFrame() {
    // Ageing comes before Look, which renews what still lasts.
    for (Plight& plight : _plights) plight.left -= Time::Delta(), plight.age += Time::Delta();
    if (const ActorLogicBoat* const ship = ActorDataBoat::FindLocalPlayerBoat(); ship && ship->_pIsAlive()) Look(*ship);
    else _plights.clear();
    // A plight that is over stays until there was time to read it.
    std::erase_if(_plights, [](const Plight& plight) { return plight.left <= 0 && plight.age >= TIME_TO_READ; });
    // Who is held already can't escape what comes.
    const auto urgency = [](const Plight& plight) {
        const bool holds = plight.kind == Kind::HOLDS && plight.left > 0;
        // Tuples compare from the left, and false comes before true: first what holds the ship
        // now, then the order of Kind, then the soonest of what comes, or the longest of the rest.
        // The stable sort keeps equals from changing places.
        return std::tuple(!holds, plight.kind, plight.kind == Kind::COMES ? plight.left : -plight.left);
    };
    std::ranges::stable_sort(_plights, {}, urgency);
    // Show reads the first entry, so the list must not be empty here. While the group fades out it
    // keeps its last content.
    if (_pIsShown()) Show();
    const float shown = MoveTowards(_group->Alpha(), _pIsShown() ? 1 : 0, Time::Delta() / FADE_DURATION);
    _group->SetAlpha(shown);
    transform().SetLocalScale(Vec3::One() * Lerp(1.6f, 1, shown));  // it slams down on the ship
}

// Nothing is told when a state ends: it is merely no longer renewed, and its entry runs out.
void HUDPlight::Look(const ActorLogicBoat& ship) {
    using enum eBoatFlags;
    const auto has = [&](eBoatFlags flag) { return ship._pActorDataBoat()->CheckFlagBoat(flag); };
    // A shove that comes with a ball is felt anyway.
    if (ship._pKnockbackPos() != Vec3() && ship._pKnockbackBy() != eAbility::NONE)
        Tell(Kind::HOLDS, ship._pKnockbackBy());
    if (has(FROZEN))
        Tell(Kind::HOLDS, PowerUpCatalogue::Of(ePowerUp::ICE)._icon,
             LocalisationFacade::Instance().GetString("PLIGHT.FROZEN"), 0, ship._pPlight()._pSecondsFrozen());
    if (has(ASLEEP)) Tell(Kind::HOLDS, eAbility::TELL_TALE, 0, ship._pPlight()._pSecondsAsleep());
    if (has(ROCKING_OUT)) Tell(Kind::HOLDS, eAbility::SOUND_WAVES, 0, ship._pPlight()._pSecondsDancing());
    if (has(OUT_OF_BOUNDS))
        Tell(Kind::STORM, HarmCatalogue::Of(eHarm::STORM)._icon,
             LocalisationFacade::Instance().GetString("PLIGHT.STORM"));
    if (has(TAKEN_MEDICINE)) Tell(Kind::HURTS, eAbility::BAD_MEDICINE);
    // Burning has its own words; other lasting damage is shown as BANANAGEDDON.
    if (has(BURNING_DOT)) Tell(Kind::HURTS, eAbility::BURN_EM);
    else if (ship._pIsSufferingDotDamage()) Tell(Kind::HURTS, eAbility::BANANAGEDDON);
    if (ship._pWounds()._pLast() == eHarm::LIFESTEAL) Tell(Kind::HURTS, eAbility::LIFESTEAL);
}

void HUDPlight::Tell(Kind kind, eAbility ability, float time, float untilFree) {
    const Ref<Ability> data = GameData::_pInstance()->GetAbilityDataByInternalId(ability);
    if (!data) return;
    // The words in States describe a ship already struck, so what still comes goes by the name of
    // the trick, as does a trick without such words.
    const auto state = kind == Kind::COMES ? States.end() : States.find(ability);
    Tell(kind, data->_pHudButton(),
         state == States.end() ? data->_pNameLocalised() : LocalisationFacade::Instance().GetString(state->second),
         time, untilFree);
}

// Each trick is told once, as the most urgent thing that it does now.
void HUDPlight::Tell(Kind kind, const Ref<Sprite>& picture, const std::string& name, float time, float untilFree) {
    constexpr float UntilToldAgain = 0.2f;  // seconds
    // Look tells most states with time 0. The minimum carries them over to the next frame.
    time = std::max(time, UntilToldAgain);
    // Rounded up: 2.1 seconds show as 3, and 0 shows no number.
    const int count = int(std::ceil(untilFree));
    const auto known = std::ranges::find(_plights, picture, &Plight::picture);
    if (known == _plights.end()) return _plights.push_back({kind, picture, name, time, 0, count});
    known->count = count;
    // A lesser kind doesn't replace a more urgent one that still runs; only the count has been
    // taken over.
    if (known->left > 0 && known->kind < kind) return;
    // New words begin a new age, so that they too are shown long enough.
    if (std::exchange(known->name, name) != name) known->age = 0;
    known->kind = kind;
    known->left = time;
}

void HUDPlight::Show() {
    const Plight& first = _plights.front();
    Extensions::SetSpriteIfChanged(*_picture, first.picture);
    // Once read, the words go and only picture and count stay, as "3" after a name with "3". The
    // storm keeps its words.
    const bool isRead = first.age > TIME_TO_READ && first.kind != Kind::STORM;
    const std::string name = isRead || _hidesWords ? "" : first.name, gap = name.empty() ? "" : "  ";
    const std::string text = name + (first.count > 0 ? gap + std::to_string(first.count) : "");
    Extensions::SetTextIfChanged(*_name, text, *_plate);
    if (text.empty()) _plate->SetSize({BEHIND_PICTURE, _plate->Size().y});
    // Remembers the width with words while _hidesWords keeps them away, so that _pPlaceOfWords
    // still tells the room they would need. Once they are read they won't return, and need none.
    if (!name.empty()) _widthOfWords = _plate->Size().x;
    else if (isRead) _widthOfWords = 0;
    Extensions::Show(_goNext, _plights.size() > 1);
    if (_pictureNext && _plights.size() > 1) Extensions::SetSpriteIfChanged(*_pictureNext, _plights[1].picture);
}

Rect HUDPlight::_pPlace() const { return PlaceOf(_plate->Size().x); }
Rect HUDPlight::_pPlaceOfWords() const { return PlaceOf(std::max(_widthOfWords, _plate->Size().x)); }
Rect HUDPlight::PlaceOf(float width) const {
    // Around its own middle: a plate 100 wide reaches 62 to the left, for the picture, and 50 to
    // the right, or 110 with the next picture beside it.
    constexpr float Height = 72, ToPicture = 12, ToNext = 60;
    const float left = width / 2 + ToPicture, right = width / 2 + (_goNext && _goNext->IsActive() ? ToNext : 0);
    return {-left, -Height / 2, left + right, Height};
}
