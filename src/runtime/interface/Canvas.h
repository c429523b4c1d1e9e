// Roots of the interface.
#pragma once

#include <optional>
#include <vector>

#include "runtime/core/Component.h"
#include "runtime/core/Enum.h"
#include "runtime/core/Maths.h"

class Camera;
class RectangleTransform;

// A canvas within another one answers the mode and camera of the outermost. It is drawn at its place among the siblings
// until its sorting order is written; from then on it is sorted by that among all canvases of its camera.
class Canvas : public Component {
    DESCRIBED(Canvas)
public:
    // CAMERA: fills the view of its camera, which alone draws it. WORLD: stands in the world. OVERLAY: the world is pixels.
    enum class Mode { CAMERA, WORLD, OVERLAY };

    Mode GetMode() const { return Root()._mode; }
    void SetMode(Mode mode) { _mode = mode; }
    Camera* GetCamera() const;
    void SetCamera(const Ref<Camera>& camera) { _camera = camera; }
    int SortingOrder() const { return _sortingOrder; }
    void SetSortingOrder(int order) { _sortingOrder = order, _isSorted = true; }
    bool IsSorted() const { return _isSorted; }
    void BringToFront();  // of those with the same order; without it, the one made last lies there
    uint64_t BroughtToFront() const { return _broughtToFront; }  // the later, the higher
    const Canvas& Root() const;                                  // the outermost
    bool IsRoot() const { return &Root() == this; }

    static constexpr float Height = 1080;  // units, of a canvas that fills the view; higher on narrow screens
    static const std::vector<Canvas*>& All();
    // The nearest one on the object or above it.
    static const Canvas* Of(const Component& element);
    // Where a point of the screen lies on the plane of an element, in the element's own space. None when nobody sees
    // it. The camera is that of the element's canvas when none is given.
    static std::optional<Vec2> PointOn(const Component& element, Vec2 screen, const Camera* camera = nullptr);

    void OnCreation() override;
    void OnActivation() override;
    void OnDeactivation() override;
    void FitIntoView();

private:
    Mode _mode = Mode::CAMERA;
    Ref<Camera> _camera;
    int _sortingOrder = 0;
    bool _isSorted = false;
    uint64_t _broughtToFront = 0;
    mutable Ref<const Canvas> _root;
    mutable uint64_t _rootAt = 0;
};
DESCRIBE_ENUM(Canvas::Mode, CAMERA, WORLD, OVERLAY)
