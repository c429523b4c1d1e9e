// Every text of the front end fits its place, in every language. A failure names the label and the language to look at.
#include "Messages.h"
#include "TestSaves.h"
#include "engine/core/Extensions.h"
#include "engine/core/PellowBuildInfo.h"
#include "engine/core/ViewExtensions.h"
#include "presentation/localisation/LocalisationFacade.h"
#include "presentation/localisation/LocalisationHelper.h"
#include "presentation/localisation/TovakUILocalize.h"
#include "presentation/screens/ScreenFacade.h"
#include "progression/Ability.h"
#include "progression/Achievement.h"
#include "progression/Arena.h"
#include "progression/GameData.h"
#include "progression/PowerUp.h"
#include "runtime/core/Game.h"
#include "runtime/core/Resources.h"
#include "runtime/interface/Label.h"
#include "runtime/interface/LayoutGroup.h"
#include "runtime/picture/Screen.h"
#include "ui/frontend/LootReward_CharacterCard.h"
#include "ui/frontend/RandomLoadingTip.h"
#include "ui/frontend/ScreenLayerCharacterPopup.h"
#include "ui/frontend/ScreenLoadoutSelect_Card.h"

namespace {

// Holds what the tests share: a running game, the measuring of a label, and the choice of texts
// for it. For a label on a screen, TextsOf picks the strings to try, mostly by the names of
// screen, label and parent, and ExpectFits compares the size of each with the label's rectangle.
// Texts are looked up in the language set at that moment, so a test must switch the language first
// and gather them afterwards.
struct TextsFitTest : testing::Test {
    TextsFitTest() {
        Game::Start();
        Game::RunFor(1.5f);
        LocalisationFacade::DO_DEBUG = false;
    }
    ~TextsFitTest() override { Game::Stop(); }

    static void ExpectFits(const Label& label, const std::string& where) {
        // Both sizes are in the label's own units, so the scale of the screen does not matter
        // here. One unit is allowed in each direction: in a place of 200 by 40 a text of 201 by 41
        // passes, and one of 202 by 40 fails.
        const Vec2 place = label.Rectangle()->GetRect().Size(), text = label.TextSize();
        EXPECT_TRUE(text.x <= place.x + 1 && text.y <= place.y + 1)
            << where << ": \"" << label.Text() << "\" takes " << ToText(text) << " of " << ToText(place);
    }
    static std::string Text(const std::string& key) { return LocalisationFacade::Instance().GetString(key); }

