#include "ui/frontend/ScreenScenery.h"

DESCRIBE(ScreenScenery, Component, _template)

void ScreenScenery::OnActivation() {
    _scenery = Clone(_template);
    if (_scenery) _scenery->KeepAcrossScenes();
}
void ScreenScenery::OnDeactivation() { Destroy(_scenery); }
