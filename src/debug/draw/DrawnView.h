// What developers can switch on to see it drawn into the world.
#pragma once

#include "engine/core/ControllerBase.h"

// It is there only while it is switched on.
template <class View>
class DrawnView : public ControllerBase<View> {
public:
    static bool _pIsOn() { return View::_pExists() && !View::_pInstance()->Object().IsDoomed(); }
    static void Switch() {
        if (_pIsOn()) Destroy(View::_pInstance()->Object());
        else View::MakeInstance(TypeOf<View>().Name());
    }
};
