/*
 * Samples a sea event frame by frame, either as a row of pirate counts or as changes of the
 * leader, and puts the result into one line of text.
 */
#include "Suspense.h"

#include "match/ControllerNetworkGame.h"
#include "match/RulesSeaCurse.h"
#include "runtime/core/Text.h"
#include "runtime/core/Time.h"

void Suspense::Watch() {
    const auto rules = ControllerNetworkGame::_pInstance()->_pCurrentGameRules().As<RulesSeaEvent>();
    if (!rules) return;
    _now = Time::Now();
    if (_begin == 0) _begin = _leadSince = _now;
    if (rules->_pHasCurse()) {
        // The list's own length is the clock: the first count falls at 0 s, the second at 30, the
        // third at 60.
        if (_now - _begin >= EACH * double(_pirates.size()))
            _pirates.push_back(int(rules->GetResultsOrder(RulesSeaCurse::PLAYER_TEAM).size()));
    } else if (const int leader = rules->FindWinner(); leader != -1 && leader != _leader) {
        _leader = leader;
        _leadSince = _now;
        ++_changes;
    }
}

std::string Suspense::Text() const {
    if (_pirates.empty()) return Format("{0} have led, the last for {1} s", _changes, int(_now - _leadSince));
    std::string text = Format("pirates each {0} s:", int(EACH));
    for (const int pirates : _pirates) text += " " + std::to_string(pirates);
    return text;
}
