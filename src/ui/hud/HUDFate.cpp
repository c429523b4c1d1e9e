/*
 * Fills and opens the panel for a player whose ship is gone. Tell sets place, foe, advice and
 * gains, and activates the object last; without the rules of a match it does nothing. Advice
 * gathers keys from the worst harm and the ship's wounds, drops those that don't fit, and lets
 * NextOf choose. NextOf records its choice in _told, which outlives the call and keeps the advice
 * varied. OfferWayHome, used by Tell and EndMatch, shows or hides the way home and fits the
 * panel's width to it.
 */
#include "ui/hud/HUDFate.h"

#include "engine/core/ViewExtensions.h"
#include "match/ControllerGameRules.h"
#include "match/ControllerNetworkGame.h"
#include "presentation/localisation/LocalisationFacade.h"
#include "progression/Ability.h"
#include "progression/ControllerPlayerProfile.h"
#include "progression/GameData.h"
#include "progression/Harm.h"
#include "progression/PowerUp.h"
#include "runtime/core/Random.h"
#include "runtime/core/Text.h"
#include "ships/ActorDataBoat.h"
#include "ships/ActorLogicBoat.h"
#include "ships/abilities/AbilityInGame.h"
#include "ui/hud/HUDFindPointer.h"
#include "ui/hud/ScreenHUD.h"

DESCRIBE(HUDFate, Component, _txtPlace, _txtOfAll, _txtCoins, _txtTrophies, _txtAdvice, _adviceBetweenTwo, _adviceStill,
         _adviceLow, _adviceOthers, _adviceTricks, _adviceFrozen, _adviceHeld, _adviceCross, _advice, _goCoins,
         _goTrophies, _nextSea, _goContinue, _roomForContinue, _goFoe, _imgFoe, _txtFoe, _by)

namespace {

// A loss stands beside the gains: coins alone would look like a good end.
void ShowGain(const Ref<SceneObject>& group, const Ref<Label>& text, int gain) {
    constexpr Colour Gain{1, 1, 1, 1}, Loss{1, 0.525f, 0.447f, 1};
    Extensions::Show(group, gain != 0);
    if (!text) return;
    text->SetText((gain > 0 ? "+" : "") + LocalisationFacade::Instance().PrintWhole(gain));
    text->SetColour(gain < 0 ? Loss : Gain);
}

bool HasForgottenTricks(const ActorLogicBoat& ship) {
    const auto& tricks = ship._pAbilitiesActive();
    return !tricks.empty() && std::ranges::none_of(tricks, [](const auto& trick) { return trick->_pWasUsed(); });
}

// The trick under which the ship took a good part of its wounds, or none.
Ref<Ability> WhatHeld(const Wounds& wounds) {
    const GameData& data = *GameData::_pInstance();
    if (wounds._pWas(ePlight::IS_ASLEEP)) return data.GetAbilityDataByInternalId(eAbility::TELL_TALE);
    if (wounds._pWas(ePlight::DANCES)) return data.GetAbilityDataByInternalId(eAbility::SOUND_WAVES);
    return {};
}

}  // namespace

// Only what is true of the last seconds.
std::vector<std::string> HUDFate::AgainstGuns(const ActorLogicBoat& ship) const {
    constexpr float Low = 0.4f;  // of its health
    const Wounds& wounds = ship._pWounds();
    std::vector<std::string> advice;
    if (wounds._pWasBetweenTwo()) advice.push_back(_adviceBetweenTwo);
    if (wounds._pWasStill()) advice.push_back(_adviceStill);
    if (HasForgottenTricks(ship)) advice.push_back(_adviceTricks);
    // With a maximum of 1000, wounds of 300 fall short of 400: the ship was already low before
    // them.
    if (wounds._pTaken() < Low * ship._pHealthMax()) advice.push_back(_adviceLow);
    return advice;
}

// That which was told longest ago, if ever.
const std::string& HUDFate::NextOf(const std::vector<std::string>& advice) {
    // The place in _told is the age: with A, B, C told, C and A have 2 and 0, so A comes next and
    // _told becomes B, C, A. A key not found gets the list's size, which marks it as new.
    const auto age = [&](const std::string& key) { return std::ranges::find(_told, key) - _told.begin(); };
    const auto isNew = [&](const std::string& key) { return age(key) == std::ssize(_told); };
    const auto fresh = std::ranges::find_if(advice, isNew);
    // Needs at least one key: an empty list has no smallest element to read.
    const std::string next = fresh != advice.end() ? *fresh : *std::ranges::min_element(advice, {}, age);
    std::erase(_told, next);
    return _told.emplace_back(next);
}

