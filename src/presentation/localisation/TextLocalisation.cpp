/*
 * Remembers how a label looks before the first frame and adapts it to the language then and at
 * every text refresh. Arabic and Hebrew share one set of overrides and may flip the layout, Thai
 * may swap the material, and the remaining languages get the remembered look back.
 */
#include "presentation/localisation/TextLocalisation.h"

#include "presentation/localisation/LocalisationFacade.h"
#include "runtime/core/SceneObject.h"

DESCRIBE(TextLocalisation, Component, _materialArabic, _forceMaterialArabic, _overrideColourArabic, _colourArabic,
         _ignoreAlphaArabic, _overrideParagraphArabic, _paragraphArabic, _overrideFontSizeArabic, _fontSizeArabic,
         _overrideWrappingArabic, _enableWordWrappingArabic, _enableAlignmentOverride, _enableBoldCorrection,
         _materialThai, _doFlipLayout, _layoutFlipper)

void TextLocalisation::BeforeFirstFrame() {
    // The look must be read before OnLanguageChanged() runs, or the Arabic overrides would be
    // remembered as the authored look. Without a label the component can still flip its layout.
    _richTextLabel = Object().Get<Label>();
    if (_richTextLabel) {
        const Label& label = *_richTextLabel;
        _materialDefault = label.FontMaterial();
        _colourDefault = label.GetColour();
        _fontStylesDefault = label.GetStyle();
        _paragraphDefault = label.ParagraphSpacing();
        _fontSizeDefault = label.FontSize();
        _wordWrappingDefault = label.Wraps();
        _alignmentDefault = label.Alignment();
    }
    // The event tells only of later changes, so the present language is applied by hand.
    OnLanguageChanged();
    LocalisationFacade::_pOnTextRefresh.Add(this, &TextLocalisation::OnLanguageChanged);
}

void TextLocalisation::OnDestruction() {
    // Ends what BeforeFirstFrame() began, so that no refresh calls a destroyed component.
    LocalisationFacade::_pOnTextRefresh.Remove(this, &TextLocalisation::OnLanguageChanged);
}

void TextLocalisation::OnLanguageChanged() {
    const std::string& language = LocalisationFacade::Instance().language();
    if (language == "AR" || language == "HE") {
        if (_richTextLabel) ShowRightToLeft();
        if (_doFlipLayout && _layoutFlipper) _layoutFlipper->Flip(true);
    } else if (language == "TH") {
        if (_richTextLabel && _materialThai) _richTextLabel->SetFontMaterial(_materialThai);
    } else {
        if (_richTextLabel) ShowAsAuthored();
        if (_layoutFlipper) _layoutFlipper->ResetToDefault();
    }
}

void TextLocalisation::ShowRightToLeft() {
    // Centred and right-hand alignments have no entry and stay. That also makes repeated refreshes
    // harmless: LEFT becomes RIGHT once, and RIGHT is not found the next time.
    static const std::map<TextAlignment, TextAlignment> mirrored = {
        {TextAlignment::LEFT, TextAlignment::RIGHT},
        {TextAlignment::TOP_LEFT, TextAlignment::TOP_RIGHT},
        {TextAlignment::BOTTOM_LEFT, TextAlignment::BOTTOM_RIGHT},
    };
    Label& label = *_richTextLabel;
    label.SetForcesRightToLeft(true);
    if (_materialArabic) {
        // Unless forced, the choice rests on the text the label holds at this moment; a purely
        // Latin one keeps the default material.
        const bool needsIt = _forceMaterialArabic || Label::HoldsRightToLeft(label.Text());
        label.SetFontMaterial(needsIt ? _materialArabic : _materialDefault);
    }
    if (_overrideColourArabic) {
        Colour colour = _colourArabic;
        // The opacity comes from the remembered look: an authored alpha of 0.5 stays 0.5 under the
        // Arabic colour.
        if (_ignoreAlphaArabic) colour.a = _colourDefault.a;
        label.SetColour(colour);
    }
    if (const auto other = mirrored.find(label.Alignment()); _enableAlignmentOverride && other != mirrored.end())
        label.SetAlignment(other->second);
    // Only a style that is exactly BOLD is changed.
    if (_enableBoldCorrection && label.GetStyle() == Label::Style::BOLD) label.SetStyle(Label::Style::NORMAL);
    if (_overrideParagraphArabic) label.SetParagraphSpacing(_paragraphArabic);
    if (_overrideFontSizeArabic) label.SetFontSize(_fontSizeArabic);
    if (_overrideWrappingArabic) label.SetWraps(_enableWordWrappingArabic);
}

// Puts back every remembered property, whichever overrides were on, so changes that other code
// made to them since the start are lost at a refresh.
void TextLocalisation::ShowAsAuthored() {
    Label& label = *_richTextLabel;
    label.SetForcesRightToLeft(false);
    label.SetRightToLeft(false);
    label.SetFontMaterial(_materialDefault);
    label.SetColour(_colourDefault);
    label.SetStyle(_fontStylesDefault);
    label.SetParagraphSpacing(_paragraphDefault);
    label.SetFontSize(_fontSizeDefault);
    label.SetWraps(_wordWrappingDefault);
    label.SetAlignment(_alignmentDefault);
}
