/*
 * Runs through the texts of TEXT_NODES, one stage at a time, each with a sound and an animation
 * trigger. StartCounting may be called in mid-count and begins again from the first text.
 * EachFrame advances the stage until End empties the label.
 */
#include "ui/hud/CountDown.h"

#include "presentation/audio/SoundFacade.h"
#include "progression/GlobalDefines.h"
#include "runtime/core/SceneObject.h"
#include "runtime/core/Time.h"

DESCRIBE(CountDown, Component, StartCounting)

void CountDown::OnCreation() {
    _txt2Stroke = Object().GetBelow<ThreeLayerText>(true);
    _anims = Object().GetBelow<StateMachine>(true);
}

void CountDown::StartCounting() {
    _stageIndex = 0;
    BeginStage();
}

void CountDown::BeginStage() {
    const bool isLast = _stageIndex == int(std::size(TEXT_NODES)) - 1;
    _timerStage = TIME_PER_STAGE;
    if (_txt2Stroke) _txt2Stroke->_pText(TEXT_NODES[_stageIndex]);
    SoundFacade::PlayOneShotSFX(isLast ? "GUI_COUNTDOWN_BEEP_HIGH" : "GUI_COUNTDOWN_BEEP_LOW");
    if (_anims) _anims->SetTrigger(isLast ? GlobalDefines::ANIMTRIG_GO : GlobalDefines::ANIMTRIG_PULSE);
}

void CountDown::EachFrame() {
    if (!_pActive()) return;
    // Time left over isn't carried on: with frames of 0.3 seconds a stage lasts four of them, 1.2
    // seconds.
    _timerStage -= Time::Delta();
    if (_timerStage > 0) return;
    if (++_stageIndex < int(std::size(TEXT_NODES))) BeginStage();
    else End();
}

void CountDown::End() {
    _stageIndex = -1;
    if (_txt2Stroke) _txt2Stroke->_pText("");
}
