/*
 * Turns the scene's renderers and the meshes submitted for this frame into MeshItems, one for each
 * slot that has triangles and is to be drawn. Collect goes through both sources: a renderer passes
 * the tests of CollectSeen before CollectAll makes its items, a submitted mesh is tested in
 * Collect itself. MakeItem fills what both have in common, and CollectAll adds what a renderer
 * alone knows: blends, flash, cloth and how it opens. Items are appended to the caller's list
 * unsorted.
 */
#include "runtime/picture/MeshItem.h"

#include "runtime/core/SceneObject.h"
#include "runtime/picture/Cloth.h"
#include "runtime/picture/Drawing.h"
#include "runtime/picture/Quads.h"
#include "runtime/picture/ThinsOut.h"

namespace {

// What a surface shows: its own values before those of its material.
class Looks {
public:
    Looks(const Material* material, const MaterialValues* own) : _material(material), _own(own) {}
    const MaterialValues::Value* Find(int id) const {
        const auto* own = _own ? _own->Find(id) : nullptr;
        // Null when neither has it; a surface without a material still has its own values.
        return own || !_material ? own : _material->values.Find(id);
    }
    Colour ColourOf(int id) const {
        const auto* found = Find(id);
        return found ? Colour{found->vector.x, found->vector.y, found->vector.z, found->vector.w} : Colour();
    }

private:
    const Material* _material;
    const MaterialValues* _own;
};

uint32_t Packed(Colour colour) {
    const auto bytes = Bytes(colour);
    // The first byte goes lowest: 255, 128, 0, 255 become 0xFF0080FF.
    return uint32_t(bytes[0]) | uint32_t(bytes[1]) << 8 | uint32_t(bytes[2]) << 16 | uint32_t(bytes[3]) << 24;
}

// Its length in patterns, and how many of them each of its layers goes in a second.
Vec3 FlowOf(const Looks& looks) {
    static const int tilingId = Material::Id("_Slime1_ST"), speed1Id = Material::Id("_Slime1Speed"),
                     speed2Id = Material::Id("_Slime2Speed");
    const auto *tiling = looks.Find(tilingId), *speed1 = looks.Find(speed1Id), *speed2 = looks.Find(speed2Id);
    return {tiling ? tiling->vector.y : 1, speed1 ? speed1->vector.x : 0, speed2 ? speed2->vector.x : 0};
}

MeshItem MakeItem(const View& view, const Mesh& mesh, size_t slot, const Material* material, const MaterialValues* own,
                  const Mat4& matrix) {
    static const int hueId = Material::Id("_Hue"), colourId = Material::Id("_Color"),
                     baseId = Material::Id("_BaseColor"), pictureId = Material::Id("_Picture");
    const Looks looks(material, own);
    const auto *picture = looks.Find(pictureId), *hue = looks.Find(hueId);
    // The values follow the order of the fields in MeshItem; those after the instance keep their
    // defaults unless CollectAll sets them. The depth is that of the middle of the bounds.
    MeshItem item{&mesh,
                  uint32_t(slot),
                  material ? material->GetShader() : Material::Shader::model,
                  picture ? picture->texture.Get() : nullptr,
                  view.view.Point(matrix.Point(mesh.Bounds().centre)).z,
                  {}};
    const float* m = matrix.m;
    // The matrix lies in columns, with the shift in m[12] to m[14]; the shader gets three rows,
    // and the fourth is left out.
    item.instance.rows = {m[0], m[4], m[8], m[12], m[1], m[5], m[9], m[13], m[2], m[6], m[10], m[14]};
    for (size_t i = 0; i < std::min(mesh.NamedColours().size(), Mesh::MostNames); ++i)
        item.instance.named[i] = Packed(looks.ColourOf(Material::Id(mesh.NamedColours()[i])));
    item.instance.shape = {hue ? hue->vector.x : 0, 0, 0, 0};
    const Colour a = looks.ColourOf(colourId), b = looks.ColourOf(baseId);
    item.instance.tint = Bytes({a.r * b.r, a.g * b.g, a.b * b.b, a.a * b.a});
    if (item.shader == Material::Shader::flow) item.instance.wind = FlowOf(looks);
    return item;
}

constexpr float AsOne = 128;  // the shader tells by it what opens as one thing

float LargestScale(const Mat4& matrix) {
    return std::sqrt(std::max({matrix.Vector(Vec3::Right()).LengthSqr(), matrix.Vector(Vec3::Up()).LengthSqr(),
                               matrix.Vector(Vec3::Forward()).LengthSqr()}));
}

// Whether a part of it stands before whom the camera keeps in sight.
bool StandsBefore(const View& view, const Box& bounds, const Mat4& matrix) {
    if (view.thinsWithin <= 0) return false;
    const float* m = matrix.m;
    const Vec3 half = bounds.halfSizes, centre = matrix.Point(bounds.centre);
    const auto reach = [&](int row) {
        // Half of the upright box round the turned one: half sizes 3, 1, 1 turned by a quarter
        // about the y axis reach 1 along x and 3 along z.
        return std::abs(m[row]) * half.x + std::abs(m[row + 4]) * half.y + std::abs(m[row + 8]) * half.z;
    };
    const Vec3 away{std::max(std::abs(view.eye.x - centre.x) - reach(0), 0.f),
                    std::max(std::abs(view.eye.y - centre.y) - reach(1), 0.f),
                    std::max(std::abs(view.eye.z - centre.z) - reach(2), 0.f)};
    constexpr float Step = 0.6f;  // metres, as in thin.frag: ground that he has come down from stays
    return centre.y + reach(1) > view.feet + Step && away.LengthSqr() < view.thinsWithin * view.thinsWithin;
}

}  // namespace

