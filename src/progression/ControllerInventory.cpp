/*
 * Holds gold, gems and the owned skins of each ship, and keeps them in the save slot as text. The
 * static calls go through Started, which gives nothing before start-up. A setter changes the
 * memory first, then saves unless told not to, then raises its event, and it ends early when
 * nothing changes. ReloadData reads everything anew from the slot, at start-up and whenever it is
 * called through the reloader.
 */
#include "progression/ControllerInventory.h"

#include "engine/core/Extensions.h"
#include "persistence/SaveSlotFacade.h"
#include "progression/GameData.h"

using TovakEngine::SaveSlotFacade;

DESCRIBE(ControllerInventory, InitialisationObject)

namespace {

constexpr const char* DEBUG_LOG_PREFIX = "ControllerInventory - ";
constexpr const char *SAVE_KEY_CURRENCY_SOFT = "CI_CS", *SAVE_KEY_CURRENCY_HARD = "CI_CH",
                     *SAVE_KEY_OWNED_SHIP_SKINS = "CI_OSS";

}  // namespace

void ControllerInventory::startInitialising() {
    // Started turns down only WAITING_TO_START, so from here on the static calls work, also for
    // listeners to the events that ReloadData raises.
    _currentState = InitialisationState::INITIALISING;
    Object().KeepAcrossScenes();
    ControllerDataReloader::_pInstance().RegisterObj(this);
    ReloadData();
    _currentState = InitialisationState::FINISHED;
}

void ControllerInventory::ReloadData() {
    LoadShipSkinsOwned();
    LoadCurrencies();
}

// ---- gold and gems ----

void ControllerInventory::_pCurrencySoft(double amount) {
    SetCurrency(&ControllerInventory::_currencySoft, _OnCurrentyChangeSoft, amount);
}
void ControllerInventory::_pCurrencyHard(double amount) {
    SetCurrency(&ControllerInventory::_currencyHard, _OnCurrentyChangeHard, amount);
}

void ControllerInventory::SetCurrency(double ControllerInventory::*currency, Event<double>& event, double amount) {
    if (!Started())
        return Log::Warning(std::string(DEBUG_LOG_PREFIX) +
                            "setting currency but inventory not loaded yet, request lost");
    // exchange sets the new amount and hands back the old one; if both are equal, nothing is saved
    // or announced.
    if (std::exchange((*Started()).*currency, amount) == amount) return;
    Started()->SaveCurrencies();
    event(amount);
}

void ControllerInventory::SaveCurrencies() const {
    SaveSlotFacade::SetString(SAVE_KEY_CURRENCY_SOFT, ToText(_currencySoft));
    SaveSlotFacade::SetString(SAVE_KEY_CURRENCY_HARD, ToText(_currencyHard));
}

void ControllerInventory::LoadCurrencies() {
    // A missing or empty entry is 0 without a word; "abc" or an infinite amount is 0 with an error
    // in the log.
    const auto read = [](const char* key) {
        const std::string text = SaveSlotFacade::GetString(key).value_or("");
        const auto amount = TryParse<double>(text);
        const bool isValid = amount && std::isfinite(*amount);
        if (!text.empty() && !isValid) Log::Error(Format("{0}\"{1}\" is no amount", DEBUG_LOG_PREFIX, text));
        return isValid ? *amount : 0;
    };
    _currencySoft = read(SAVE_KEY_CURRENCY_SOFT);
    _currencyHard = read(SAVE_KEY_CURRENCY_HARD);
    // Both amounts are set before either event, so a listener to one never sees an outdated other.
    // The events come at each load, changed or not.
    _OnCurrentyChangeSoft(_currencySoft);
    _OnCurrentyChangeHard(_currencyHard);
}

// ---- skins ----

ControllerInventory::OwnedSkins* ControllerInventory::FindOwned(const std::string& internalShipId) {
    const auto found = std::ranges::find(_ownedShipSkins, internalShipId, &OwnedSkins::shipId);
    return found == _ownedShipSkins.end() ? nullptr : &*found;
}
ControllerInventory::OwnedSkins& ControllerInventory::EnsureOwned(const std::string& internalShipId) {
    OwnedSkins* const found = FindOwned(internalShipId);
    // The reference holds only until another ship is added, as the vector may move its elements.
    return found ? *found : _ownedShipSkins.emplace_back(OwnedSkins{internalShipId, {}});
}

