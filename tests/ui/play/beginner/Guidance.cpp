/*
 * Notes where the anchor pointer and the turn arrow sent the player, and how long each text could
 * be read. Look passes every sign that shows to its own Sign, which sums up the time, the time
 * towards land and the changes of direction, and hands each text on display to Read. Tell puts
 * both into one line.
 */
#include "ui/play/beginner/Guidance.h"

#include <algorithm>

#include "ai/AvoidableIsland.h"
#include "engine/data/MathHelper.h"
#include "runtime/core/SceneObject.h"
#include "runtime/core/Text.h"
#include "runtime/core/Time.h"
#include "ships/ActorDataBoat.h"
#include "ships/ActorLogicBoat.h"
#include "ships/TurnSign.h"
#include "ui/frontend/ScreenLayerCharacterPopup.h"
#include "ui/hud/HUDSafetyPointer.h"
#include "ui/hud/ScreenHUD.h"

void Guidance::Sign::Look(const ActorLogicBoat& ship, Vec3 way, float degrees, double since) {
    constexpr double Moment = 3;                // seconds
    constexpr float Elsewhere = 60, Soon = 14;  // degrees, metres
    const double now = Time::Now();
    seen += since;
    // Looks 14 m ahead at most, and no farther than the goal itself, so a coast behind the goal
    // doesn't count.
    const Vec3 to = ship._pPosition() + way.Normalised() * std::min(way.Length(), Soon);
    if (AvoidableIsland::FindCoast(ship._pPosition(), to)) toLand += since;
    std::erase_if(lately, [&](const auto& then) { return then.first < now - Moment; });
    const auto isOther = [&](const auto& then) { return std::abs(DeltaAngle(then.second, degrees)) > Elsewhere; };
    // If the sign pointed to 10 degrees within the last 3 s and now points to 80, the difference
    // of 70 is a turn. The older directions are then dropped, or the same turn would count again
    // in each frame until they expire.
    if (std::ranges::any_of(lately, isOther)) ++turns, lately.clear();
    lately.emplace_back(now, degrees);
}

std::string Guidance::Sign::Tell() const {
    return Format("for {0:0.0} s, {1:0.0} s towards land, turned {2} times", seen, toLand, turns);
}

void Guidance::Read(const std::string& text) {
    constexpr double Blinks = 0.3;  // seconds
    const double now = Time::Now();
    // A text that was last seen less than 0.3 s ago is still the same showing and only gets a
    // later end. After a longer gap the same words make a new entry.
    const auto known = std::ranges::find_if(
        _words, [&](const Words& words) { return words.text == text && words.end > now - Blinks; });
    if (known == _words.end()) _words.push_back({text, now, now});
    else known->end = now;
}

void Guidance::Look() {
    const double now = Time::Now(), since = _looked > 0 ? now - _looked : 0;
    _looked = now;
    const ActorLogicBoat* const own = ActorDataBoat::FindLocalPlayerBoat();
    const auto& hud = ScreenHUD::_pInstance();
    if (!own || !own->_pIsAlive() || !hud) return;
    const auto* const anchor = SceneObject::Find<HUDSafetyPointer>();
    if (anchor && anchor->_pArrowShowing()) {
        const Vec3 way = anchor->_pWorldPositionToPointAt() - own->_pPosition();
        // The angle is taken in the world, from the z axis towards x, so the ship's own turning
        // doesn't look like a turn of the anchor.
        _anchor.Look(*own, way, std::atan2(way.x, way.z) * RadiansToDegrees, since);
    }
    const TurnSign* const sign = own->Object().GetBelow<TurnSign>(true);
    // The arrow's angle is relative to the bow, 45 degrees per unit of its side. Changing from
    // side 1 to -1 is thus 90 degrees, more than the 60 that make a turn. No sign or side 0 adds
    // no time.
    if (const float off = sign ? 45 * float(sign->_pSide()) : 0; off != 0)
        _arrow.Look(*own, Quat::About(Vec3::Up(), off) * own->_pForward() * 14, off, since);
    if (const auto& speaker = ScreenLayerCharacterPopup::_pInstance(); speaker && speaker->_pIsSpeaking())
        Read(speaker->_pText());
    for (ClipPlayer* const words : hud->Object().GetAllBelow<ClipPlayer>())
        if (words->IsPlaying() && (words->Current()->Name() == "Line" || words->Current()->Name() == "Moment"))
            Read(words->Object().GetBelow<Label>()->Text());
}

std::string Guidance::Tell() const {
    constexpr double Short = 1.2;  // seconds
    // A text seen in a single frame has a length of 0, and one that has only just appeared at the
    // end counts as cut short too.
    const auto cut = std::ranges::count_if(_words, [](const Words& words) { return words.end - words.begin < Short; });
    return Format("the anchor {0}; the arrow {1}; {2} texts, {3} of them cut short", _anchor.Tell(), _arrow.Tell(),
                  _words.size(), cut);
}
