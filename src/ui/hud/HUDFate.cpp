#include "ui/hud/HUDFate.h"

#include "engine/core/ViewExtensions.h"
#include "match/ControllerGameRules.h"
#include "match/ControllerNetworkGame.h"
#include "presentation/localisation/LocalisationFacade.h"
#include "progression/GameData.h"
#include "progression/Harm.h"
#include "progression/PowerUp.h"
#include "runtime/core/Text.h"
#include "ships/ActorDataBoat.h"
#include "ships/ActorLogicBoat.h"
#include "ships/abilities/AbilityInGame.h"

DESCRIBE(HUDFate, Component, _txtPlace, _txtCoins, _txtTrophies, _txtAdvice, _adviceBetweenTwo, _adviceStill,
         _adviceFrozen, _adviceTricks, _advice, _goCoins, _goTrophies, _goFoe, _imgFoe, _txtFoe, _by)

namespace {

// A loss comes soon enough, with the plunder.
void ShowGain(const Ref<SceneObject>& group, const Ref<Label>& text, int gain) {
    Extensions::Show(group, gain > 0);
    if (text) text->SetText("+" + LocalisationFacade::Instance().PrintWhole(gain));
}

// That which was told longest ago, if ever.
const std::string& NextOf(const std::vector<std::string>& advice) {
    static std::vector<std::string> told;  // the last one last
    const auto age = [](const std::string& key) { return std::ranges::find(told, key) - told.begin(); };
    const auto isNew = [&](const std::string& key) { return age(key) == std::ssize(told); };
    const auto fresh = std::ranges::find_if(advice, isNew);
    const std::string& next = fresh != advice.end() ? *fresh : *std::ranges::min_element(advice, {}, age);
    std::erase(told, next);
    told.push_back(next);
    return next;
}

// The sea and what lives in it are not to be fought.
bool IsByShip(eHarm harm) { return harm > eHarm::NONE && harm < eHarm::STORM; }

bool HasForgottenTricks(const ActorLogicBoat& ship) {
    const auto& tricks = ship._pAbilitiesActive();
    return !tricks.empty() && std::ranges::none_of(tricks, [](const auto& trick) { return trick->_pWasUsed(); });
}

}  // namespace

// It is about what the player is told that he was sunk by.
std::string HUDFate::Advice(eHarm last) const {
    static std::string before;
    const ActorLogicBoat* const ship = ActorDataBoat::FindLocalPlayerBoat();
    const auto was = [&](ePlight plight) { return ship && ship->_pWounds()._pWas(plight); };
    const Harm& harm = HarmCatalogue::Of(last);
    std::vector<std::string> advice = harm._advice;
    // Who could not move could not flee either.
    if (was(ePlight::IS_HELD)) advice.clear();
    else if (last == eHarm::GUNS && ship->_pWounds()._pWasBetweenTwo()) advice = {_adviceBetweenTwo};
    else if (last == eHarm::GUNS && ship->_pWounds()._pWasStill()) advice = {_adviceStill};
    std::string culprit = harm._pNameLocalised();
    if (was(ePlight::IS_FROZEN)) {
        advice = {_adviceFrozen};
        culprit = PowerUpCatalogue::Of(ePowerUp::ICE)._pNameLocalised();
    }
    if (before != _adviceTricks && IsByShip(last) && ship && HasForgottenTricks(*ship)) advice = {_adviceTricks};
    std::erase(advice, before);
    before = NextOf(advice.empty() ? _advice : advice);
    return Format(LocalisationFacade::Instance().GetString(before), culprit);
}

void HUDFate::Tell(const MatchDisplay::Foe& foe, eHarm by) {
    const auto& match = ControllerNetworkGame::_pInstance();
    const Ref<BaseSeaGameModeRules> rules = match ? match->_pCurrentGameRules() : nullptr;
    if (!rules) return;
    const int position = rules->GetPlayersPosition(-1);
    _txtPlace->SetText("#" + std::to_string(position + 1));
    _txtAdvice->SetText(Advice(by));
    const Ref<GameData> data = GameData::_pInstance();
    const bool isSomebody = foe.avatar != MatchDisplay::Foe::NOBODY;
    const Ref<Sprite> face = isSomebody ? data->GetAvatar(foe.avatar)._sprite : HarmCatalogue::Of(by)._icon;
    Extensions::Show(_goFoe, bool(face));
    _imgFoe->SetSprite(face);
    _txtFoe->SetText(foe.name);
    _by->Tell(isSomebody ? by : eHarm::NONE);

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
