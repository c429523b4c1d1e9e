/*
 * Fills the authored labels and pictures from one result and keeps nothing of it, so a later call
 * overwrites what the last one wrote.
 */
#include "ui/hud/OwnResult.h"

#include "match/GameTypeConfig.h"
#include "runtime/core/Text.h"

DESCRIBE(OwnResult, Component, _txtPlace, _txtScore, _txtTrophies, _imgScoreIcon, _goTrophies, _plates, _colourOfGain,
         _colourOfLoss, _gold)

void OwnResult::Show(const Result& result, const GameTypeConfig& game) const {
    for (const Ref<Image>& plate : _plates) plate->SetColour(result.team.value_or(_gold));
    _txtPlace->SetText("#" + ToText(result.place));
    _txtScore->SetText(result.score);
    _imgScoreIcon->SetSprite(game._scoreIcon);
    _goTrophies->SetActive(result.trophies != 0);
    // Only a gain needs its sign added, since a loss brings its own minus: 5 reads +5 and -3 reads
    // -3.
    _txtTrophies->SetText((result.trophies > 0 ? "+" : "") + ToText(result.trophies));
    _txtTrophies->SetColour(result.trophies > 0 ? _colourOfGain : _colourOfLoss);
}
