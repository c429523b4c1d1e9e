// The player's purse and wardrobe: gold, gems, and the skins of ships.
#pragma once

#include <string>
#include <vector>

#include "engine/core/ControllerBase.h"
#include "engine/core/InitialisationObject.h"
#include "persistence/ControllerDataReloader.h"

class Ship;

class ControllerInventory : public ControllerBase<ControllerInventory, InitialisationObject>, public iReloadableObj {
    DESCRIBED(ControllerInventory)
public:
    static inline Event<double> _OnCurrentyChangeSoft, _OnCurrentyChangeHard;  // the new amount
    static inline Event<std::string, int, bool>
        _OnShipSkinOwnedChanged;  // ship, index of the skin, whether it is owned

    static double _pCurrencySoft() { return Started() ? Started()->_currencySoft : 0; }  // gold
    static void _pCurrencySoft(double amount);
    static double _pCurrencyHard() { return Started() ? Started()->_currencyHard : 0; }  // gems
    static void _pCurrencyHard(double amount);

    static bool GetShipSkinOwned(const std::string& internalShipId, int skinIdx);
    static bool GetShipSkinOwned(const Ship& ship, int skinIdx);
    static void SetShipSkinOwned(const std::string& internalShipId, int skinIdx, bool owned, bool andSave = true);
    static void SetShipSkinOwned(const Ship& ship, int skinIdx, bool owned, bool andSave = true);
    void SetAllSkinsOwned(bool owned, bool andSave = true);  // the default skins stay owned
    static int GetNumShipSkinsUnlocked();                    // beside the default ones

    void SaveCurrencies() const;
    void LoadCurrencies();
    void SaveShipSkinsOwned() const;
    void LoadShipSkinsOwned();
    void ReloadData() override;

protected:
    void startInitialising() override;

private:
    // None before start-up: what is asked then has neutral answers, and what is said is lost.
    static ControllerInventory* Started() {
        const bool isStarted = _pExists() && _pInstance()->_currentState != InitialisationState::WAITING_TO_START;
        return isStarted ? _pInstance().Get() : nullptr;
    }
    struct OwnedSkins {
        std::string shipId;
        std::vector<int> indices;  // in the order of gaining
    };
    static void SetCurrency(double ControllerInventory::*currency, Event<double>& event, double amount);
    OwnedSkins* FindOwned(const std::string& internalShipId);
    OwnedSkins& EnsureOwned(const std::string& internalShipId);

    double _currencySoft = 0, _currencyHard = 0;
    std::vector<OwnedSkins> _ownedShipSkins;  // ships of the catalogue, then others from the save slot
};
