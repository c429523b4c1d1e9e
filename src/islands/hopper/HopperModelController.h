// Makes every pirate another one: hat, head, coat, hands, boots, and their colours.
#pragma once

#include <array>
#include <vector>

#include "runtime/core/Component.h"

class Material;
class Renderer;

// On the model. Hands and boots come in pairs, the right one at the same place in a list of its own.
class HopperModelController : public Component {
    DESCRIBED(HopperModelController)
public:
    const Ref<Material>& _pModelMaterial() const { return _modelMaterial; }  // his own, as the next one
    const Ref<Material>& _pEyeMaterial() const { return _eyeModelMaterial; }

    void SetMaterials();
    void ResetHopper();  // takes everything off
    // The hue is that of his clothes, 0 to 1; -1: any. The nth of a crew looks like none of those just before him.
    void RandomiseHopper(float hue, int nth = -1);

    void OnCreation() override;
    void OnDestruction() override;

private:
    using Parts = std::vector<Ref<Renderer>>;

    void MakeMaterials();
    std::array<const Parts*, 7> AllParts() const;

    // Authored; the single ones may be missing.
    Parts _hats, _heads, _torsos, _hands, _handsRight, _feet, _feetRight;
    Ref<Renderer> _accessory, _goatee1, _goatee2;
    Ref<Material> _material, _eyeMaterial;

    Ref<Material> _modelMaterial, _eyeModelMaterial;
};
