// An eye in the scene. Everything but drawing works without a picture.
#pragma once

#include <array>
#include <optional>
#include <vector>

#include "runtime/core/Component.h"
#include "runtime/core/Enum.h"
#include "runtime/core/Maths.h"
#include "runtime/picture/Texture.h"

class Light;

// View points: x and y from 0 to 1 across the view. Screen points: pixels. z is the depth in metres, negative behind.
class Camera : public Component {
    DESCRIBED(Camera)
public:
    enum class Kind { BASE, OVERLAY };  // an overlay camera is drawn only in the stacks of base cameras

    static Camera* Main();  // the first enabled one marked as main, on an active object
    static const std::vector<Camera*>& Enabled();

    void SetMain(bool isMain) { _isMain = isMain; }
    float FieldOfView() const { return _fieldOfView; }
    void SetFieldOfView(float degrees) { _fieldOfView = degrees; }  // vertical
    float OrthographicHeight() const { return _orthographicHeight; }
    void SetOrthographicHeight(float height) { _orthographicHeight = height; }  // 0: perspective
    float NearClip() const { return _nearClip; }
    void SetNearClip(float distance) { _nearClip = distance; }
    float FarClip() const { return _farClip; }
    void SetFarClip(float distance) { _farClip = distance; }
    int Order() const { return _order; }
    void SetOrder(int order) { _order = order; }
    uint32_t Layers() const { return _layers; }
    void SetLayers(uint32_t mask) { _layers = mask; }
    Colour Background() const { return _background; }
    void SetBackground(Colour colour) { _background = colour; }
    bool Clears() const { return _clears; }
    void SetClears(bool clears) { _clears = clears; }
    // Beyond it a layer is not drawn; 0: the far clip.
    const std::vector<float>& LayerDistances() const { return _layerDistances; }
    void SetLayerDistances(std::vector<float> distances) { _layerDistances = std::move(distances); }

    Kind GetKind() const { return _kind; }
    void SetKind(Kind kind) { _kind = kind; }
    std::vector<Ref<Camera>>& Stack() { return _stack; }  // of a base camera, in order
    const Ref<RenderTexture>& Target() const { return _target; }
    void SetTarget(const Ref<RenderTexture>& target) { _target = target; }  // none: the screen
    // Light for this camera alone.
    const Ref<Transform>& LightsBelow() const { return _lightsBelow; }
    void SetLightsBelow(const Ref<Transform>& lights) { _lightsBelow = lights; }
    Colour Ambient() const { return _ambient; }
    void SetAmbient(Colour colour) { _ambient = colour; }  // without opacity: the scene's

    // Somebody on foot whom it follows, until the next frame: what is nearer than he and higher than his feet lets most
    // of what lies behind it show.
    void KeepInSight(Vec3 feet);
    std::optional<Vec3> InSight() const;

    int Width() const;
    int Height() const;
    // On a screen narrower than 4:3 the view gets so many times as high, instead of losing its sides.
    float HeightFactor() const;
    Mat4 View() const;
    Mat4 Projection() const;
    Vec3 WorldToViewport(Vec3 point) const;
    Vec3 WorldToScreen(Vec3 point) const;
    Vec3 ScreenToWorld(Vec3 pointWithDepth) const;
    Ray ViewportRay(Vec2 point) const;
    Ray ScreenRay(Vec2 point) const;
    std::array<Plane, 6> Planes() const;  // what is visible lies on the positive side of all

    void OnActivation() override;
    void OnDeactivation() override;

private:
    Vec2 HalfView() const;  // half its size at a depth of one metre, or at any depth without perspective

    float _fieldOfView = 60, _orthographicHeight = 0, _nearClip = 0.3f, _farClip = 1000;
    int _order = 0;
    bool _isMain = false;
    uint32_t _layers = ~0u;
    Colour _background{0.29f, 0.66f, 0.85f};
    bool _clears = true;
    std::vector<float> _layerDistances;
    Kind _kind = Kind::BASE;
    std::vector<Ref<Camera>> _stack;
    Ref<RenderTexture> _target;
    Ref<Transform> _lightsBelow;
    Colour _ambient{0, 0, 0, 0};
    Vec3 _inSight;
    double _inSightAt = -1;  // game time
};
DESCRIBE_ENUM(Camera::Kind, BASE, OVERLAY)
