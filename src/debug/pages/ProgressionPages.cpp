/*
 * Builds the pages for what a player owns and has done: achievements, inventory, loadout, profile,
 * statistics and the balancing values. Helpers list crews and ships as one type, so the same page
 * builders serve both. Buttons call the progression controllers directly, and labels and texts are
 * functions that ask those controllers again. The objects are listed while the pages are being
 * built, so GameData has to exist before RegisterProgression is called.
 */
#include "debug/expose/DefaultExposeScreen.h"
#include "debug/expose/ExposeDebugMenu.h"
#include "debug/menu/TovakDebugMenuManager.h"
#include "debug/pages/Pages.h"
#include "debug/screens/DevScreens.h"
#include "online/config/RemoteConfigReader.h"
#include "presentation/screens/ScreenFacade.h"
#include "progression/Ability.h"
#include "progression/Achievement.h"
#include "progression/ControllerInventory.h"
#include "progression/ControllerLoadout.h"
#include "progression/ControllerPlayerProfile.h"
#include "progression/ControllerPlayerStats.h"
#include "progression/ControllerRewards.h"
#include "progression/GameData.h"
#include "progression/RunningMatch.h"
#include "progression/eGameModes.h"
#include "runtime/core/Random.h"
#include "runtime/picture/Texture.h"

