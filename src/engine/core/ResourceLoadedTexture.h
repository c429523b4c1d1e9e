// A texture, given directly or by the path of a resource.
#pragma once

#include <string>

#include "runtime/core/Describe.h"
#include "runtime/picture/Texture.h"

namespace TovakEngine {

// Where both are given, the direct texture wins over the path, for the picture as for the text.
class ResourceLoadedTexture {
    DESCRIBED(ResourceLoadedTexture)
public:
    Texture* _pTexture() const {
        // The path is looked up again at each call; the result is not kept here.
        return _preLoadedTexture ? _preLoadedTexture.Get() : Resources::Load<Texture>(_resourcePath);
    }
    // Tells only that something was given: a path that leads to no resource still counts.
    bool _pIsValid() const { return _preLoadedTexture || !_resourcePath.empty(); }
    friend std::string ToText(const ResourceLoadedTexture& texture) {
        return texture._preLoadedTexture ? texture._preLoadedTexture->Name() : texture._resourcePath;
    }

private:
    std::string _resourcePath;
    Ref<Texture> _preLoadedTexture;
};

}  // namespace TovakEngine
