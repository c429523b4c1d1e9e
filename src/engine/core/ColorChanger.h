// Tints the first renderer on or below its object with one of five colours.
#pragma once

#include "runtime/core/Component.h"
#include "runtime/core/Enum.h"
#include "runtime/core/Maths.h"

class ColorChanger : public Component {
    DESCRIBED(ColorChanger)
public:
    enum class EColor { Red = 0, Green = 1, Blue = 2, Yellow = 3, Purple = 4 };
    static Colour Of(EColor color);

    void OnCreation() override;
    void SetColor(Colour color);  // the shared material stays as it is

private:
    EColor _color = EColor::Red;
    bool _randomColor = false;
};
DESCRIBE_ENUM(ColorChanger::EColor, Red, Green, Blue, Yellow, Purple)
