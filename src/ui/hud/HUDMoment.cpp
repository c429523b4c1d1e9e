#include "ui/hud/HUDMoment.h"

#include "engine/core/Extensions.h"
#include "engine/core/ViewExtensions.h"
#include "net/ControllerNetworkUsers.h"
#include "presentation/audio/HapticManager.h"
#include "presentation/camera/ControllerCamera.h"
#include "runtime/core/Time.h"

DESCRIBE(HUDMoment, Component, _flash, _flashGroup)

namespace {

struct Feeling {
    float timeScale, seconds;  // of the pause: how slow it begins, and how long it lasts
    Colour flash;
    float shake;                // metres
    const char *sound, *cheer;  // the second comes when the first has been heard
    eHapticType haptic;
};

const Feeling& Of(eMoment moment) {
    static const Feeling feelings[] = {
        {0.25f, 0.35f, {1, 0.95f, 0.75f, 0.1f}, 0.7f, "GAME_SHIP_SUNK", "GAME_CREW_CHEER", eHapticType::SUCCESS},
        {0.2f,
         0.5f,
         {1, 0.95f, 0.75f, 0.14f},
         1,
         "GAME_SHIP_SUNK",
         "GAME_EMOTIONS_GROUP_APPLAUSE",
         eHapticType::SUCCESS},
        {0.15f, 2.2f, {1, 0.95f, 0.75f, 0.14f}, 0.7f, "GAME_SHIP_SUNK", nullptr, eHapticType::SUCCESS},
        {0.12f, 0.9f, {1, 1, 1, 0.35f}, 1, "GAME_OWN_SHIP_SUNK", nullptr, eHapticType::HEAVY_IMPACT},
        {0.3f, 3, {1, 0.9f, 0.55f, 0.3f}, 0, "GAME_CREW_CHEER", "GAME_EMOTIONS_GROUP_APPLAUSE", eHapticType::SUCCESS},
        {0.2f,
         3,
         {0.85f, 0.93f, 1, 0.3f},
         1,
         "GAME_OWN_SHIP_SUNK",
         "GAME_EMOTIONS_GROUP_APPLAUSE",
         eHapticType::SUCCESS},
    };
    return feelings[size_t(moment)];
}

constexpr float UNTIL_CHEER = 0.35f, FLASH = 0.7f;  // seconds

// Time is everybody's: only who plays alone can stop it.
bool PlaysAlone() {
    const auto& roster = ControllerNetworkUsers::_pInstance();
    return roster && roster->_pNumberUsersInRoom() - int(roster->_pUsersBotInRoom().size()) <= 1;
}

}  // namespace

void HUDMoment::Begin(eMoment moment) {
    const Feeling& feeling = Of(moment);
    _scale = PlaysAlone() ? feeling.timeScale : 1;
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
    _left = std::max(_left - Time::UnscaledDelta(), 0.f);
    const float rest = _left / _seconds;  // most of the pause lies at its beginning
    Time::SetScale(Lerp(1, _scale, rest * rest));
    const float flash = std::max(1 - (_seconds - _left) / FLASH, 0.f);
    if (_flashGroup) _flashGroup->SetAlpha(flash * flash);
    if (_left == 0) OnDeactivation();
}

void HUDMoment::OnDeactivation() {
    _left = 0;
    Time::SetScale(1);
    if (_flashGroup) _flashGroup->SetAlpha(0);
    if (_hush && SoundFacade::_pExists())
        SoundFacade::_pInstance()->RemoveVolumeMultiplier(SoundFacade::eGroup::MUSIC_MASTER, _hush, 2);
    _hush = nullptr;
}

void HUDMoment::HushMusic() {
    if (_hush || !SoundFacade::_pExists()) return;
    _hush = SoundFacade::_pInstance()->AddVolumeMultiplier(SoundFacade::eGroup::MUSIC_MASTER, 0.15f, 0.1f);
}
