// The shape of a model's part.
#pragma once

#include "runtime/physics/Collider.h"
#include "runtime/picture/Mesh.h"

// Convex: the hull round the part. Else its triangles, for solid ground without a body: a thing wholly inside does not
// touch them.
class MeshCollider : public Collider {
    DESCRIBED(MeshCollider)
public:
    const Ref<Mesh>& GetMesh() const { return _mesh; }
    void SetMesh(const Ref<Mesh>& mesh);
    bool IsConvex() const { return _convex; }
    void SetConvex(bool convex);

protected:
    std::unique_ptr<btCollisionShape> MakeShape(Vec3 scale) const override;

private:
    Ref<Mesh> _mesh;
    bool _convex = true;
};
