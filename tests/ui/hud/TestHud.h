// What hangs over the sea in a match, in a canvas of its own: markers of ships, pointers, the mini-map.
#pragma once

#include "ui/hud/EntrantMarkerManager.h"
#include "ui/hud/MiniMap.h"

class Camera;

class TestHud {
public:
    TestHud();  // in a running match; the camera of the match is that of its arena, or one that stands still

    Ref<Camera> camera;  // of the interface
    Ref<SceneObject> canvas;
    Ref<EntrantMarkerManager> markers;
    Ref<SceneObject> pointers;
    Ref<MiniMap> map;
};
