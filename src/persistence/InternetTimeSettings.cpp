/*
 * Describes InternetTimeSettings as a data asset with the field _address.
 */
#include "persistence/InternetTimeSettings.h"

namespace TovakEngine {

DESCRIBE(InternetTimeSettings, DataAsset, _address)

}  // namespace TovakEngine
