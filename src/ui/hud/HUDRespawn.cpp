/*
 * Counts down in whole steps and switches its own object off at the end. Begin(3) writes 3, then
 * 2, 1 and 0 follow, and with 0 it disappears.
 */
#include "ui/hud/HUDRespawn.h"

#include "presentation/screens/ScreenBase.h"
#include "runtime/core/SceneObject.h"
#include "runtime/core/Text.h"
#include "runtime/core/Time.h"

DESCRIBE(HUDRespawn, Component, _text)

void HUDRespawn::Begin(float seconds) {
    _left = seconds;
    Write();
    Object().SetActive(true);
}

void HUDRespawn::EachFrame() {
    _timer += Time::Delta();
    if (_timer <= UPDATE_FREQ) return;
    _timer = 0;
    _left -= 1;
    Write();
    if (_left <= 0) Object().SetActive(false);
}

void HUDRespawn::Write() const { _text->SetText(Format(ScreenBase::Localise("SCREEN_HUD.RESPAWN"), _left)); }
