/*
 * Registers objects that note their name when reloaded, then chooses a save slot in a started
 * game. The notes must show each living object once, in the order of registration, and the
 * listener of _pOnDataReloaded last.
 */
#include "TestAssets.h"
#include "persistence/ControllerDataReloader.h"

#include <gmock/gmock.h>

#include "TestSaves.h"
#include "persistence/SaveSlotFacade.h"
#include "runtime/core/Game.h"

namespace {

struct Wallet : Referable, iReloadableObj {
    Wallet(std::string name, std::vector<std::string>& notes) : name(std::move(name)), notes(notes) {}
    void ReloadData() override { notes.push_back(name); }
    std::string name;
    std::vector<std::string>& notes;
};

TEST(ControllerDataReloaderTest, ASlotThatHasLoadedReloadsEverythingOnce) {
    const TestAssets assets;  // no scene
    const TestSaves saves;
    std::vector<std::string> notes;
    Wallet first("first", notes), second("second", notes);
    auto& reloader = ControllerDataReloader::_pInstance();
    {
        Wallet gone("gone", notes);
        // `first` is registered twice but may reload only once. `gone` is destroyed at the end of
        // this block, before any reload, so its entry must lapse and not be called.
        for (Wallet* wallet : {&first, &gone, &second, &first}) reloader.RegisterObj(wallet);
    }
    reloader._pOnDataReloaded.Add([&] { notes.push_back("all"); });
    Game::Start();
    TovakEngine::SaveSlotFacade::SetCurrentSlot(0, false);
    Game::RunFor(0.1f);
    EXPECT_THAT(notes, testing::ElementsAre("first", "second", "all"));
    Game::Stop();
}

}  // namespace
