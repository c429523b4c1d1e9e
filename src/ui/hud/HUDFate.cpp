#include "ui/hud/HUDFate.h"

#include "actors/MatchDisplay.h"
#include "engine/core/ViewExtensions.h"
#include "match/ControllerGameRules.h"
#include "match/ControllerNetworkGame.h"
#include "presentation/localisation/LocalisationFacade.h"
#include "progression/GameData.h"
#include "runtime/core/Random.h"

DESCRIBE(HUDFate, Component, _txtPlace, _txtCoins, _txtTrophies, _txtAdvice, _advice, _adviceAfterStorm, _goCoins,
         _goTrophies, _goFoe, _imgFoe, _spriteStorm)

namespace {

// A loss comes soon enough, with the plunder.
void ShowGain(const Ref<SceneObject>& group, const Ref<Label>& text, int gain) {
    Extensions::Show(group, gain > 0);
    if (text) text->SetText("+" + LocalisationFacade::Instance().PrintWhole(gain));
}

// One after the other, whatever battle it is.
const std::string& NextOf(const std::vector<std::string>& advice) {
    static size_t next = size_t(LooksRandom::Int(0, int(advice.size())));
    return advice[next++ % advice.size()];
}

}  // namespace

void HUDFate::Tell(int avatar) {
    const auto& match = ControllerNetworkGame::_pInstance();
    const Ref<BaseSeaGameModeRules> rules = match ? match->_pCurrentGameRules() : nullptr;
    if (!rules) return;
    const int position = rules->GetPlayersPosition(-1);
    _txtPlace->SetText("#" + std::to_string(position + 1));
    const bool isStorm = avatar == MatchDisplay::THE_STORM;
    _txtAdvice->SetText(LocalisationFacade::Instance().GetString(isStorm ? _adviceAfterStorm : NextOf(_advice)));
    const Ref<GameData> data = GameData::_pInstance();
    Extensions::Show(_goFoe, avatar != MatchDisplay::NOBODY);
    if (isStorm) _imgFoe->SetSprite(_spriteStorm);
    else if (avatar >= 0) _imgFoe->SetSprite(data->GetAvatar(avatar)._sprite);

    // Cards are drawn later, and are a surprise.
    RewardBaseValues gains;
    if (ControllerGameRules::_pInstance()->_pCurrentGameMode() == eGameModes::RANKED_MODE) {
        gains = data->GetBRRewardsForPosition(position, ControllerNetworkGame::_pCurrentArena());
        gains._pTrophies -=
            data->TrophiesLostOnDeathInArenaAtPosition(position, ControllerNetworkGame::_pTrophyArenaAtStart());
    }
    ShowGain(_goCoins, _txtCoins, gains._pCoins);
    ShowGain(_goTrophies, _txtTrophies, gains._pTrophies);
    Object().SetActive(true);
}
