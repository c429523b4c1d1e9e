#include "match/SeaSkullObjVisual.h"

#include "engine/core/Extensions.h"

DESCRIBE(SeaSkullObjVisual, SeaCtfFlagVisual)

void SeaSkullObjVisual::ShowObj() {
    SeaCtfFlagVisual::ShowObj();
    Extensions::AddExclusive(_skullsActive, Ref<SeaSkullObjVisual>(this));
}
void SeaSkullObjVisual::HideObj() {
    SeaCtfFlagVisual::HideObj();
    std::erase(_skullsActive, this);
}
