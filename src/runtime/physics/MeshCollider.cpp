#include "runtime/physics/MeshCollider.h"

#include <BulletCollision/CollisionShapes/btBvhTriangleMeshShape.h>
#include <BulletCollision/CollisionShapes/btConvexHullShape.h>
#include <BulletCollision/CollisionShapes/btTriangleMesh.h>

#include "runtime/physics/Bullet.h"

DESCRIBE(MeshCollider, Collider, Property(_mesh, GetMesh, SetMesh), Property(_convex, IsConvex, SetConvex))

namespace {

constexpr float HullMargin = 0.01f;

// Keeps its triangles.
struct Ground : btBvhTriangleMeshShape {
    explicit Ground(std::unique_ptr<btTriangleMesh> triangles)
        : btBvhTriangleMeshShape(triangles.get(), true), triangles(std::move(triangles)) {}
    std::unique_ptr<btTriangleMesh> triangles;
};

}  // namespace

void MeshCollider::SetMesh(const Ref<Mesh>& mesh) {
    _mesh = mesh;
    ShapeHasChanged();
}
void MeshCollider::SetConvex(bool convex) {
    _convex = convex;
    ShapeHasChanged();
}

std::unique_ptr<btCollisionShape> MeshCollider::MakeShape(Vec3 scale) const {
    const Mesh* mesh = _mesh.Get();
    const bool isSound = scale.IsFinite() && scale.x != 0 && scale.y != 0 && scale.z != 0;
    if (!mesh || mesh->Vertices().empty() || !isSound) return nullptr;
    const auto point = [&](uint32_t index) { return ToBullet(Scaled(mesh->Vertices()[index].position, scale)); };
    if (_convex) {
        auto hull = std::make_unique<btConvexHullShape>();
        for (uint32_t i = 0; i < mesh->Vertices().size(); ++i) hull->addPoint(point(i), false);
        hull->recalcLocalAabb();
        hull->optimizeConvexHull();
        hull->setMargin(HullMargin);
        return hull;
    }
    auto triangles = std::make_unique<btTriangleMesh>();
    // The library reckons with the other hand.
    for (const auto& slot : mesh->Slots())
        for (size_t i = 0; i + 2 < slot.size(); i += 3)
            triangles->addTriangle(point(slot[i]), point(slot[i + 2]), point(slot[i + 1]));
    return std::make_unique<Ground>(std::move(triangles));
}
