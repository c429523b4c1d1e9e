// What can be found, touched and entered.
#pragma once

#include <memory>

#include "runtime/core/Component.h"
#include "runtime/core/Enum.h"
#include "runtime/core/Maths.h"

class Body;
class Mesh;
class btCollisionShape;

// How a surface rubs and bounces. The dynamic friction counts; the static one is only kept.
struct PhysicsMaterial {
    DESCRIBED(PhysicsMaterial)
    enum class Combine { Average, Minimum, Maximum };

    float _frictionStatic = 0.6f, _frictionDynamic = 0.6f;
    float _bounce = 0;
    // Of two surfaces with different rules the one later in the list holds.
    Combine _frictionCombine = Combine::Average, _bounceCombine = Combine::Average;
};
DESCRIBE_ENUM(PhysicsMaterial::Combine, Average, Minimum, Maximum)

// Sizes follow the world scale; one that is shrunk to nothing counts as off.
class Collider : public Component {
    DESCRIBED(Collider)
public:
    Collider();
    ~Collider() override;

    bool IsTrigger() const { return _trigger; }
    void SetTrigger(bool trigger);
    Vec3 Centre() const { return _centre; }  // in own space
    void SetCentre(Vec3 centre);
    const PhysicsMaterial& Material() const { return _material; }
    void SetMaterial(const PhysicsMaterial& material) { _material = material; }

    ::Body* Body() const;  // on its object or the nearest above, or none
    Box WorldBox() const;

    bool RunsInTools() const override { return true; }  // they search, too
    void OnActivation() override;
    void OnDeactivation() override;

    struct State;
    State& GetState() const { return *_state; }

protected:
    friend struct State;
    // For a world scale; none when it is too small.
    virtual std::unique_ptr<btCollisionShape> MakeShape(Vec3 scale) const = 0;
    void ShapeHasChanged();

private:
    bool _trigger = false;
    Vec3 _centre;
    PhysicsMaterial _material;
    std::unique_ptr<State> _state;
};
