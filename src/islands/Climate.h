// Gives an island the colours and forms of its part of the world.
#pragma once

#include "runtime/core/Component.h"

class Material;

// The pieces of which islands are built (assets/templates/Islands/Pieces) name their colours; here stands whose they are.
// A piece that looks different there has a part of its name in assets/models/islands/land: what one walks on stays the same.
class Climate : public Component {
    DESCRIBED(Climate)
public:
    void OnCreation() override;

private:
    Ref<Material> _land;  // authored: one of assets/data/Materials/Land
};
