/*
 * Hands the abilities of one ship out to two lists of buttons, passive and active, and fades the
 * whole group with the state of the match. Activation looks up the local player's ship and
 * registers it; registering clears the earlier ship first. EachFrame then fades the group, lets it
 * block hits while usable, and passes key presses to the active buttons.
 */
#include "ui/hud/AbilityInterface.h"

#include "runtime/core/Log.h"
#include "runtime/core/Time.h"
#include "runtime/picture/Input.h"
#include "ships/ActorDataBoat.h"
#include "ships/ActorLogicBoat.h"
#include "ships/SeaMatch.h"

DESCRIBE(AbilityInterface, Component, _canvasGroup, _btnsActive, _btnsPassive)

void AbilityInterface::OnActivation() {
    if (ActorLogicBoat* const ship = ActorDataBoat::FindLocalPlayerBoat()) RegisterAbilitiesForBoat(*ship);
    if (_canvasGroup && !IsUsable()) _canvasGroup->SetAlpha(0);  // they come once, with the start
}

bool AbilityInterface::IsUsable() const {
    return SeaMatch::_pGamePlayActive() && _actorBoatRegistered && _actorBoatRegistered->_pIsAlive() &&
           _actorBoatRegistered->_pIsInUse();
}

void AbilityInterface::RegisterAbilitiesForBoat(ActorLogicBoat& ship) {
    // Has to run before the ship is stored, because it clears _actorBoatRegistered. It also turns
    // off buttons for which the new ship has no ability.
    UnRegisterAllAbilities();
    _actorBoatRegistered = &ship;
    if (!ship._pIsPlayer())
        Log::Warning(
            "AbilityInterface - registering ability interface for a non local boat, is this intended, I dont think "
            "so. ");
    // Both kinds count from 0, as each has its own list of buttons. A null ability still uses up
    // its index, so those after it keep their places.
    size_t index = 0;
    for (const auto& ability : ship._pAbilitiesPassive()) RegisterAbility(ability.get(), index++);
    index = 0;
    for (const auto& ability : ship._pAbilitiesActive()) RegisterAbility(ability.get(), index++);
}

void AbilityInterface::RegisterAbility(AbilityInGame* ability, size_t index) {
    if (!ability) return;
    const auto setUp = [&](const auto& buttons, const char* kind) {
        if (buttons[index]) return buttons[index]->SetUpFromAbilityInstance(ability);
        Log::Warning(Format("AbilityInterface - cant register ability, null {0} button list element at index: {1}",
                            kind, index));
    };
    // A passive ability beyond the last button is passed over silently, an active one is logged.
    // An empty entry within either list is logged too.
    if (ability->_pIsPassive()) {
        if (index < _btnsPassive.size()) setUp(_btnsPassive, "passive");
    } else if (index < _btnsActive.size()) setUp(_btnsActive, "active");
    else
        Log::Warning(Format("AbilityInterface - cant register ability, active button index out of range: {0} >= {1}",
                            index, _btnsActive.size()));
}

void AbilityInterface::UnRegisterAllAbilities() {
    _actorBoatRegistered = nullptr;
    for (const auto& button : _btnsPassive)
        if (button) button->ResetAndTurnOff();
    for (const auto& button : _btnsActive)
        if (button) button->ResetAndTurnOff();
}

void AbilityInterface::EachFrame() {
    const bool isUsable = IsUsable();
    if (_canvasGroup) {
        // The alpha moves by 1 a second: with frames of 0.02 seconds it takes about 50 of them
        // from hidden to full.
        _canvasGroup->SetAlpha(MoveTowards(_canvasGroup->Alpha(), isUsable ? 1.0f : 0.0f, Time::Delta()));
        _canvasGroup->SetBlocksHits(isUsable);
    }
    constexpr Key Keys[] = {Key::B, Key::N};
    // B presses button 0 and N button 1. With a single active button the bound is min(2, 1) = 1,
    // and N does nothing.
    for (size_t i = 0; i < std::min(std::size(Keys), _btnsActive.size()); ++i)
        if (_btnsActive[i] && Input::KeyPressed(Keys[i])) _btnsActive[i]->OnBtnUseAbility();
}