bool MeshItem::IsClear() const {
    return shader == Material::Shader::slime || shader == Material::Shader::card || instance.tint[3] < 255;
}

void MeshItem::Collect(const View& view, std::vector<MeshItem>& items) {
    for (const MeshRenderer* renderer : MeshRenderer::All()) CollectSeen(view, *renderer, items);
    for (const Drawing::Submitted& submitted : Drawing::OfFrame()) {
        const Mesh* mesh = submitted.mesh.Get();
        const bool isFor = submitted.isForAll || submitted.camera == &view.camera;
        if (!mesh || !isFor || !view.Shows(submitted.layer)) continue;
        if (submitted.slot < mesh->Slots().size() && !mesh->Slots()[submitted.slot].empty())
            items.push_back(MakeItem(view, *mesh, submitted.slot, submitted.material.Get(), nullptr, submitted.matrix));
    }
}

void MeshItem::CollectSeen(const View& view, const MeshRenderer& renderer, std::vector<MeshItem>& items) {
    const Mesh* mesh = renderer.GetMesh().Get();
    const int layer = renderer.Object().Layer & 31;
    if (!mesh || !view.Shows(layer)) return;
    const Mat4& matrix = renderer.transform().ToWorld();
    const Vec3 centre = matrix.Point(mesh->Bounds().centre);
    // A ball round the middle of the box: half sizes 3, 4, 0 at scale 2 give 10. The largest scale
    // keeps it big enough when the scales differ.
    const float radius = mesh->Bounds().halfSizes.Length() * LargestScale(matrix);
    if (!view.Reaches(centre, radius)) return;
    const auto& distances = view.camera.LayerDistances();
    const float furthest = size_t(layer) < distances.size() ? distances[size_t(layer)] : 0;
    // The near side of the ball counts: with a limit of 100, a radius of 15 and a distance of 110
    // it is kept.
    if (furthest > 0 && Distance(view.eye, centre) - radius > furthest) return;
    if (QuadSources::IsInterface && QuadSources::IsInterface(renderer)) return;
    CollectAll(view, renderer, items);
}

// Asks nothing about what the view reaches: who calls it directly gets the items of what is out of
// sight too.
void MeshItem::CollectAll(const View& view, const MeshRenderer& renderer, std::vector<MeshItem>& items) {
    const Mesh* mesh = renderer.GetMesh().Get();
    if (!mesh) return;
    const Cloth* cloth = renderer.Object().Get<Cloth>();
    const Mat4& matrix = renderer.transform().ToWorld();
    const auto isWhole = [&] {
        return ThinsOut::ShownIn(view.openings, view.eye, matrix.Point(mesh->Bounds().centre),
                                 mesh->Bounds().halfSizes.Length() * LargestScale(matrix)) == ThinsOut::Shown::WHOLE;
    };
    const float clear = renderer.Clear();
    // Below 0 the openings of the view decide; from 0 up it opens as one thing by that share, so 0
    // leaves it closed and 0.4 opens it. isWhole is asked only in the first case.
    const bool opens = renderer.Opens() && (clear < 0 ? !isWhole() : clear > 0);
    const bool thins = opens || StandsBefore(view, mesh->Bounds(), matrix);
    for (size_t slot = 0; slot < mesh->Slots().size(); ++slot) {
        if (mesh->Slots()[slot].empty()) continue;
        MeshItem item = MakeItem(view, *mesh, slot, renderer.MaterialOf(slot).Get(), renderer.Override(slot), matrix);
        item.instance.shape[1] = renderer.Blend(0) / 100, item.instance.shape[2] = renderer.Blend(1) / 100;
        item.instance.flash = Bytes(renderer.Flash());
        // Leans on the order of the enum: those up to unlit can thin. What is clear already is
        // blended anyway.
        item.thins = thins && item.shader <= Material::Shader::unlit && !item.IsClear();
        const float phase = 1 + float(renderer.Object().Id() % 100) + (clear < 0 ? 0 : AsOne);
        item.clear = opens ? clear : -1;
        // One number carries three things. Its sign tells whether it opens, its whole part is the
        // phase and its fraction the share: id 342 at clear 0.5 has phase 171 and gives -171.495.
        // The 0.99 keeps a share of 1 from reaching the next whole number.
        item.instance.shape[3] = opens ? -phase - 0.99f * std::max(clear, 0.f) : phase;
        if (cloth) item.instance.wind = cloth->ExternalAcceleration();
        items.push_back(item);
    }
}
