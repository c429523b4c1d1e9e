// Stands in the start scene; tells later code that the game was started from there.
#pragma once

#include "runtime/core/Component.h"

namespace TovakEngine {

class RunFromMain : public Component {
    DESCRIBED(RunFromMain)
public:
    void OnCreation() override { _didRunFromMain = true; }

    static bool _pDidRunFromMain();  // warns when not

private:
    static inline bool _didRunFromMain = false;
};

}  // namespace TovakEngine
