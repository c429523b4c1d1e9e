// Text.
#pragma once

#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "runtime/interface/Font.h"
#include "runtime/interface/Graphic.h"
#include "runtime/interface/TextLayout.h"
#include "runtime/picture/Material.h"

// Shaped and ordered by the rules of its script. Without a canvas it stands in the world, a unit being a metre.
class Label : public Graphic {
    DESCRIBED(Label)
public:
    enum class Style { NORMAL = 0, BOLD = 1, ITALIC = 2 };

    Label() : Graphic(false) {}
    const std::string& Text() const { return _text; }  // letter for letter as it was written
    void SetText(const std::string& text) { _text = text; }
    const Ref<Font>& GetFont() const { return _font; }
    void SetFont(const Ref<Font>& font) { _font = font; }
    const Ref<Material>& FontMaterial() const { return _fontMaterial; }
    void SetFontMaterial(const Ref<Material>& material) { _fontMaterial = material; }
    float FontSize() const { return _fontSize; }  // for one em
    void SetFontSize(float size) { _fontSize = size; }
    Style GetStyle() const { return _style; }
    void SetStyle(Style style) { _style = style; }
    float ParagraphSpacing() const { return _paragraphSpacing; }
    void SetParagraphSpacing(float spacing) { _paragraphSpacing = spacing; }
    bool Wraps() const { return _wraps; }
    void SetWraps(bool wraps) { _wraps = wraps; }
    TextAlignment Alignment() const { return _alignment; }
    void SetAlignment(TextAlignment alignment) { _alignment = alignment; }

    // The text is always ordered by the general rules; this sets the direction that it begins in.
    bool IsRightToLeft() const { return _isRightToLeft; }
    void SetRightToLeft(bool on) { _isRightToLeft = on; }
    bool ForcesRightToLeft() const { return _forcesRightToLeft; }
    void SetForcesRightToLeft(bool on) { _forcesRightToLeft = on; }
    static bool HoldsRightToLeft(const std::string& text);
    static std::string AdjustThai(const std::string& text) { return text; }

    static std::vector<Label*> WithoutCanvas();  // running ones that stand in the world

    void OnActivation() override;
    void OnDeactivation() override;
    void Rebuild() { _layout.reset(); }
    Vec2 TextSize() const;

    void Draw(QuadBatch& quads, Colour colour, uint8_t mask, uint8_t innerMask) override;

protected:
    // What is shown of the text, and the colours of some of its letters.
    struct Shown {
        std::u32string text;
        struct Span {
            uint32_t first, end;
            std::optional<Colour> colour;
            std::string link;
        };
        std::vector<Span> spans;
    };
    virtual Shown Read(const std::string& text) const { return {ToCharacters(text), {}}; }
    const TextLayout& Layout() const;
    const Shown& WhatIsShown() const { return _shown; }
    Vec2 Origin(const TextLayout& layout) const;  // of the letters, in own space

private:
    std::string _text;
    Ref<Font> _font;
    Ref<Material> _fontMaterial;
    float _fontSize = 36;
    Style _style = Style::NORMAL;
    float _paragraphSpacing = 0;
    bool _wraps = true;
    TextAlignment _alignment = TextAlignment::CENTRE;
    bool _isRightToLeft = false, _forcesRightToLeft = false, _farsiForms = false, _keepsTags = false,
         _keepsNumbers = false;

    mutable std::unique_ptr<TextLayout> _layout;
    mutable TextLayout::Wish _wish;
    mutable std::string _shownText;
    mutable Shown _shown;
};
DESCRIBE_ENUM(Label::Style, NORMAL, BOLD, ITALIC)
