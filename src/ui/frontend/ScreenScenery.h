// The piece of the world behind a screen.
#pragma once

#include "runtime/core/SceneObject.h"

// Stands on the screen and lives as long as that shows, whatever scene is loaded. The next screen with the same one keeps
// it, so that nothing jumps.
class ScreenScenery : public Component {
    DESCRIBED(ScreenScenery)
public:
    void OnActivation() override;
    void OnDeactivation() override;

private:
    Ref<SceneObject> _template;  // authored
    Ref<SceneObject> _scenery;
};
