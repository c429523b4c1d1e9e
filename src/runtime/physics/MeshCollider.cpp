/*
 * Builds the collision shape of a mesh, either its convex hull or a tree over its triangles. The
 * setters only store the value and report it through ShapeHasChanged; MakeShape does the work when
 * a shape is asked for. Hull corners are kept for each mesh and scale, so colliders with the same
 * pair share the search but each get a shape of their own.
 */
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
    // The base takes the bare pointer and only refers to it. Bases are built before members, so it
    // is read before the move empties it.
    explicit Ground(std::unique_ptr<btTriangleMesh> triangles)
        : btBvhTriangleMeshShape(triangles.get(), true), triangles(std::move(triangles)) {}
    std::unique_ptr<btTriangleMesh> triangles;
};

// What spans the hull of a mesh. To find it takes the library long, and the same few meshes come again in each scene.
const std::vector<btVector3>& CornersOf(const Ref<Mesh>& mesh, Vec3 scale) {
    struct Hull {
        Vec3 scale;
        std::vector<btVector3> corners;
    };
    // The scale must match exactly. A returned reference is good until the next new scale of the
    // same mesh, which may move the entries.
    static std::unordered_map<Ref<Mesh>, std::vector<Hull>> hulls;
    std::vector<Hull>& known = hulls[mesh];
    const auto found = std::ranges::find(known, scale, &Hull::scale);
    if (found != known.end()) return found->corners;
    btConvexHullShape hull;
    for (const auto& vertex : mesh->Vertices()) hull.addPoint(ToBullet(Scaled(vertex.position, scale)), false);
    hull.recalcLocalAabb();
    hull.optimizeConvexHull();
    // The points lie inside the local hull and are copied before it goes.
    const btVector3* const corners = hull.getUnscaledPoints();
    return known.emplace_back(Hull{scale, {corners, corners + hull.getNumPoints()}}).corners;
}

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
        for (const btVector3& corner : CornersOf(_mesh, scale)) hull->addPoint(corner, false);
        hull->recalcLocalAabb();
        hull->setMargin(HullMargin);
        return hull;
    }
    // A rest of one or two indices in a slot is left out: 8 indices give 2 triangles.
    auto triangles = std::make_unique<btTriangleMesh>();
    // The library reckons with the other hand.
    for (const auto& slot : mesh->Slots())
        for (size_t i = 0; i + 2 < slot.size(); i += 3)
            triangles->addTriangle(point(slot[i]), point(slot[i + 2]), point(slot[i + 1]));
    return std::make_unique<Ground>(std::move(triangles));
}
