// Sets a ship's sails to the wind: full before it, close when it comes from ahead. They flap when the ship is hit.
#pragma once

#include <optional>

#include "runtime/core/Component.h"
#include "runtime/core/Maths.h"

class MeshRenderer;

class ShipSailWindBehaviour : public Component {
    DESCRIBED(ShipSailWindBehaviour)
public:
    bool _pUpdateSails() const { return _updateSails; }
    void _pUpdateSails(bool value) { _updateSails = value; }
    void Flap() { _flap = 1; }
    void Dye(std::optional<Colour> colour);  // none: as its crew made it

    void BeforeFirstFrame() override;
    void EachFrame() override;
    bool IsForTheEye() const override { return true; }

private:
    void Wear() const;

    // Authored. The positions are how far the mesh has gone to its first blend.
    Ref<MeshRenderer> _sailMesh;
    Ref<Transform> _shipTransform;
    float _maxSailTime = 1;  // seconds
    float _sailLoweredPosition = 0, _sailMidPosition = 50, _sailRaisedPositon = 100;
    float _noiseMaxValue = 0.15f;  // how much a sail flutters

    bool _updateSails = true;
    int _previousBracket = 0;
    std::optional<Colour> _dye;
    float _startSailPosition = 0, _currentSailPosition = 0, _currentSailTime = 0;
    bool _changingSail = false;
    float _flap = 0;  // 1, then less
};
