// How a flag looks while no ship has it. A ring about it runs out until it goes home by itself.
#pragma once

#include "runtime/core/SceneObject.h"

class Image;
class SeaCtfFlagObj;

class SeaCtfFlagVisual : public Component {
    DESCRIBED(SeaCtfFlagVisual)
public:
    virtual void ShowObj();
    virtual void HideObj();

    void BeforeFirstFrame() override;
    void EachFrame() override;

private:
    // Authored; ring and its fill may be missing.
    Ref<SceneObject> _model, _canvasTimer;
    Ref<Image> _timerFg;

    Ref<SeaCtfFlagObj> _flagDataObj;
};
