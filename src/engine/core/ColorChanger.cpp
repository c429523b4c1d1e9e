#include "engine/core/ColorChanger.h"

#include "engine/core/Extensions.h"
#include "runtime/picture/Renderer.h"

DESCRIBE(ColorChanger, Component, _color, _randomColor)

Colour ColorChanger::Of(EColor color) {
    static constexpr Colour colours[] = {
        {1, 0.125f, 0.313f}, {0.156f, 1, 0.694f}, {0, 0.831f, 0.984f}, {0.984f, 0.76f, 0}, {1, 0.27f, 0.854f}};
    return colours[size_t(color) % std::size(colours)];
}

void ColorChanger::OnCreation() { SetColor(Of(_randomColor ? Extensions::GetRandom<EColor, LooksRandom>() : _color)); }

void ColorChanger::SetColor(Colour color) {
    Renderer* const renderer = Object().GetBelow<Renderer>();
    if (!renderer) return;
    MaterialValues values;
    values.SetColour(Material::Id("_Color"), color);
    renderer->SetOverride(values);
}