bool ControllerInventory::GetShipSkinOwned(const std::string& internalShipId, int skinIdx) {
    const OwnedSkins* const owned = Started() ? Started()->FindOwned(internalShipId) : nullptr;
    return owned && CollectionExtensions::Contains(owned->indices, skinIdx);
}
bool ControllerInventory::GetShipSkinOwned(const Ship& ship, int skinIdx) {
    return GetShipSkinOwned(ship._pInternalId(), skinIdx);
}

void ControllerInventory::SetShipSkinOwned(const std::string& internalShipId, int skinIdx, bool owned, bool andSave) {
    // An unknown ship counts as not owned, so taking a skin away from it ends here and adds no
    // entry.
    if (!Started() || GetShipSkinOwned(internalShipId, skinIdx) == owned) return;
    auto& indices = Started()->EnsureOwned(internalShipId).indices;
    // The test above has found the skin not owned, so this makes no duplicate.
    if (owned) indices.push_back(skinIdx);
    else std::erase(indices, skinIdx);
    if (andSave) Started()->SaveShipSkinsOwned();
    _OnShipSkinOwnedChanged(internalShipId, skinIdx, owned);
}
void ControllerInventory::SetShipSkinOwned(const Ship& ship, int skinIdx, bool owned, bool andSave) {
    SetShipSkinOwned(ship._pInternalId(), skinIdx, owned, andSave);
}

namespace {

// Every skin of every ship.
template <class Visit>
void ForEachSkin(Visit&& visit) {
    const auto& catalogue = GameData::_pInstance()->_pShipData();
    if (!catalogue) return;
    for (const Ship& ship : catalogue->_pShips())
        for (int skin = 0; skin < ship._pNumSkins(); ++skin) visit(ship, skin);
}

}  // namespace

void ControllerInventory::SetAllSkinsOwned(bool owned, bool andSave) {
    // Nothing is saved skin by skin; the whole is written once below. Skin 0 is passed as owned
    // either way, so taking all away leaves each ship its default.
    ForEachSkin([&](const Ship& ship, int skin) { SetShipSkinOwned(ship, skin, skin == 0 || owned, false); });
    if (andSave) SaveShipSkinsOwned();
}

int ControllerInventory::GetNumShipSkinsUnlocked() {
    int count = 0;
    ForEachSkin([&](const Ship& ship, int skin) { count += skin > 0 && GetShipSkinOwned(ship, skin); });
    return count;
}

// "Ship01_Huntmaster:0,2;Ship03_GreasyFleece:0"
void ControllerInventory::SaveShipSkinsOwned() const {
    std::string text;
    for (const auto& [shipId, indices] : _ownedShipSkins) {
        text += (text.empty() ? "" : ";") + shipId + ":";
        for (size_t i = 0; i < indices.size(); ++i) text += (i ? "," : "") + ToText(indices[i]);
    }
    SaveSlotFacade::SetString(SAVE_KEY_OWNED_SHIP_SKINS, text);
}

void ControllerInventory::LoadShipSkinsOwned() {
    _ownedShipSkins.clear();
    // Each catalogue ship gets skin 0 before the slot is read, so a save that lacks it cannot take
    // it away.
    if (const auto& catalogue = GameData::_pInstance()->_pShipData())
        for (const Ship& ship : catalogue->_pShips()) EnsureOwned(ship._pInternalId()).indices = {0};
    for (const std::string& piece : Split(SaveSlotFacade::GetString(SAVE_KEY_OWNED_SHIP_SKINS).value_or(""), ';')) {
        const std::vector<std::string> parts = Split(piece, ':');
        if (parts.size() != 2) continue;
        // A ship that the catalogue lacks gets an entry too, so the next save keeps it.
        auto& indices = EnsureOwned(parts[0]).indices;
        // Skin 0 is there already for a catalogue ship; AddExclusive keeps it single, so "0,2"
        // ends as 0 and 2.
        for (const std::string& text : Split(parts[1], ','))
            if (const auto index = TryParse<int>(text)) Extensions::AddExclusive(indices, *index);
            else if (!text.empty()) Log::Error(Format("{0}\"{1}\" is no skin", DEBUG_LOG_PREFIX, text));
    }
}
