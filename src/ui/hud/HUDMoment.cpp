/*
 * Turns a moment into slowed time, a flash, a shake, a haptic and sounds. Begin takes them from a
 * table and starts a countdown; EachFrame eases time and flash back, and ends through
 * OnDeactivation. The time scale and the music's volume are shared with the whole game, so each
 * way out has to restore them.
 */
#include "ui/hud/HUDMoment.h"

#include <map>

#include "engine/core/Extensions.h"
#include "engine/core/ViewExtensions.h"
#include "net/ControllerNetworkUsers.h"
#include "presentation/audio/HapticManager.h"
#include "presentation/camera/ControllerCamera.h"
#include "runtime/core/Time.h"

DESCRIBE(HUDMoment, Component, _flash, _flashGroup)

namespace {

constexpr float UNTIL_CHEER = 0.35f, FLASH = 0.7f;  // seconds

// One row of the table. What a row leaves out falls back to no shake, no cheer and the haptic of
// success.
struct Feeling {
    float timeScale, seconds;  // of the pause: how slow it begins, and how long it lasts
    Colour flash;
    float shake = 0;  // metres
    const char* sound;
    const char* cheer = nullptr;  // when the sound has been heard
    eHapticType haptic = eHapticType::SUCCESS;
};

// Built at the first call and kept, so the reference stays valid. A moment without a row makes
// at() throw: a new eMoment needs one here.
const Feeling& Of(eMoment moment) {
    static const std::map<eMoment, Feeling> feelings = {
        {eMoment::FOE_SUNK,
         {.timeScale = 0.25f,
          .seconds = 0.35f,
          .flash = {1, 0.95f, 0.75f, 0.1f},
          .shake = 0.7f,
          .sound = "GAME_SHIP_SUNK",
          .cheer = "GAME_CREW_CHEER"}},
        {eMoment::ANOTHER_FOE_SUNK,
         {.timeScale = 0.2f,
          .seconds = 0.5f,
          .flash = {1, 0.95f, 0.75f, 0.14f},
          .shake = 1,
          .sound = "GAME_SHIP_SUNK",
          .cheer = "GAME_EMOTIONS_GROUP_APPLAUSE"}},
        {eMoment::LAST_FOE_SUNK,
         {.timeScale = 0.15f,
          .seconds = 2.2f,
          .flash = {1, 0.95f, 0.75f, 0.14f},
          .shake = 0.7f,
          .sound = "GAME_SHIP_SUNK"}},
        {eMoment::OWN_SHIP_SUNK,
         {.timeScale = 0.12f,
          .seconds = 0.9f,
          .flash = {1, 1, 1, 0.35f},
          .shake = 1,
          .sound = "GAME_OWN_SHIP_SUNK",
          .haptic = eHapticType::HEAVY_IMPACT}},
        {eMoment::VICTORY,
         {.timeScale = 0.3f,
          .seconds = 3,
          .flash = {1, 0.9f, 0.55f, 0.3f},
          .sound = "GAME_CREW_CHEER",
          .cheer = "GAME_EMOTIONS_GROUP_APPLAUSE"}},
        {eMoment::SECOND_PLACE,
         {.timeScale = 0.2f,
          .seconds = 3,
          .flash = {0.85f, 0.93f, 1, 0.3f},
          .shake = 1,
          .sound = "GAME_OWN_SHIP_SUNK",
          .cheer = "GAME_EMOTIONS_GROUP_APPLAUSE"}},
        {eMoment::GOOD_TURN,
         {.timeScale = 1, .seconds = FLASH, .flash = {1, 0.9f, 0.55f, 0.16f}, .sound = "GAME_CREW_CHEER"}},
        {eMoment::BAD_TURN,
         {.timeScale = 1,
          .seconds = FLASH,
          .flash = {1, 0.3f, 0.25f, 0.16f},
          .sound = "GAME_STARTING_BELL",
          .haptic = eHapticType::HEAVY_IMPACT}}};
    return feelings.at(moment);
}

// Time is everybody's: only who plays alone can stop it.
bool PlaysAlone() {
    const auto& roster = ControllerNetworkUsers::_pInstance();
    // Bots don't count: 6 users with 5 bots among them leave 1, who plays alone. Without a roster
    // the answer is no, and time runs on.
    return roster && roster->_pNumberUsersInRoom() - int(roster->_pUsersBotInRoom().size()) <= 1;
}

}  // namespace

void HUDMoment::Begin(eMoment moment) {
    const Feeling& feeling = Of(moment);
    // At 1 the easing in EachFrame has no effect, but the countdown still runs, for the flash.
    _scale = PlaysAlone() ? feeling.timeScale : 1;
    // EachFrame divides by _seconds, so a row must not have 0 there.
    _seconds = _left = feeling.seconds;
    if (_flash) _flash->SetColour(feeling.flash);
    if (_flashGroup) _flashGroup->SetAlpha(1);
    if (feeling.shake > 0) ControllerCamera::Shake(feeling.shake);
    HapticManager::DoHaptic(feeling.haptic);
    if (moment == eMoment::OWN_SHIP_SUNK) HushMusic();
    SoundFacade::PlayOneShotSFX(feeling.sound);
    if (feeling.cheer)
        Extensions::DoWithDelay(*this, UNTIL_CHEER, [cheer = feeling.cheer] { SoundFacade::PlayOneShotSFX(cheer); });
}

void HUDMoment::EachFrame() {
    if (_left <= 0) return;
    // In real time: the scaled delta would shrink with the slowed clock and draw the pause out.
    _left = std::max(_left - Time::UnscaledDelta(), 0.f);
    const float rest = _left / _seconds;  // most of the pause lies at its beginning
    // With a scale of 0.25 and half the pause left, rest * rest is 0.25 and time already runs at
    // 0.8125.
    Time::SetScale(Lerp(1, _scale, rest * rest));
    // Counted from the beginning, whatever the length of the pause: 0.35 seconds in, it is 0.5,
    // and alpha 0.25.
    const float flash = std::max(1 - (_seconds - _left) / FLASH, 0.f);
    if (_flashGroup) _flashGroup->SetAlpha(flash * flash);
    if (_left == 0) OnDeactivation();
}

// Runs at the end of the countdown as well as when the component is switched off, so it must bear
// being called twice.
void HUDMoment::OnDeactivation() {
    _left = 0;
    Time::SetScale(1);
    if (_flashGroup) _flashGroup->SetAlpha(0);
    if (_hush && SoundFacade::_pExists())
        SoundFacade::_pInstance()->RemoveVolumeMultiplier(SoundFacade::eGroup::MUSIC_MASTER, _hush, 2);
    _hush = nullptr;
}

void HUDMoment::HushMusic() {
    // One hush at a time: a second would overwrite the handle by which the first is taken back.
    if (_hush || !SoundFacade::_pExists()) return;
    _hush = SoundFacade::_pInstance()->AddVolumeMultiplier(SoundFacade::eGroup::MUSIC_MASTER, 0.15f, 0.1f);
}