namespace {

using Objects = std::vector<Ref<LoadoutObject>>;

DebugPage NewPage(const std::string& name) { return std::make_shared<TovakDebugMenu>(name); }

template <class List>
Objects AllOf(List& list) {
    // Copies the references into the common base type, so crews and ships can share one list.
    return Objects(list.begin(), list.end());
}
Objects Ships() { return AllOf(GameData::_pInstance()->_pShipData()->_pShips()); }
Objects Crews() { return AllOf(GameData::_pInstance()->_pCrewData()->_pCrews()); }
Objects CrewsAndShips() {
    // Crews come first, then ships; the pages that use this list show them in that order.
    Objects all = Crews();
    for (const auto& ship : Ships()) all.push_back(ship);
    return all;
}

std::string Padded(std::string text, size_t length) {
    // Fills up with spaces but never cuts: \"abc\" padded to 5 gets two spaces, while a text
    // longer than the length stays whole and pushes its column to the right.
    text.resize(std::max(text.size(), length), ' ');
    return text;
}
// Without the folder that it was loaded from.
std::string NameOf(const Resource& resource) { return Split(resource.Name(), '/').back(); }
// 10 becomes \"+10\"; -10 already has its sign, and 0 gets none.
std::string Signed(int amount) { return (amount > 0 ? "+" : "") + ToText(amount); }

// ---- achievements ----

std::string AchievementLines() {
    std::string lines;
    // Empty entries are skipped. The closing quote is added before the padding, so it stands right
    // behind the description and not at the column's end.
    for (const Ref<Achievement>& achievement : ControllerAchievements::_pInstance()->_pAchievements())
        if (achievement)
            lines += Padded(NameOf(*achievement), 30) + "\"" + Padded(achievement->GetDescription() + "\"", 40) +
                     ToText(achievement->IsComplete()) + "\n";
    return lines;
}

void RegisterAchievements() {
    const auto page = NewPage("Achievements");
    page->AddInfoTextFunction(&AchievementLines, true);
    TovakDebugMenuManager::RegisterRootDebugMenu(page);
}

// ---- purse and skins ----

DebugPage SkinsPage(const Ref<Ship>& ship) {
    // The buttons keep the id and the skin's index, not the ship, and ask the inventory by these.
    const std::string id = ship->_pInternalId();
    const auto page = NewPage(id);
    page->AddInfoTextFunction([] { return std::string("Set owned skins..."); }, false);
    for (int i = 0; i < ship->_pNumSkins(); ++i) {
        // Asked at each call, so the label shows the present state and a press sets the opposite
        // of it, even after UNLOCK ALL has changed it meanwhile.
        const auto isOwned = [=] { return ControllerInventory::GetShipSkinOwned(id, i); };
        page->Add([=] { return Format("{0}: {1}", i, isOwned()); },
                  [=] { ControllerInventory::SetShipSkinOwned(id, i, !isOwned()); });
    }
    return page;
}

DebugPage OwnedSkinsPage() {
    const auto page = NewPage("OWNED SHIP SKINS");
    page->AddInfoTextFunction(
        [] { return Format("Skins unlocked: {0}", ControllerInventory::GetNumShipSkinsUnlocked()); }, true);
    page->Add("UNLOCK ALL", [] { ControllerInventory::_pInstance()->SetAllSkinsOwned(true); });
    page->Add("LOCK ALL", [] { ControllerInventory::_pInstance()->SetAllSkinsOwned(false); });
    for (const auto& ship : Ships()) page->Add(SkinsPage(ship.As<Ship>()));
    return page;
}

DebugPage CurrencyPage() {
    using Inventory = ControllerInventory;
    const auto page = NewPage("CURRENCY");
    page->AddInfoTextFunction(
        [] { return Format("Soft: {0:N0}\nHard: {1:N0}", Inventory::_pCurrencySoft(), Inventory::_pCurrencyHard()); },
        false);
    // The text follows the purse by itself, which is why it was added without a refresh button.
    page->_pContinuouslyRefreshInfoText(true);
    // The purse stops at zero: with 50 in it, -100 gives max(-50, 0), so 0 is stored. The 0. is a
    // double because std::max needs both of its arguments to have one type.
    for (const int amount : {1, 10, 100, 1000, -1, -10, -100, -1000})
        page->Add(Signed(amount) + " Soft",
                  [=] { Inventory::_pCurrencySoft(std::max(Inventory::_pCurrencySoft() + amount, 0.)); });
    for (const int amount : {1, 10, 100, 1000, -1, -10, -100, -1000})
        page->Add(Signed(amount) + " Hard",
                  [=] { Inventory::_pCurrencyHard(std::max(Inventory::_pCurrencyHard() + amount, 0.)); });
    return page;
}

void RegisterInventory() {
    const auto page = NewPage("INVENTORY");
    page->Add(OwnedSkinsPage());
    page->Add(CurrencyPage());
    TovakDebugMenuManager::RegisterRootDebugMenu(page);
}

// ---- loadout ----

std::string DisplayName(const Ref<LoadoutObject>& object) { return object ? object->_pDisplayNameLocalised() : ""; }

// Without a ship the skin is given as 0, and an empty slot leaves its name blank.
std::string LoadoutLines() {
    const auto ship = ControllerLoadout::_pShip();
    return Format("Ship:      {0}\nShip Skin: {1}\nCrew 1:    {2}\nCrew 2:    {3}", DisplayName(ship),
                  ship ? ControllerLoadout::GetShipSkinIdx(*ship) : 0, DisplayName(ControllerLoadout::_pCrew1()),
                  DisplayName(ControllerLoadout::_pCrew2()));
}

DebugPage ChoicePage(const char* name, eLoadOutObject slot, const Objects& objects, const std::string& mark) {
    const auto page = NewPage(name);
    for (const auto& object : objects) {
        const auto text = [=] {
            // Compares with what the slot holds now, so the mark also follows a choice made
            // elsewhere once the label is read again.
            const bool isChosen = ControllerLoadout::GetLoadoutObjectData(slot) == object;
            return "[" + (isChosen ? mark : "  ") + "] " + DisplayName(object);
        };
        // The page is captured by reference, because a shared pointer in the action of its own
        // button would keep the page alive for good. The button belongs to the page, so the
        // reference holds as long as the action does.
        page->Add(text, [=, &menu = *page] {
            ControllerLoadout::SetLoadoutObjectInternalId(slot, object->_pInternalId(), true, true);
            for (const auto& button : menu._pButtons()) button->OnShow();  // the one before loses its mark
        });
    }
    return page;
}

void RegisterLoadout() {
    const auto page = NewPage("LOADOUT"), slots = NewPage("Slots");
    page->AddInfoTextFunction(&LoadoutLines, true);
    page->Add(ChoicePage("SHIP", eLoadOutObject::SHIP, Ships(), "X"));
    page->Add(ChoicePage("CREW 1", eLoadOutObject::CREW_1, Crews(), "✔"));
    page->Add(ChoicePage("CREW 2", eLoadOutObject::CREW_2, Crews(), "✔"));
    // Slots count from 0 in the code and from 1 on the button: \"Assign to Slot 1\" passes 0.
    for (int slot = 0; slot < ControllerLoadout::MAX_LOADOUTS; ++slot)
        slots->Add(Format(" Assign to Slot {0} ", slot + 1), [slot] {
            // The loadout is assigned to the slot first and then saved under the same index.
            ControllerLoadout::AssignCurrentLoadoutToSlot(slot);
            ControllerLoadout::SaveCurrentToSlot(slot, false);
        });
    page->Add(slots);
    TovakDebugMenuManager::RegisterRootDebugMenu(page);
}

// ---- profile ----

DebugPage ShardsPage() {
    const auto page = NewPage("SHARDS");
    for (const auto& object : CrewsAndShips()) {
        const std::string id = object->_pInternalId();
        // The page bears the translated name, but the shards are counted by the internal id, which
        // does not change with the language.
        const auto own = NewPage(DisplayName(object));
        own->AddInfoTextFunction(
            [id] { return Format("Shards: {0}", ControllerPlayerProfile::_pInstance()->GetLoadoutObjectShards(id)); },
            false);
        own->_pContinuouslyRefreshInfoText(true);
        // Amounts go on unchecked by the page; unlike with the purse, no lower limit is applied
        // here.
        for (const int amount : {1, 10, 100, -1, -10, -100})
            own->Add(Signed(amount),
                     [=] { ControllerPlayerProfile::_pInstance()->AddLoadoutObjectShards(id, amount); });
        page->Add(own);
    }
    return page;
}

DebugPage LevelsPage() {
    const auto page = NewPage("LEVELS");
    for (const auto& object : CrewsAndShips())
        page->Add("+1 " + object->_pInternalId(), [id = object->_pInternalId()] {
            ControllerPlayerProfile::_pInstance()->AddLoadoutObjectLevel(id, 1);
        });
    return page;
}

DebugPage TrophiesPage() {
    const auto page = NewPage("TROPHIES");
    page->AddInfoTextFunction([] { return ToText(ControllerPlayerProfile::_pTrophyCount()); }, true);
    for (const int amount : {1, 10, 100, -1, -10, -100})
        page->Add(Signed(amount), [=, &menu = *page] {
            ControllerPlayerProfile::_pInstance()->AddTrophies(amount);
            menu.RefreshText();
        });
    return page;
}

std::string AvatarLines() {
    std::string lines;
    for (int i = 0; i < GameData::_pInstance()->_pNumAvatars(); ++i) {
        // A copy that lives for one round; the reference to its achievement below must not be kept
        // longer. A missing sprite or achievement leaves the name blank, but its column keeps its
        // width.
        const Avatar avatar = GameData::_pInstance()->GetAvatar(i);
        const auto& achievement = avatar._unlockedByAchievement;
        lines += Padded((avatar._sprite ? NameOf(*avatar._sprite) : "") + " - ", 20) +
                 "Unlocked by ach: " + Padded((achievement ? NameOf(*achievement) : "") + ": ", 30) +
                 "Unlocked: " + ToText(avatar._pIsUnlocked()) + "\n";
    }
    return lines;
}

bool CanWinShip() {
    const auto gameData = GameData::_pInstance();
    // One fitting entry is enough: it must be found by its id, be a ship, be winnable and have a
    // chance that is not negative. Crews and unknown ids are passed over.
    for (const auto& [id, chance] : gameData->GetBrFsRewardChancesForArena(RunningMatch::_pCurrentArena())) {
        const auto object = gameData->GetLoadoutObjectDataByInternalId(id);
        if (object && object->_pCrewOrShip() == eCrewOrShip::SHIP && object->_pCanBeWon() && chance >= 0) return true;
    }
    return false;
}

void RegisterProfile() {
    const auto page = NewPage("PLAYER PROFILE"), avatars = NewPage("AVATARS");
    avatars->AddInfoTextFunction(&AvatarLines, true);
    // These pages are not registered; the buttons that lead to them keep them alive.
    for (const DebugPage& part : {ShardsPage(), LevelsPage(), TrophiesPage(), avatars}) page->Add(part);
    page->Add("Unlock character test", &Pages::WinShip);
    TovakDebugMenuManager::RegisterRootDebugMenu(page);
}

// ---- statistics ----

using Stats = ControllerPlayerStats;

DebugPage EventsPage() {
    const auto page = NewPage("Events Completed...");
    // GAME_MODE_COUNT is the end and gets no button itself. The loop relies on the types being
    // numbered without gaps from 0, so a new one before the end appears on its own.
    for (int i = 0; i < int(eGameTypes::GAME_MODE_COUNT); ++i) {
        const auto type = eGameTypes(i);
        page->Add([=] { return ToText(type) + ": " + ToText(Stats::GetNumEventsCompleted(type)); },
                  [=] { Stats::RegisterEventCompleted(type); });
    }
    return page;
}

// The favourite may be any callable whose result converts to a LoadoutObject reference, so the
// crew and ship getters both fit. Counting and using go by internal id through plain function
// pointers.
template <class Favourite>
DebugPage UsedPage(const char* name, const Objects& objects, Favourite favourite, int (*count)(const std::string&),
                   void (*use)(const std::string&)) {
    const auto page = NewPage(name);
    page->AddInfoTextFunction(
        [=] {
            const Ref<LoadoutObject> most = favourite();
            // Nothing may have been used yet; the name is then left blank.
            return "Favourite: " + (most ? most->_pInternalId() : "");
        },
        true);
    for (const auto& object : objects)
        page->Add([=, id = object->_pInternalId()] { return id + ": " + ToText(count(id)); },
                  [=, id = object->_pInternalId(), &menu = *page] {
                      use(id);
                      // One more use can change the favourite, so the text is read again after the
                      // count has gone up.
                      menu.RefreshText();
                  });
    return page;
}

void RegisterStatistics() {
    const auto page = NewPage("Player Stats");
    // Registered while still empty; the list shares the page, so the buttons added below appear
    // all the same.
    TovakDebugMenuManager::RegisterRootDebugMenu(page);
    page->Add("Reset All", [&menu = *page] {
        Stats::ResetAll();
        // A reset changes every count on the page, while the press concerns one button, so all
        // labels are read again.
        for (const auto& button : menu._pButtons()) button->OnShow();
    });
    // Refers to the local page and is used just in this function. The label function inside copies
    // what it needs, since it stays with the button after the return.
    const auto add = [&](const char* label, auto get, std::function<void()> change) {
        page->Add([=] { return std::string(label) + ": " + ToText(get()); }, change);
    };
    add("Ships destroyed", &Stats::GetShipsDestroyed, &Stats::RegisterShipDestroyed);
    // Adds a random part of 100 at each press: a roll of 0.37 adds 37.
    add("Distance sailed", &Stats::GetDistanceSailedMetres,
        [] { Stats::RegisterDistanceSailed(LooksRandom::Float(0, 1) * 100); });
    // Registers one more than the record, so each press is a new highest amount: after 250 it
    // passes 251.
    add("Highest trophy amount", &Stats::GetHighestTrophyAmount,
        [] { Stats::RegisterNumTrophiesCurrentlyOwned(Stats::GetHighestTrophyAmount() + 1); });
    add("Events won", &Stats::GetNumEventsWon, &Stats::RegisterEventWon);
    add("Chests sold", &Stats::GetChestsSold, &Stats::RegisterChestSold);
    add("Islands won", &Stats::GetIslandsWon, &Stats::RegisterIslandWon);
    add("Abilities used", &Stats::GetAbilitiesUsed, &Stats::RegisterAbilityUsed);
    page->Add(EventsPage());
    page->Add(UsedPage("Crew Members Used...", Crews(), &Stats::GetFavouriteCrewMember, &Stats::GetTimesCrewMemberUsed,
                       &Stats::RegisterCrewMemberUsed));
    page->Add(UsedPage("Ships Used...", Ships(), &Stats::GetFavouriteShip, &Stats::GetTimesShipUsed,
                       &Stats::RegisterShipUsed));
}

// ---- what a server can change, too ----

using GetObject = std::function<Place()>;

// The type decides by which attribute the members are picked. The object comes through a function,
// so its place can be asked for when it is needed. The text derived from the name, such as
// BALANCING_GameData, is the same for two pages of one name.
template <class T>
DebugPage ValuesPage(const std::string& name, const GetObject& object) {
    return std::make_shared<ExposeDebugMenu<T>>(name, object, "BALANCING_" + name, 3);
}

// The same members in rows, as they can be reached with fingers.
void ShowValuesOnScreen() {
    const auto screen = DevScreens::Find("DefaultExposeScreen").As<TovakEngine::DefaultExposeScreen>();
    // Without that screen nothing happens, and the menu stays open.
    if (!screen) return;
    screen->AddRootObject("GameData", GameData::_pInstance());
    for (const auto& object : CrewsAndShips()) screen->AddRootObject(object->_pInternalId(), object);
    // The menu's window covers the whole display and takes the keys, so it has to go before the
    // popup is shown.
    TovakDebugMenuManager::_pInstance()->ExitAllMenus();
    Facades<ScreenFacade>::Instance()->ShowPopupOverlay(screen);
}

void RegisterBalancing() {
    using namespace TovakEngine::BaaS::RemoteConfigReader;
    const auto page = NewPage("BALANCING");
    page->AddInfoTextFunction(
        [] {
            return std::string(
                "Values count until the game ends. The next one begins with those of the slot that was used "
                "last, once this menu is opened.");
        },
        false);
    page->Add("All on a screen", &ShowValuesOnScreen);
    page->Add(ValuesPage<ConfigurableKeyValueAttribute>("GameData", [] { return PlaceOf(*GameData::_pInstance()); }));
    const auto abilities = NewPage("ABILITIES");
    // The function holds a counted reference to the object, so the object stays alive as long as
    // its page. GameData above is looked up anew instead.
    const auto add = [](TovakDebugMenu& menu, const std::string& name, const Ref<Referable>& object) {
        menu.Add(ValuesPage<ConfigurableFieldAttribute>(name, [object] { return PlaceOf(*object); }));
    };
    for (Ability& ability : GameData::_pInstance()->_pAbilityData()->_pAbilitites())
        add(*abilities, ability._pInternalId(), ability);
    page->Add(abilities);
    for (const auto& object : CrewsAndShips()) add(*page, object->_pInternalId(), object);
    TovakDebugMenuManager::RegisterRootDebugMenu(page);
}

}  // namespace

void Pages::WinShip() {
    // The loop below ends only with a win, so it must not begin when no ship can be won.
    if (!CanWinShip()) return;
    // An empty id means that the roll brought nothing, and it is repeated until one names a ship.
    std::string won;
    while (won.empty()) won = ControllerRewards::CheckForCardUnlock(eGameModes::RANKED_MODE, eCrewOrShip::SHIP, -1, 0);
    ControllerPlayerProfile::_pInstance()->UnlockLoadOutObj(won);
}

void Pages::RegisterProgression() {
    // The order of these calls is the order in which the pages are listed in the main menu.
    RegisterAchievements();
    RegisterInventory();
    RegisterLoadout();
    RegisterProfile();
    RegisterStatistics();
    RegisterBalancing();
}
