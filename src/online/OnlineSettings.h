// Where the studio's web service is, and how its forms are scrambled: the data asset of that name.
#pragma once

#include "engine/core/TovakAssetSingleton.h"

namespace TovakEngine {

class OnlineSettings : public TovakAssetSingleton<OnlineSettings> {
    DESCRIBED(OnlineSettings)
public:
    std::string _gameDataServer;  // "https://example.org"; empty: there is none
    // Both ends need the same. They hide nothing from anybody who looks: secrecy is a matter of HTTPS.
    std::string _scramblerKey = "qwmzxnvbkdhgjfly";  // 16 different letters from a to z
    int _scramblerOffset = 271;                      // from 100 to 999
};

}  // namespace TovakEngine
