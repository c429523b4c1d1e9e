// What a label looks like in languages that need more than other words.
#pragma once

#include "presentation/localisation/LayoutFlipper.h"
#include "runtime/interface/Label.h"
#include "runtime/interface/TextLayout.h"

// Stands on the label's object. Arabic and Hebrew run from right to left, and may change the look and mirror the row
// that the label stands in; Thai may change the letters' material; in all other languages the label is as authored.
class TextLocalisation : public Component {
    DESCRIBED(TextLocalisation)
public:
    void OnLanguageChanged();

    void BeforeFirstFrame() override;
    void OnDestruction() override;

private:
    void ShowRightToLeft();
    void ShowAsAuthored();

    // Authored, for Arabic and Hebrew.
    Ref<Material> _materialArabic;
    bool _forceMaterialArabic = true;  // else only for texts in such letters
    bool _overrideColourArabic = true, _ignoreAlphaArabic = true;
    Colour _colourArabic;
    bool _overrideParagraphArabic = false, _overrideFontSizeArabic = false, _overrideWrappingArabic = false;
    float _paragraphArabic = 0, _fontSizeArabic = 0;
    bool _enableWordWrappingArabic = true;
    bool _enableAlignmentOverride = false;  // what stands left stands right
    bool _enableBoldCorrection = false;     // bold letters become normal ones
    bool _doFlipLayout = false;
    Ref<LayoutFlipper> _layoutFlipper;
    // Authored, for Thai.
    Ref<Material> _materialThai;

    Ref<Label> _richTextLabel;
    // The label's look at the start.
    Ref<Material> _materialDefault;
    Colour _colourDefault;
    Label::Style _fontStylesDefault = Label::Style::NORMAL;
    float _paragraphDefault = 0, _fontSizeDefault = 0;
    bool _wordWrappingDefault = true;
    TextAlignment _alignmentDefault = TextAlignment::CENTRE;
};
