/*
 * Dresses a pirate by showing one part from each authored list and hiding the others, then colours
 * him. All his parts share one copy of the authored material, and the heads have a copy for the
 * eyes as well, so new colours touch nobody else. The copies belong to this component and go when
 * it does.
 */
#include "islands/hopper/HopperModelController.h"

#include "progression/GameData.h"
#include "runtime/core/Random.h"
#include "runtime/core/SceneObject.h"
#include "runtime/picture/Renderer.h"

DESCRIBE(HopperModelController, Component, _hats, _heads, _torsos, _hands, _handsRight, _feet, _feetRight, _accessory,
         _goatee1, _goatee2, _material, _eyeMaterial)

namespace {

void Wear(const Ref<Renderer>& part, bool on) {
    if (part) part->Object().SetActive(on);
}

Colour AnyHair() {
    static constexpr Colour Shades[] = {{0.17f, 0.13f, 0.12f},
                                        {0.42f, 0.25f, 0.16f},
                                        {0.75f, 0.36f, 0.15f},
                                        {0.9f, 0.74f, 0.42f},
                                        {0.8f, 0.78f, 0.76f}};
    return Shades[LooksRandom::Int(0, int(std::size(Shades)))];
}

}  // namespace

std::array<const HopperModelController::Parts*, 7> HopperModelController::AllParts() const {
    return {&_hats, &_heads, &_torsos, &_hands, &_handsRight, &_feet, &_feetRight};
}

// May be called again at any time: a copy that exists is kept, and an authored material that is
// missing gives none.
void HopperModelController::MakeMaterials() {
    if (!_modelMaterial && _material) _modelMaterial = _material->Copy();
    if (!_eyeModelMaterial && _eyeMaterial) _eyeModelMaterial = _eyeMaterial->Copy();
}

void HopperModelController::OnCreation() {
    MakeMaterials();
    SetMaterials();
}
void HopperModelController::OnDestruction() {
    if (_modelMaterial) Destroy(_modelMaterial);
    if (_eyeModelMaterial) Destroy(_eyeModelMaterial);
}

void HopperModelController::SetMaterials() {
    for (const Parts* parts : AllParts())
        for (const Ref<Renderer>& part : *parts)
            if (part) part->SetSharedMaterial(_modelMaterial);
    // Has to follow the loop over all parts, which has just given the heads the model's material
    // alone; here they get the eyes' as their second.
    for (const Ref<Renderer>& head : _heads)
        if (head) head->SetSharedMaterials({_modelMaterial, _eyeModelMaterial});
    for (const Ref<Renderer>& part : {_accessory, _goatee1, _goatee2})
        if (part) part->SetSharedMaterial(_modelMaterial);
}

void HopperModelController::ResetHopper() {
    for (const Parts* parts : AllParts())
        for (const Ref<Renderer>& part : *parts) Wear(part, false);
    for (const Ref<Renderer>& part : {_accessory, _goatee1, _goatee2}) Wear(part, false);
}

void HopperModelController::RandomiseHopper(float hue, int nth) {
    ResetHopper();
    const auto choose = [nth](const Parts& parts, const Parts& right) {
        if (parts.empty()) return;
        // The 7th of a crew wears hat 2 of 5 but head 1 of 3, as each list wraps round by its own
        // length. A negative number draws afresh for each list.
        const size_t chosen = size_t(nth < 0 ? LooksRandom::Int(0, int(parts.size())) : nth % int(parts.size()));
        Wear(parts[chosen], true);
        // A right list that is too short leaves the left one without its fellow.
        if (chosen < right.size()) Wear(right[chosen], true);
    };
    choose(_hats, {});
    choose(_heads, {});
    choose(_torsos, {});
    choose(_hands, _handsRight);
    choose(_feet, _feetRight);
    for (const Ref<Renderer>& part : {_accessory, _goatee1, _goatee2}) Wear(part, LooksRandom::Int(0, 2) == 0);

    // He may be dressed before OnCreation has run; then the copies are made here and must be put
    // on the parts, or the colours below would not show.
    const bool isNew = !_modelMaterial;
    MakeMaterials();
    if (isNew) SetMaterials();
    if (_modelMaterial) {
        _modelMaterial->values.SetColour(Material::Id("_SkinTone"), GameData::_pInstance()->GetRandomSkinTone());
        _modelMaterial->values.SetColour(Material::Id("_Hair"), AnyHair());
        // Only exactly -1 draws a hue; any other number goes to the material as it is.
        _modelMaterial->values.SetNumber(Material::Id("_Hue"), hue == -1 ? LooksRandom::Float() : hue);
    }
    if (_eyeModelMaterial)
        _eyeModelMaterial->values.SetColour(Material::Id("_EyeTint"), GameData::_pInstance()->GetRandomEyeTone());
}
