/*
 * Lists the settings asset's three fields for the engine's type description.
 */
#include "online/OnlineSettings.h"

namespace TovakEngine {

DESCRIBE(OnlineSettings, DataAsset, _gameDataServer, _scramblerKey, _scramblerOffset)

}  // namespace TovakEngine
