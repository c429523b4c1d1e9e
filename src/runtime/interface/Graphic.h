// Base of elements that show something.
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