    // All that the game writes there.
    static std::vector<std::string> TextsOf(const Label& label, const ScreenBase& screen) {
        // A label with its own key needs no table: it writes its text anew in the current
        // language, and that one text is what gets tried. This comes before the choices by screen,
        // so those see only labels that are filled by code.
        if (auto* localised = label.Object().Get<TovakUILocalize>()) {
            localised->AssignTextFromKey();
            return {label.Text()};
        }
        if (label.Object().Get<RandomLoadingTip>()) return Variants("LOADING_TIP");
        // From here the first match wins, so exact names and parts must stand above the wider
        // cases that would swallow them. An empty list means the label is not measured at all.
        const std::string& name = screen._pScreenName();
        if (name == "ScreenYesNoPopup")
            return {Text("QUITGAME_CHECK"), Text("LEAVEGAME_CHECK"), Text("LEAVEGAME_CHECK2")};
        if (name == "ScreenConnectionLostPopup") return Variants("SCREEN_CONNECTION_LOST.MESSAGES");
        if (name == "ScreenWallOfTextPopup") return {Text("SCREEN_SETTINGS.BTN_CREDITS")};
        if (name == "ScreenLoadoutSelect") return TextsOfLoadout(label);
        const std::string& part = label.Object().Name;
        // Must come before the next case, which would give the winner's label the general team
        // texts.
        if (name == "ScreenResultsSeaBattle" && part == "Winner")
            return {Text("TEAM_NAME.TEAM_0"), Text("TEAM_NAME.TEAM_1"), Text("TEAM.ZOMBIES"), Text("TEAM.PIRATES")};
        if (name == "ScreenResultsSeaBattle" || name == "ScreenLayerTeamBoards") return Variants("TEAM");
        if (name == "ScreenLootCollected")
            return {Text("SCREEN_REWARD_LIST.NEW_ITEMS_UNLOCKED"),
                    Text("SCREEN_REWARD_LIST.NEW_ITEMS_UNLOCKED_PLURAL")};
        if (name == "ScreenOpenRewardChest")
            return {part == "Remaining" ? "Remaining chests to open: 10" : part == "Label" ? "View Plunder" : "10,000"};
        if (name == "ScreenSettings") return {PellowBuildInfo::_pBundleVersion()};
        if (name == "ScreenTrophyRoad") return {"+27,999"};
        if (name == "ScreenPlayerProfile") return TextsOfProfile(label);
        if (name == "ScreenLayerGameEventInfo") return TextsOfEvent(label.Object().Name);
        // Only the title shows a player's name here; the other labels of this screen go on to the
        // case for all names that begin with ScreenLayer.
        if (name == "ScreenLayerLoadoutView" && label.Object().Name == "Title") return {"Captain Longbeard"};
        if (name == "ScreenHUD" || name == "ScreenIslandHop") return TextsOfHud(label);
        if (name == "ScreenIslandPreStart") return {part == "Count" ? "GO!" : "Captain Longbeard"};
        if (name == "ScreenIslandResults" && part == "Winner") return {"Captain Longbeard"};
        // Catches the island screens not handled above, so a special case for one of them belongs
        // before this line.
        if (name.starts_with("ScreenIsland") || name == "ScreenLobbyDev") return {};  // names and numbers
        if (name == "ScreenPlayerHome") return TextsOfHome(part);
        if (name == "ScreenLobbySeaBattle") return TextsOfLobby(part, label.Object().Parent()->Name);
        if (name == "ScreenLayerFrontEndCommon") return {"88,888,888"};
        if (name == "ScreenLayerDeathAtSea") return Variants("SCREEN_DEATH_AT_SEA.TITLE");
        // The parent decides between two labels that are both called Text: the one under Remark is
        // tried with the remarks made at sea, the others are left to their own test.
        if (name == "ScreenLayerCharacterPopup" && part == "Text" && label.Object().Parent()->Name == "Remark")
            return TextsOfRemarks();
        if (name == "ScreenLayerCharacterPopup" && part == "Text") return {};  // InTheBoxesOfTheTutorial
        if (name == "ScreenLayerCharacterPopup") return TextsOfSpeakers();
        // Takes the screen layers that remain, choosing by the label's name alone. A layer with
        // texts of its own needs its case above this one.
        if (name.starts_with("ScreenLayer")) return OfShipsAndSailors(label);
        // A label nobody has described fails the test and is not passed over quietly, so whoever
        // adds a screen must say here what its labels can show.
        ADD_FAILURE() << screen._pScreenName()
                      << " has a label whose texts are not known here: " << label.Object().Name;
        return {};
    }
    // Endings of message keys: "03" stands for the key FTUE_MSG_03. The list serves both the
    // remarks in the test of all screens and the test of the tutorial's boxes, so a message added
    // here is measured in both.
    static constexpr const char* AtSea[] = {"01FS", "03",   "06FS", "09FS",        "10",   "11FS",
                                            "12FS", "13",   "14",   "BR_POWERUPS", "06BR", "06_BR_ENEMYATTACK",
                                            "07BR", "08BR", "09BR"};
    static std::vector<std::string> TextsOfRemarks() {
        std::vector<std::string> texts;
        for (const char* const text : AtSea) texts.push_back(Text(std::string("FTUE_MSG_") + text));
        return texts;
    }
    static std::vector<std::string> TextsOfSpeakers() {
        return {Text("FTUE_BUBBLE_BEARD"), Text("CREW.ARMSTRONG.NAME"), Text("CREW.SCURVY.NAME"),
                Text("CREW.NAME.SPARKY")};
    }
    static std::vector<std::string> TextsOfHome(const std::string& part) {
        if (part == "Name") return {"Captain Barnacle"};
        if (part == "Rules") return OfAll("GAME_RULES", ".NAME");
        // 604799 seconds is one second less than a week, that is 6 days, 23 hours, 59 minutes and
        // 59 seconds, so each part of the time is as large as it can be. Other labels get a large
        // number.
        return {part == "TimeLeft" ? LocalisationHelper::ToStringDHMS(TimeSpan::FromSeconds(604799), true, false, false,
                                                                      true, true, true, true)
                                   : "27,999"};
    }
    static std::vector<std::string> TextsOfLobby(const std::string& part, const std::string& holder) {
        // The label's own name is asked before its parent's, so a title inside Event is tried with
        // the names of the rules and not with their descriptions.
        if (part == "Title") return OfAll("GAME_RULES", ".NAME");
        if (holder == "Event") return OfAll("GAME_RULES", ".DESC");
        if (part == "Subtitle") {
            std::vector<std::string> texts;
            // The names come from the game's data and not from a list of keys, so a new arena is
            // measured without a change here.
            for (const Arena& arena : GameData::_pInstance()->_pArenaData()->_pArenas())
                texts.push_back(arena._pNameLocalised());
            return texts;
        }
        if (part == "Label") return {"+1"};
        return {part == "Text" ? "16 / 16" : "Captain Longbeard"};
    }
    static std::vector<std::string> TextsOfHud(const Label& label) {
        const std::string& part = label.Object().Name;
        const std::string& holder = label.Object().Parent()->Name;
        // One title serves several purposes at sea, so it is tried with message titles, the titles
        // shown at death and the names of the power-ups. The last are put in capitals, which
        // usually take more room.
        if (part == "Title") {
            std::vector<std::string> texts = OfAll("IN_GAME_MESSAGING", ".TITLE");
            std::ranges::copy(Variants("SCREEN_DEATH_AT_SEA.TITLE"), std::back_inserter(texts));
            for (const PowerUp& powerUp : PowerUpCatalogue::All())
                texts.push_back(LocalisationFacade::Instance().InCapitals(powerUp._pNameLocalised()));
            return texts;
        }
        if (part == "Subtitle") {
            std::vector<std::string> texts = OfAll("IN_GAME_MESSAGING", ".SUBTITLE");
            texts.push_back(Text("TEXT_LEVELUP"));
            return texts;
        }
        if (holder == "Spectator") return {Text("SCREEN_HUD.SPECTATOR")};
        // The text has a place for a number, which must be filled before measuring; two digits
        // stand for the wait.
        if (holder == "Respawn") return {Format(Text("SCREEN_HUD.RESPAWN"), 10)};
        if (holder == "Afloat" || holder == "Cursed") return {"16/16"};
        return {};  // names and numbers
    }
    static std::vector<std::string> TextsOfLoadout(const Label& label) {
        const auto* card = label.Object().GetAbove<ScreenLoadoutSelect_Card>();
        // Cards at index 0 and 1 are measured and those from 2 on are skipped, which saves trying
        // every object's name on each of them. Labels outside a card have none above them and go
        // on to the choices below.
        if (card && card->Object().Parent()->Name == "Cards" && card->transform().Index() > 1) return {};  // all alike
        // Takes the getter as a pointer to a member, so names and types can share one loop over
        // all loadout objects. The strings are put in capitals before they are measured.
        const auto ofAll = [](std::string (LoadoutObject::*text)() const) {
            std::vector<std::string> texts;
            for (const auto& object : GameData::_pInstance()->_pLoadoutObjects())
                texts.push_back(LocalisationFacade::Instance().InCapitals(((*object).*text)()));
            return texts;
        };
        const std::string& name = label.Object().Name;
        if (name == "Name") return ofAll(&LoadoutObject::_pDisplayNameLocalised);
        if (name == "Type") return ofAll(&LoadoutObject::_pTypeLocalised);
        if (name == "Rarity") return Variants("RARITY");
        if (name == "Level" || name == "Number") return {"99"};
        // More than is needed, so that the number before the stroke has four digits too.
        if (name == "Progress") return {"1888/1000"};
        return name == "Label" ? Variants("SCREEN_LOADOUT.SORT_MODE") : std::vector<std::string>{"8,888"};
    }
    static std::vector<std::string> TextsOfProfile(const Label& label) {
        const GameData& data = *GameData::_pInstance();
        std::vector<std::string> texts;
        const std::string& statistic = label.Object().Parent()->Name;
        if (label.Object().Name == "Name") return {"Captain Barnacle"};
        if (label.Object().Name == "Reason") {
            // Avatars that no achievement unlocks have no reason to show and add nothing.
            for (int avatar = 0; avatar < data._pNumAvatars(); ++avatar)
                if (const auto achievement = data.GetAvatar(avatar)._unlockedByAchievement)
                    texts.push_back(achievement->GetDescription());
        } else if (statistic == "FavouriteMate" || statistic == "FavouriteShip") {
            // The two favourites share this branch, and the parent's name tells which kind is
            // wanted. Names of the other kind are left out, since they could not appear there.
            const auto kind = statistic == "FavouriteShip" ? eCrewOrShip::SHIP : eCrewOrShip::CREW;
            for (const auto& object : data._pLoadoutObjects())
                if (object->_pCrewOrShip() == kind) texts.push_back(object->_pDisplayNameLocalised());
        } else if (statistic == "Distance") return {Format(Text("FORMAT.METRES"), "1,284,203")};
        else return {"27,999"};
        return texts;
    }
    static std::vector<std::string> TextsOfEvent(const std::string& label) {
        if (label == "Title") return OfAll("GAME_RULES", ".NAME");
        if (label == "Description") return OfAll("GAME_RULES", ".DESC");
        // The longest time below one week again, as on the home screen.
        if (label == "Left")
            return {LocalisationHelper::ToStringDHMS(TimeSpan::FromSeconds(604799), true, false, false, true, true,
                                                     true, true)};
        std::vector<std::string> texts;
        if (label == "PrizeName") {
            for (const Ref<LoadoutObject>& prize : GameData::_pInstance()->_pLoadoutObjects())
                texts.push_back(prize->_pDisplayNameLocalised());
            return texts;
        }
        // Any label not named above gets the names of the arenas, so a new kind of label on this
        // screen would be tried with those unless it has a case of its own.
        for (const Arena& arena : GameData::_pInstance()->_pArenaData()->_pArenas())
            texts.push_back(arena._pNameLocalised());
        return texts;
    }
    // By the object that shows it.
    static std::vector<std::string> OfShipsAndSailors(const Label& label) {
        const std::string& name = label.Object().Name;
        std::vector<std::string> result;
        const auto add = [&](const std::string& text) { result.push_back(text); };
        // The loops run through all the game's data and keep only what suits the label's name. The
        // conditions are separate, not a chain, and a name that suits none leaves the result empty
        // for the cases further down.
        for (const Ref<LoadoutObject>& object : GameData::_pInstance()->_pLoadoutObjects()) {
            if (name == "Type") add(LocalisationFacade::Instance().InCapitals(object->_pTypeLocalised()));
            if (name == "Description") add(object->_pDescriptionLocalised());
            if (name == "Name" || name == "Ship")
                add(LocalisationFacade::Instance().InCapitals(object->_pDisplayNameLocalised()));
        }
        // Skins hang on their ships, so two loops are needed to reach the name and description of
        // each.
        for (const Ship& ship : GameData::_pInstance()->_pShipData()->_pShips())
            for (const Ship::Skin& skin : ship._pSkins()) {
                if (name == "Skin") add(LocalisationFacade::Instance().InCapitals(skin._pDisplayNameLocalised()));
                if (name == "SkinDescription") add(skin._pDescriptionLocalised());
            }
        for (const Ability& ability : GameData::_pInstance()->_pAbilityData()->_pAbilitites()) {
            if (name == "Title" || name == "AbilityName")
                add(LocalisationFacade::Instance().InCapitals(ability._pNameLocalised()));
            if (name == "Short") add(ability._pDescShortLocalised());
            if (name == "AbilityDescription") add(ability._pDescLocalised());
        }
        // These labels take nothing from the loops above, so their texts are given here. They must
        // stay before the check for an empty result, which would otherwise report them as unknown.
        if (name == "Rarity") return Variants("RARITY");
        if (name == "Reach") return Variants("ABILITY_RANGE");
        if (name == "Number") return {"9999/9999"};
        if (name == "LevelNumber") return {"99"};
        if (name == "Value" || name == "Level") return {"999"};
        if (name == "Addition") return {"+99"};
        if (name == "Cost" || name == "Label") return {"99.999"};
        // Empty here means that neither the loops nor the fixed texts knew the name, so the test
        // fails and names the label to be added.
        if (result.empty()) ADD_FAILURE() << "texts of a label are not known here: " << name;
        return result;
    }
    // That line of each that has it.
    static std::vector<std::string> OfAll(const std::string& group, const std::string& line) {
        std::vector<std::string> texts;
        // The line is given with its dot, which the member's name lacks: for ".NAME" the member
        // NAME is looked for, while the full key reads GAME_RULES, a dot, the entry's name and
        // then .NAME. Entries without that line are skipped. A number is passed to the format for
        // the texts that have a place for one.
        for (const auto& [name, node] : LocalisationFacade::Instance().GetData(group)->Members())
            if (node->Member(line.substr(1))) texts.push_back(Format(Text(group + "." + name + line), 50));
        return texts;
    }
    static std::vector<std::string> Variants(const std::string& key) {
        std::vector<std::string> texts;
        // Here the entries directly below the key are the texts themselves, unlike in OfAll, where
        // each entry is a group with lines of its own.
        for (const auto& [name, node] : LocalisationFacade::Instance().GetData(key)->Members())
            texts.push_back(Text(key + "." + name));
        return texts;
    }

