/*
 * Draws its texture once over the element's whole rectangle, uncropped.
 */
#include "runtime/interface/RawImage.h"

DESCRIBE(RawImage, Graphic, _texture)

void RawImage::Draw(QuadBatch& quads, Colour colour, uint8_t mask, uint8_t innerMask) {
    AddQuad(quads, _texture.Get(), Rectangle()->GetRect(), {0, 0, 1, 1}, colour, mask, innerMask);
}
