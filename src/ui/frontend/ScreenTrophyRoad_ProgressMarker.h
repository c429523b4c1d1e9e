// Where the player stands on the trophy road.
#pragma once

#include "runtime/interface/Image.h"
#include "runtime/interface/Label.h"

class ScreenTrophyRoad_ProgressMarker : public Component {
    DESCRIBED(ScreenTrophyRoad_ProgressMarker)
public:
    void _pTrophyCount(int trophies);
    void OnActivation() override;

private:
    Ref<Label> _txtTrophies;  // authored
    Ref<Image> _imgAvatar;    // authored
};
