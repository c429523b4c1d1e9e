// Elements that show something.
#pragma once

#include "runtime/core/Component.h"
#include "runtime/core/Enum.h"
#include "runtime/interface/RectangleTransform.h"
#include "runtime/picture/Quads.h"
#include "runtime/picture/Texture.h"

class Graphic : public Component {
    DESCRIBED(Graphic)
public:
    Colour GetColour() const { return _colour; }
    void SetColour(Colour colour) { _colour = colour; }
    bool TakesHits() const { return _takesHits; }
    void SetTakesHits(bool takes) { _takesHits = takes; }
    // They count on an area so many times as large as the rectangle.
    void SetHitScale(float scale) { _hitScale = scale; }
    bool IsHitAt(Vec2 point) const { return Rectangle()->GetRect().Contains(point / _hitScale); }
    const RectangleTransform* Rectangle() const;

    // Adds its quads; the colour is its own one with the opacity of all groups.
    virtual void Draw(QuadBatch& /*quads*/, Colour /*colour*/, uint8_t /*mask*/, uint8_t /*innerMask*/) {}

protected:
    explicit Graphic(bool takesHits = true) : _takesHits(takesHits) {}
    // A part of the rectangle, with that part of the picture.
    void AddQuad(QuadBatch& quads, const Texture* picture, Rect part, Rect uv, Colour colour, uint8_t mask,
                 uint8_t innerMask) const;

private:
    Colour _colour;
    bool _takesHits;
    float _hitScale = 1;
};

class Image : public Graphic {
    DESCRIBED(Image)
public:
    enum class FillKind {
        WHOLE,
        HORIZONTAL,  // from the left
        VERTICAL,    // from below
        RADIAL       // clockwise from the top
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
DESCRIBE_ENUM(Image::FillKind, WHOLE, HORIZONTAL, VERTICAL, RADIAL)

class RawImage : public Graphic {
    DESCRIBED(RawImage)
public:
    const Ref<Texture>& GetTexture() const { return _texture; }
    void SetTexture(const Ref<Texture>& texture) { _texture = texture; }
    void Draw(QuadBatch& quads, Colour colour, uint8_t mask, uint8_t innerMask) override;

private:
    Ref<Texture> _texture;
};

// Both cut everything below, hits too: by the rectangle, or by the shape of the image on the same object.
class RectangleMask : public Component {
    DESCRIBED(RectangleMask)
public:
    Vec2 Softness() const { return _softness; }
    void SetSoftness(Vec2 softness) { _softness = softness; }

private:
    Vec2 _softness;
};
class PictureMask : public Component {
    DESCRIBED(PictureMask)
public:
    bool ShowsPicture() const { return _showsPicture; }

private:
    bool _showsPicture = true;
};
