/*
 * Finds out whether an element may be used by asking the groups on its object and above.
 */
#include "runtime/interface/CanvasGroup.h"

#include "runtime/core/SceneObject.h"

DESCRIBE(CanvasGroup, Component, _alpha, _forgetsAlphaAbove, _interactable, _blocksHits)

bool CanvasGroup::IsInteractable(const Component& element) {
    // One forbidding group is enough; an inner group that is on cannot lift it.
    for (const Transform* above = &element.transform(); above; above = above->Parent())
        if (const CanvasGroup* group = above->Object().Get<CanvasGroup>(); group && !group->_interactable) return false;
    return true;
}
