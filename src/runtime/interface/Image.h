// A picture, or a plain rectangle.
#pragma once

#include "runtime/interface/Graphic.h"

class Image : public Graphic {
    DESCRIBED(Image)
public:
    enum class FillKind {
        WHOLE,
        HORIZONTAL,  // from the left
        VERTICAL,    // from below
        RADIAL,      // clockwise from the top
        BOTH_WAYS    // from the middle to the left and right
    };
    const Ref<Sprite>& GetSprite() const { return _sprite; }
    void SetSprite(const Ref<Sprite>& sprite) { _sprite = sprite; }  // none: a plain rectangle
    float Fill() const { return _fill; }
    void SetFill(float share) { _fill = std::isfinite(share) ? Clamp01(share) : 0; }
    void SetFillKind(FillKind kind) { _fillKind = kind; }

    void Draw(QuadBatch& quads, Colour colour, uint8_t mask, uint8_t innerMask) override;

private:
    void DrawRadial(QuadBatch& quads, Colour colour, uint8_t mask, uint8_t innerMask) const;

    Ref<Sprite> _sprite;
    float _fill = 1;
    FillKind _fillKind = FillKind::WHOLE;
    float _border = 0;     // authored: so many units of the picture's edge do not stretch
    float _tileWidth = 0;  // authored: the picture comes again after so many units; 0: once
};
DESCRIBE_ENUM(Image::FillKind, WHOLE, HORIZONTAL, VERTICAL, RADIAL, BOTH_WAYS)
