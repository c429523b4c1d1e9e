/*
 * Builds an interface for tests without the game's own screens. A main camera is made only if no
 * camera controller exists; a second, orthographic camera is then drawn after it and handed to the
 * canvas and to Extensions. The markers, pointers and map are cloned below that canvas before they
 * are set up.
 */
#include "TestHud.h"

#include "engine/core/ViewExtensions.h"
#include "presentation/camera/ControllerCamera.h"
#include "runtime/interface/Canvas.h"

TestHud::TestHud() {
    if (!ControllerCamera::_pExists()) {
        SceneObject& rig = SceneObject::Create("Rig");
        rig.Add<Camera>().SetMain(true);
        rig.Add<ControllerCamera>().OnStartInitialising();
        rig.Get<ControllerCamera>()->SetEnabled(false);
        rig.transform().SetPose({0, 17, -20}, Quat::FromEuler({38, 0, 0}));
    }
    SceneObject& eye = SceneObject::Create("InterfaceCamera");
    eye.transform().SetPosition({0, 1000, 0});
    camera = eye.Add<Camera>();
    camera->SetOrthographicHeight(1080);
    camera->SetOrder(100);
    camera->SetClears(false);
    camera->SetLayers(0);
    // The lambda keeps its own copy of the reference, so it does not depend on this object staying
    // alive.
    Extensions::MainUICamera = [camera = camera] { return camera.Get(); };

    SceneObject& root = SceneObject::Create("Hud");
    root.UseTransform<RectangleTransform>();
    root.Add<Canvas>().SetCamera(camera);
    canvas = root;
    markers = Clone(Resources::Load<SceneObject>("Hud/EntrantMarkers"), &root)->Get<EntrantMarkerManager>();
    pointers = Clone(Resources::Load<SceneObject>("Hud/OffscreenMarkers"), &root);
    map = Clone(Resources::Load<SceneObject>("Hud/MiniMap"), &root)->Get<MiniMap>();
    markers->Init();
    markers->AssignMarkersToActiveEntrants();
    map->SetUpAndShow();
}
