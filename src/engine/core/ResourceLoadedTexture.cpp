/*
 * Names the two fields by which this plain type is described.
 */
#include "engine/core/ResourceLoadedTexture.h"

namespace TovakEngine {
DESCRIBE(ResourceLoadedTexture, void, _resourcePath, _preLoadedTexture)
}
