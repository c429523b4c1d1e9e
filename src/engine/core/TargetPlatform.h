// What the game can be built for.
#pragma once

#include "runtime/core/Enum.h"

namespace TovakEngine {

enum class ETargetPlatform {
    NULL_ = 0,
    STANDALONE = 1,
    ANDROID = 2,
    IOS = 3,
    WEBPLAYER = 4,
    WEBGL = 5,
    WSA = 6,
    TVOS = 7,
    SWITCH = 8,
};
DESCRIBE_ENUM(ETargetPlatform, NULL_, STANDALONE, ANDROID, IOS, WEBPLAYER, WEBGL, WSA, TVOS, SWITCH)

}  // namespace TovakEngine
