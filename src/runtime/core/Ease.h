// Ease curves: how far a movement has come after a share of its time.
#pragma once

#include "runtime/core/Enum.h"

enum class Ease {
    Linear,
    InQuad,
    OutQuad,
    InOutQuad,
    InSine,
    OutSine,
    InOutSine,
    InExpo,
    OutExpo,
    InOutExpo,
    InCirc,
    OutCirc,
    InOutCirc,
    InElastic,
    OutElastic,
    InOutElastic,
    InBack,
    OutBack,
    InOutBack,
    InBounce,
    OutBounce,
    InOutBounce,
    OutCubic,
    OutQuart
};
DESCRIBE_ENUM(Ease, Linear, InQuad, OutQuad, InOutQuad, InSine, OutSine, InOutSine, InExpo, OutExpo, InOutExpo, InCirc,
              OutCirc, InOutCirc, InElastic, OutElastic, InOutElastic, InBack, OutBack, InOutBack, InBounce, OutBounce,
              InOutBounce, OutCubic, OutQuart)

// 0 at share 0, 1 at share 1; elastic and back curves leave that range on the way. The overshoot is that of back curves.
float Eased(Ease ease, float share, float overshoot = 1.70158f);