// What took him most, or why he could do nothing against it.
std::string HUDFate::Advice(eHarm worst) {
    const ActorLogicBoat* const ship = ActorDataBoat::FindLocalPlayerBoat();
    const Harm& harm = HarmCatalogue::Of(worst);
    std::vector<std::string> advice = harm._advice;
    // NextOf takes the first new key, so a random start keeps the order of the catalogue from
    // deciding.
    if (!advice.empty()) std::ranges::rotate(advice, advice.begin() + LooksRandom::Int(0, int(advice.size())));
    std::string culprit = harm._pNameLocalised();
    if (ship && !harm._pIsOfSea()) {
        const Wounds& wounds = ship->_pWounds();
        const Ref<Ability> held = WhatHeld(wounds);
        // The first match wins: what kept the player from acting explains more than the guns that
        // used the time. Ice and the tricks also replace the culprit's name in the text.
        if (wounds._pWas(ePlight::IS_FROZEN)) {
            advice = {_adviceFrozen};
            culprit = PowerUpCatalogue::Of(ePowerUp::ICE)._pNameLocalised();
        } else if (held) {
            advice = {_adviceHeld};
            culprit = held->_pNameLocalised();
        } else if (wounds._pWas(ePlight::IS_HELD)) advice = {_adviceStill};
        else if (worst == eHarm::GUNS) {
            const std::vector<std::string> reasons = AgainstGuns(*ship);
            // Between two foes the general advice on guns is left out; otherwise it follows the
            // reasons, which NextOf thus meets first.
            if (wounds._pWasBetweenTwo()) advice.clear();
            advice.insert(advice.begin(), reasons.begin(), reasons.end());
        }
    }
    if (advice.empty()) advice = _advice;
    // A single key stays, even if it doesn't fit; so a frozen ship can get _adviceFrozen twice
    // running.
    const auto drop = [&](const std::string& key) {
        if (advice.size() > 1) std::erase(advice, key);
    };
    if (ControllerNetworkGame::_pIsOver()) drop(_adviceOthers);
    if (!HUDFindPointer::IsRemedyNear()) std::ranges::for_each(_adviceCross, drop);
    if (!_told.empty()) drop(_told.back());  // the same again is better than what has nothing to do with it
    return Format(LocalisationFacade::Instance().GetString(NextOf(advice)), culprit);
}

void HUDFate::EndMatch() { OfferWayHome(false); }
void HUDFate::OfferWayHome(bool offered) {
    // The width is changed by a difference, so a second call with the same value must not get past
    // here. With 120 as room, 480 becomes 600 when offered and 480 again when not.
    if (!_goContinue || _goContinue->IsActiveSelf() == offered) return;
    _goContinue->SetActive(offered);
    auto& panel = static_cast<RectangleTransform&>(transform());
    panel.SetSize(panel.Size() + Vec2{offered ? _roomForContinue : -_roomForContinue, 0});
}

void HUDFate::Tell(const MatchDisplay::Foe& foe, eHarm by, eHarm worst) {
    const auto& match = ControllerNetworkGame::_pInstance();
    const Ref<BaseSeaGameModeRules> rules = match ? match->_pCurrentGameRules() : nullptr;
    if (!rules) return;
    // Counted from 0: position 2 reads "#3".
    const int position = rules->GetPlayersPosition(-1);
    _txtPlace->SetText("#" + std::to_string(position + 1));
    _txtOfAll->SetText("/ " + std::to_string(Object().GetAbove<ScreenHUD>()->_pTotalPlayers()));
    const Ref<GameData> data = GameData::_pInstance();
    const bool isSomebody = foe.avatar != MatchDisplay::Foe::NOBODY;
    _txtAdvice->SetText(Advice(worst));
    // Nobody's face is replaced by the harm's icon, and _by then gets NONE, or the same harm would
    // stand there twice.
    const Ref<Sprite> face = isSomebody ? data->GetAvatar(foe.avatar)._sprite : HarmCatalogue::Of(by)._icon;
    Extensions::Show(_goFoe, bool(face));
    _imgFoe->SetSprite(face);
    _txtFoe->SetText(foe.name);
    _by->Tell(isSomebody ? by : eHarm::NONE);

    // Cards are drawn later, and are a surprise.
    RewardBaseValues gains;
    int trophiesToCome = 0;
    if (ControllerGameRules::_pInstance()->_pCurrentGameMode() == eGameModes::RANKED_MODE) {
        gains = data->GetBRRewardsForPosition(position, ControllerNetworkGame::_pCurrentArena());
        const int lost = ControllerPlayerProfile::TrophiesToLose(
            data->TrophiesLostOnDeathInArenaAtPosition(position, ControllerNetworkGame::_pTrophyArenaAtStart()));
        // What is won comes with the end, what is lost goes on the way home.
        trophiesToCome = (ControllerNetworkGame::_pIsOver() ? 0 : gains._pTrophies) - lost;
        // Only now, as trophiesToCome has already counted the loss. With 8 won and 3 lost, 5 are
        // to come while the match runs and -3 once it is over; this balance is 5 both times.
        gains._pTrophies -= lost;
    }
    ShowGain(_goCoins, _txtCoins, gains._pCoins);
    ShowGain(_goTrophies, _txtTrophies, gains._pTrophies);
    Extensions::Show(_nextSea, false);
    if (gains._pTrophies != 0) _nextSea->SetReward({eRewardType::TROPHY, gains._pTrophies}, trophiesToCome);
    OfferWayHome(ControllerNetworkGame::_pGamePlayActive());
    Object().SetActive(true);
}
