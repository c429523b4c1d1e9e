// Any texture, such as what a camera draws.
#pragma once

#include "runtime/interface/Graphic.h"

class RawImage : public Graphic {
    DESCRIBED(RawImage)
public:
    const Ref<Texture>& GetTexture() const { return _texture; }
    void SetTexture(const Ref<Texture>& texture) { _texture = texture; }
    void Draw(QuadBatch& quads, Colour colour, uint8_t mask, uint8_t innerMask) override;

private:
    Ref<Texture> _texture;
};
