// What has hurt or sunk a ship: its picture, and its name beside it.
#pragma once

#include "progression/eHarm.h"
#include "runtime/interface/Image.h"
#include "runtime/interface/Label.h"
#include "runtime/interface/RectangleTransform.h"

class HUDHarm : public Component {
    DESCRIBED(HUDHarm)
public:
    void Tell(eHarm harm);  // hidden, when there is nothing to see of it

private:
    // Authored.
    Ref<Image> _picture;
    Ref<RectangleTransform> _plate;  // below the picture; may be missing, as the name
    Ref<Label> _name;
};
