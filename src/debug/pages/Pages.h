// What the parts of the game add to the developers' menu.
#pragma once

#include "debug/menu/TovakDebugMenu.h"

class BooleanStateRequests;

namespace Pages {

void RegisterMatches();      // any arena with any rules, and what is drawn into it
void RegisterGame();         // switches for playing, the cameras
void RegisterProgression();  // achievements, purse, loadout, profile, statistics
void RegisterServices();     // preferences, languages, the streaming service

void LeaveMatch();  // or it would go on, and keep the next one from beginning
void EnterMatch(const std::string& scene, const std::string& rulesId);
// Who wants what of a state that several ask for.
DebugPage OfRequests(const std::string& name, BooleanStateRequests& requests);
// Rolls until a ship is won; nothing when there is none left to win.
void WinShip();

}  // namespace Pages
