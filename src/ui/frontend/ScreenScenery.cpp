/*
 * Clones a template that outlives scene changes, or takes the clone over from another active
 * screen's component with the same template.
 */
#include "ui/frontend/ScreenScenery.h"

DESCRIBE(ScreenScenery, Component, _template)

void ScreenScenery::OnActivation() {
    for (ScreenScenery* const other : SceneObject::FindAll<ScreenScenery>())
        if (other != this && other->_template == _template && other->_scenery) {
            // Leaves the other one null, so that its OnDeactivation cannot destroy what is now
            // ours.
            _scenery = std::exchange(other->_scenery, nullptr);
            return;
        }
    _scenery = Clone(_template);
    if (_scenery) _scenery->KeepAcrossScenes();
}
void ScreenScenery::OnDeactivation() { Destroy(_scenery); }
