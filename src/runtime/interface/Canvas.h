// Roots of the interface, and what holds for all elements below an object.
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
    const Canvas& Root() const;  // the outermost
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
    mutable Ref<const Canvas> _root;
    mutable uint64_t _rootAt = 0;
};
DESCRIBE_ENUM(Canvas::Mode, CAMERA, WORLD, OVERLAY)

// Three separate things, each for the own element and all below.
class CanvasGroup : public Component {
    DESCRIBED(CanvasGroup)
public:
    float Alpha() const { return _alpha; }
    void SetAlpha(float alpha) { _alpha = alpha; }
    bool IsInteractable() const { return _interactable; }
    void SetInteractable(bool on) { _interactable = on; }
    bool BlocksHits() const { return _blocksHits; }
    void SetBlocksHits(bool on) { _blocksHits = on; }

    // Whether no group above forbids it.
    static bool IsInteractable(const Component& element);

private:
    float _alpha = 1;
    bool _interactable = true, _blocksHits = true;
};