    // As a member it is created before the constructor starts the game and destroyed only after
    // the destructor has stopped it.
    TestSaves saves;
};

// Each where it is said.
TEST_F(TextsFitTest, InTheBoxesOfTheTutorial) {
    // Each list goes with one position of the box, because the same text may fit one box and not
    // another. The texts said at sea are not repeated here; they come from AtSea.
    constexpr const char *Above[] = {"01_BR", "02", "03BR", "04", "21BR"}, *Below[] = {"05"},
                         *Aside[] = {"08_BR_ENEMYDEFEAT", "15BR_plural", "16BR", "17BR"},
                         *UnderCards[] = {"18BR", "19BR_NEW", "20BR_NEW"},
                         *InPort[] = {"16", "16BR_TrophyNEW", "19", "20BR"};
    const auto check = [](eCharacterPosition place, std::span<const char* const> texts, const std::string& language) {
        for (const char* const text : texts) {
            const std::string key = std::string("FTUE_MSG_") + text;
            // The message is shown anew for every text and language, so the box itself looks up
            // the key as it does in play. One frame then passes before the label is measured.
            ScreenLayerCharacterPopup::ShowCharacter("", place, {{ePopupCharacter::BUBBLE_BEARD, key}});
            Game::Step();
            const Transform& box = ScreenLayerCharacterPopup::_pInstance()->transform();
            // Two positions have boxes of their own, and all the others use the lower one. A new
            // position with another box needs its own path here.
            const char* const label = place == eCharacterPosition::BETWEEN ? "Remark/Text"
                                      : place == eCharacterPosition::TOP   ? "Upper/Top/Text"
                                                                           : "Lower/Bottom/Text";
            ExpectFits(*box.FindChild(label)->Object().Get<Label>(), key + " in " + language);
        }
    };
    for (const std::string& language : LocalisationFacade::Instance().availableLanguages()) {
        // The language must change before the messages are shown, as the label keeps the text it
        // is given then.
        LocalisationFacade::Instance().language(language);
        check(eCharacterPosition::TOP, Above, language);
        check(eCharacterPosition::BOTTOM, Below, language);
        check(eCharacterPosition::ASIDE, Aside, language);
        check(eCharacterPosition::BETWEEN, AtSea, language);
        check(eCharacterPosition::IN_PORT, InPort, language);
        check(eCharacterPosition::UNDER_CARDS, UnderCards, language);
    }
}

TEST_F(TextsFitTest, OnCardsThatAreNew) {
    const Ref<ScreenBase> screen = Facades<ScreenFacade>::Instance()->FindScreen("ScreenLootCollected");
    screen->Object().SetActive(true);
    // The tile is made below the screen that is to hold it, so that it is laid out as a part of
    // that screen. One card is then used again for all objects and languages.
    auto& card = *Clone(Resources::Load<SceneObject>("Loot/RewardTile"), &screen->Object())
                      ->GetBelow<LootReward_CharacterCard>(true);
    card.Object().SetActive(true);
    for (const std::string& language : LocalisationFacade::Instance().availableLanguages()) {
        LocalisationFacade::Instance().language(language);
        for (const Ref<LoadoutObject>& object : GameData::_pInstance()->_pLoadoutObjects()) {
            // Setting the object again after each change of language makes the card write its
            // texts in the new one.
            card.SetLoadoutObject(object);
            for (const Label* label : card.Object().GetAllBelow<Label>())
                ExpectFits(*label, object->_pInternalId() + " in " + language);
        }
    }
}

TEST_F(TextsFitTest, TheLongestNames) {
    const auto placeOf = [](const SceneObject& object) {
        return Extensions::GetScreenSpaceRect(static_cast<const RectangleTransform&>(object.transform()));
    };
    // Tries a very wide name, sixteen times the letter W, on the labels called Name, and compares
    // its right edge on the screen with a given end. The end is a function, so that it is worked
    // out after the frame has run and sees the layout with the long name in it.
    const auto check = [&](SceneObject& plate, const std::function<float()>& end) {
        for (Label* const label : plate.GetAllBelow<Label>(true)) {
            if (label->Object().Name != "Name") continue;
            label->SetText("WWWWWWWWWWWWWWWW");
            Game::Step();
            const Rect place = placeOf(label->Object());
            // The text is measured in the label's units but the end in those of the screen. If a
            // label 200 wide covers 300 on the screen, the scale is 1.5 and a text of 180 reaches
            // 270 from the left edge.
            const float scale = place.width / label->Rectangle()->GetRect().width;
            EXPECT_LE(place.x + label->TextSize().x * scale, end() + 1) << plate.Name;
        }
    };
    // Declared outside the loop on purpose: after it the variable still holds the home screen,
    // below which the loose plates that follow are cloned.
    Ref<ScreenBase> screen;
    for (const auto& [name, part] : {std::pair("ScreenPlayerProfile", "NameField"), {"ScreenPlayerHome", "Player"}}) {
        screen = Facades<ScreenFacade>::Instance()->FindScreen(name);
        screen->Object().SetActive(true);
        SceneObject& plate = Extensions::FindChildDeep(screen->transform(), part)->Object();
        check(plate, [&] { return placeOf(plate).x + placeOf(plate).width; });
    }
    for (const auto& [path, next] :
         {std::pair("Results/LeaderboardEntry", "Score"), {"Hud/Leader", "Score"}, {"RaceHud/Racer", "Bot"}}) {
        SceneObject& plate = *Clone(Resources::Load<SceneObject>(path), &screen->Object());
        // The name may reach as far as the left edge of its neighbour on the plate, so it must not
        // run into the score or the mark beside it.
        check(plate, [&] { return placeOf(Extensions::FindChildDeep(plate.transform(), next)->Object()).x; });
    }
    for (const char* const path : {"RaceHud/Leader", "RaceHud/Starter"}) {
        SceneObject& plate = *Clone(Resources::Load<SceneObject>(path), &screen->Object());
        // These plates are checked without a neighbour, so the name may use the room up to the
        // plate's right edge.
        check(plate, [&] { return placeOf(plate).x + placeOf(plate).width; });
    }
}

TEST_F(TextsFitTest, BesideTheArrowThatInvitesToUpgrade) {
    const Ref<ScreenBase> screen = Facades<ScreenFacade>::Instance()->FindScreen("ScreenLayerLoadoutObjectInfo");
    screen->Object().SetActive(true);
    const auto placeOf = [](const Transform* part) {
        return Extensions::GetScreenSpaceRect(static_cast<const RectangleTransform&>(*part));
    };
    const Transform* const button = Extensions::FindChildDeep(screen->transform(), "Upgrade");
    const Label& label = *button->FindChild("Label")->Object().Get<Label>();
    for (const std::string& language : LocalisationFacade::Instance().availableLanguages()) {
        LocalisationFacade::Instance().language(language);
        // The label is told to write its text again after the language has changed, and a frame
        // passes before its place and the arrow's are read.
        label.Object().Get<TovakUILocalize>()->AssignTextFromKey();
        Game::Step();
        const Rect place = placeOf(&label.transform()), arrow = placeOf(button->FindChild("Corner/Arrow"));
        const float width = label.TextSize().x * place.width / label.Rectangle()->GetRect().width;
        // The text is taken as centred, so it ends half its width right of the middle, and it may
        // cover the first fifth of the arrow's rectangle. With an arrow at 500 that is 50 wide the
        // limit is 510: a text 140 wide around 440 just passes.
        EXPECT_LE(place.Centre().x + width / 2, arrow.x + 0.2f * arrow.width) << label.Text();
    }
}

TEST_F(TextsFitTest, InEveryLanguageAndWindow) {
    int checked = 0;
    // One wide window and one narrower in proportion, 16 to 9 and 4 to 3, since places that
    // stretch with the window can become too small in only one of them.
    for (const auto [width, height] : {ScreenSize{1280, 720}, ScreenSize{1024, 768}}) {
        Screen::SetSize(width, height);
        for (const std::string& path : Resources::TemplatesBelow("Screens")) {
            // Drops the folder, so Screens/ScreenHUD is looked up as ScreenHUD. The screens come
            // from the templates themselves, so a new one is tested without being listed here.
            const auto screen = Facades<ScreenFacade>::Instance()->FindScreen(path.substr(path.find('/') + 1));
            ASSERT_TRUE(screen) << path;
            screen->Object().SetActive(true);
            screen->Initialise();
            // The screen must be active and initialised and have had a frame before its labels are
            // gathered, so that what it builds at its start is measured too.
            Game::Step();
            for (const std::string& language : LocalisationFacade::Instance().availableLanguages()) {
                LocalisationFacade::Instance().language(language);
                for (Label* label : screen->Object().GetAllBelow<Label>(true)) {
                    for (const std::string& text : TextsOf(*label, *screen)) {
                        label->SetText(text);
                        // No frame passes between setting the text and measuring it, so the layout
                        // is rebuilt by hand; otherwise the label could still have the size it had
                        // for the text before.
                        LayoutGroup::RebuildLayout(*screen);
                        ExpectFits(*label, path + ", " + label->Object().Name + " in " + language);
                        ++checked;
                    }
                }
            }
            // Put away again, so that the screens do not pile up and take part in the frames run
            // for the next ones.
            screen->Object().SetActive(false);
        }
    }
    // Guards against passing with nothing measured, for example if no templates were found or most
    // labels gave an empty list.
    EXPECT_GT(checked, 500);
}

}  // namespace
