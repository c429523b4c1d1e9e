// Not built yet, but for the picture: what a ship or a member of its crew can do besides sailing and firing.
#pragma once

#include "progression/GlobalDefines.h"
#include "runtime/picture/Texture.h"

class Ability : public Referable {
public:
    enum class eRange { NA = -1, SHORT = 0, MEDIUM = 1, LONG = 2, COUNT = 3 };

    const Ref<Sprite>& _pIcon() const { return _icon; }

private:
    Ref<Sprite> _icon;
};
DESCRIBE_ENUM(Ability::eRange, NA, SHORT, MEDIUM, LONG, COUNT)
