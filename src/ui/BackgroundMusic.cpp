/*
 * Picks the music by arena, either the event's or that of the current trophy road level, and has
 * it cross-faded in.
 */
#include "ui/BackgroundMusic.h"

#include "presentation/audio/SoundFacade.h"
#include "progression/ControllerGameEvent.h"
#include "progression/ControllerTrophyRoad.h"

DESCRIBE(BackgroundMusic, Component)

namespace {

// The later arenas have the same music as the first five.
constexpr const char* musicOfArenas[] = {
    "MUSIC_BUCCANEERS_SONG_2MIN_LOOP",        // sands
    "MUSIC_GLORY_TO_THE_BRAVE_ONE_35S_LOOP",  // lava
    "MUSIC_DRUNKEN_SAILORS_TAVERN_30S_LOOP",  // ice
    "MUSIC_QUIRKY_LITTLE_TALE_2MIN_LOOP",     // coral
    "MUSIC_PIRATE_THEME_1MIN_LOOP",           // ruins
};

eArena ArenaNow(bool isEvent) {
    if (!isEvent) return ControllerTrophyRoad::_pInstance()->_pCurrentLevelData()._pArenaId;
    const auto& event = ControllerGameEvent::_pInstance();
    // Without an event controller the first arena's music has to do.
    return event ? event->_pCurrentEventData()._arenaId : eArena::TROPICAL_SANDS;
}

}  // namespace

void BackgroundMusic::SetBackgroundMusic(bool isEvent, float crossFadeTime) {
    const eArena arena = ArenaNow(isEvent);
    // NUM_ARENAS and above are no arenas; the remainder below would still find them a piece.
    if (!SoundFacade::_pExists() || arena >= eArena::NUM_ARENAS) return;
    // With five pieces, arena 7 gets the one at index 2, as 7 % 5 is 2.
    SoundFacade::PlayMusic(musicOfArenas[size_t(arena) % std::size(musicOfArenas)], crossFadeTime);
}
