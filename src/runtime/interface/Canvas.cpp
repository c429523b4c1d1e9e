/*
 * Keeps the active canvases in one list and, in each CANVASES phase, fits those that fill a
 * camera's view to that camera. Which canvas governs an element is found by walking up the
 * parents: Of() stops at the nearest, Root() goes on to the outermost and remembers it.
 * GetCamera() and PointOn() build on these two, so a nested canvas follows its root's camera.
 */
#include "runtime/interface/Canvas.h"

#include "runtime/core/Game.h"
#include "runtime/core/SceneObject.h"
#include "runtime/interface/RectangleTransform.h"
#include "runtime/picture/Camera.h"

DESCRIBE(Canvas, Component, _mode, _camera, _sortingOrder, _isSorted)
DESCRIBE(CanvasGroup, Component, _alpha, _interactable, _blocksHits)

namespace {

// In order of activation. The pointers are not owned; OnDeactivation must take each out before its
// canvas goes away.
std::vector<Canvas*> running;
constexpr float DistanceToCamera = 100;

// Screen and cameras change between frames.
const int fitting = (Game::InPhase(Phase::CANVASES,
                                   [] {
                                       // FitIntoView must not switch canvases on or off, as that
                                       // would change the list during this loop.
                                       for (Canvas* canvas : running) canvas->FitIntoView();
                                   }),
                     0);

}  // namespace

const std::vector<Canvas*>& Canvas::All() { return running; }

// Starts at the element's own object, so for a canvas it finds that canvas itself. Root()
// therefore has to ask from the parent on.
const Canvas* Canvas::Of(const Component& element) {
    for (const Transform* above = &element.transform(); above; above = above->Parent())
        if (const Canvas* canvas = above->Object().Get<Canvas>()) return canvas;
    return nullptr;
}

const Canvas& Canvas::Root() const {
    // The remembered root holds as long as Rearrangements() gives the same number. One is added so
    // that the initial 0 in _rootAt never matches: with the counter still at 0, the first call
    // compares 0 with 1 and searches.
    if (_rootAt != Transform::Rearrangements() + 1 || !_root) {
        _rootAt = Transform::Rearrangements() + 1;
        const Canvas* root = this;
        while (const Transform* above = root->transform().Parent()) {
            const Canvas* next = Of(*above);
            if (!next) break;
            root = next;
        }
        _root = root;
    }
    return *_root;
}

// Only the root's camera counts, not one set on a nested canvas. Without one, a WORLD root falls
// back to the main camera, while the other modes give null.
Camera* Canvas::GetCamera() const {
    const Canvas& root = Root();
    if (root._camera) return root._camera.Get();
    return root._mode == Mode::WORLD ? Camera::Main() : nullptr;
}

std::optional<Vec2> Canvas::PointOn(const Component& element, Vec2 screen, const Camera* camera) {
    const Canvas* canvas = Of(element);
    if (!camera) camera = canvas ? canvas->GetCamera() : Camera::Main();
    if (!camera) return std::nullopt;
    const Transform& transform = element.transform();
    const Ray ray = camera->ScreenRay(screen);
    // The plane runs through the element's position, across its forward direction. A distance that
    // is not finite means there is no point to give.
    const float distance = ray.To(Plane::Through(transform.Position(), transform.Forward()));
    if (!std::isfinite(distance)) return std::nullopt;
    const Vec3 point = transform.PointToLocal(ray.At(distance));
    return Vec2{point.x, point.y};
}

void Canvas::OnCreation() { FitIntoView(); }
void Canvas::OnActivation() {
    running.push_back(this);
    // Fits at once, so that the canvas need not wait for the next CANVASES phase to have its size
    // and place.
    FitIntoView();
}
void Canvas::OnDeactivation() { std::erase(running, this); }

void Canvas::FitIntoView() {
    auto* rectangle = dynamic_cast<RectangleTransform*>(&transform());
    // Nested canvases are left alone, as are roots in other modes or without a camera of their
    // own.
    if (!rectangle || _mode != Mode::CAMERA || !IsRoot() || !_camera) return;
    const float height = Height * _camera->HeightFactor();
    // The width follows the shape of the camera's picture: 1920 x 1080 pixels with a height factor
    // of 1 give 1920 x 1080 units, 1440 x 1080 pixels give 1440 x 1080.
    rectangle->SetFixedSize({height * float(_camera->Width()) / float(_camera->Height()), height});
    const Transform& eye = _camera->transform();
    const Vec3 place = eye.Position() + eye.Forward() * DistanceToCamera;
    // The pose is written only when the camera has moved or turned.
    if (!SamePoint(rectangle->Position(), place) || !SameRotation(rectangle->Rotation(), eye.Rotation()))
        rectangle->SetPose(place, eye.Rotation());
}

bool CanvasGroup::IsInteractable(const Component& element) {
    for (const Transform* above = &element.transform(); above; above = above->Parent())
        if (const CanvasGroup* group = above->Object().Get<CanvasGroup>(); group && !group->_interactable) return false;
    return true;
}
