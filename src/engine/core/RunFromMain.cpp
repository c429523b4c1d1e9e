/*
 * Tells whether a RunFromMain was ever created in this run, and warns at each negative answer.
 */
#include "engine/core/RunFromMain.h"

#include "runtime/core/Log.h"

namespace TovakEngine {

DESCRIBE(RunFromMain, Component)

bool RunFromMain::_pDidRunFromMain() {
    if (!_didRunFromMain) Log::Warning("[RunFromMain] Did not run from Main");
    return _didRunFromMain;
}

}  // namespace TovakEngine
