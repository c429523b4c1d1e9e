#include "runtime/picture/Painter.h"

#include <algorithm>
#include <cstddef>

#include "runtime/core/SceneObject.h"
#include "runtime/core/Time.h"
#include "runtime/picture/Light.h"
#include "runtime/picture/ParticleSystem.h"

namespace {

constexpr int ShadowSize = 1024;
constexpr float ShadowReach = 45;  // metres round the middle of the view

const Light* SunOf(const Camera& camera) {
    const Light* strongest = nullptr;
    for (const Light* light : Light::All()) {
        if (light->GetKind() != Light::Kind::SUN) continue;
        if (camera.LightsBelow() && !light->transform().IsBelow(*camera.LightsBelow())) continue;
        if (!strongest || light->Strength() > strongest->Strength()) strongest = light;
    }
    return strongest;
}

// Where the camera looks at the sea, or a place before it.
Vec3 MiddleOfView(const Camera& camera) {
    const Ray ray{camera.transform().Position(), camera.transform().Forward()};
    const float distance = ray.To(Plane());
    return ray.At(distance > 0 && distance < 80 ? distance : 25);
}

// The sea, if the camera sees it.
const WaterSurface* WaterOf(const Camera& camera) {
    const WaterSurface* water = WaterSurface::Current();
    const bool isSeen = water && camera.OrthographicHeight() <= 0 && !camera.LightsBelow() &&
                        camera.Layers() >> (water->Object().Layer & 31) & 1;
    return isSeen ? water : nullptr;
}

bool IsVisible(const std::array<Plane, 6>& planes, Vec3 centre, float radius) {
    return std::all_of(planes.begin(), planes.end(),
                       [&](const Plane& plane) { return plane.DistanceTo(centre) > -radius; });
}

// A net of lines that can be laid side by side: for each pixel the distance to the nearest line.
const Texture& Ripples() {
    static const Texture& made = []() -> const Texture& {
        constexpr int size = 256, cells = 8;
        Texture& texture = Resources::Make<Texture>(size, size);
        std::array<Vec2, cells * cells> points;
        uint32_t chance = 7;
        for (Vec2& point : points)
            for (float* axis : {&point.x, &point.y})
                *axis = 0.15f + 0.7f * float((chance = chance * 1664525 + 1013904223) >> 8) / float(1 << 24);
        for (int y = 0; y < size; ++y)
            for (int x = 0; x < size; ++x) {
                const Vec2 place{float(x) * cells / size, float(y) * cells / size};
                float first = 9, second = 9;
                for (int dy = -1; dy <= 1; ++dy)
                    for (int dx = -1; dx <= 1; ++dx) {
                        const int cx = int(place.x) + dx, cy = int(place.y) + dy;
                        const Vec2 point = points[size_t((cy + cells) % cells * cells + (cx + cells) % cells)];
                        const float away = Distance(place, Vec2{float(cx), float(cy)} + point);
                        if (away < first) second = std::exchange(first, away);
                        else second = std::min(second, away);
                    }
                const float shade = Clamp01((second - first) * 2);
                texture.SetPixel(x, y, {shade, shade, shade});
            }
        texture.SetRepeats(true);
        texture.Upload();
        return texture;
    }();
    return made;
}

}  // namespace

// ---- meshes on the card ----

struct Painter::MeshOnCard : Texture::Drawn {
    ~MeshOnCard() override {
        if (!gl::hasContext || !IsUsable()) return;
        glDeleteBuffers(2, buffers);
        glDeleteVertexArrays(1, &array);
    }
    GLuint buffers[2] = {}, array = 0;
    std::vector<std::pair<size_t, int>> slots;  // offset and count of the indices
};

Painter::MeshOnCard& Painter::OnCard(const Mesh& mesh) {
    if (mesh.drawn && mesh.drawn->IsUsable()) return static_cast<MeshOnCard&>(*mesh.drawn);
    auto made = std::make_unique<MeshOnCard>();
    glGenVertexArrays(1, &made->array);
    glBindVertexArray(made->array);
    glGenBuffers(2, made->buffers);
    glBindBuffer(GL_ARRAY_BUFFER, made->buffers[0]);
    glBufferData(GL_ARRAY_BUFFER, GLsizeiptr(mesh.Vertices().size() * sizeof(MeshVertex)), mesh.Vertices().data(),
                 GL_STATIC_DRAW);
    std::vector<uint32_t> indices;
    for (const auto& slot : mesh.Slots()) {
        made->slots.emplace_back(indices.size() * sizeof(uint32_t), int(slot.size()));
        indices.insert(indices.end(), slot.begin(), slot.end());
    }
    glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, made->buffers[1]);
    glBufferData(GL_ELEMENT_ARRAY_BUFFER, GLsizeiptr(indices.size() * sizeof(uint32_t)), indices.data(),
                 GL_STATIC_DRAW);
    const auto attribute = [](GLuint index, int count, GLenum type, bool isNormalised, size_t offset) {
        glEnableVertexAttribArray(index);
        glVertexAttribPointer(index, count, type, isNormalised, sizeof(MeshVertex),
                              reinterpret_cast<const void*>(offset));
    };
    attribute(0, 3, GL_FLOAT, false, offsetof(MeshVertex, position));
    attribute(1, 4, GL_BYTE, true, offsetof(MeshVertex, normal));
    attribute(2, 4, GL_BYTE, true, offsetof(MeshVertex, outward));
    attribute(3, 4, GL_UNSIGNED_BYTE, true, offsetof(MeshVertex, colour));
    glEnableVertexAttribArray(4);
    glVertexAttribIPointer(4, 4, GL_UNSIGNED_BYTE, sizeof(MeshVertex),
                           reinterpret_cast<const void*>(offsetof(MeshVertex, named)));
    attribute(5, 3, GL_FLOAT, false, offsetof(MeshVertex, blends));
    attribute(6, 3, GL_FLOAT, false, offsetof(MeshVertex, blends) + sizeof(Vec3));
    for (GLuint index = 7; index <= 14; ++index) {
        glEnableVertexAttribArray(index);
        glVertexAttribDivisor(index, 1);
    }
    mesh.drawn = std::move(made);
    return static_cast<MeshOnCard&>(*mesh.drawn);
}

// ---- the painter ----

Painter::Painter()
    : _lit((gl::hasContext = true, ++Texture::Drawn::Context, "model.vert"), "lit.frag", true),
      _unlit("model.vert", "unlit.frag", false),
      _card("model.vert", "card.frag", false),
      _slime("model.vert", "slime.frag", true),
      _silhouette("model.vert", "tint.frag", false),
      _shadow("model.vert", "shadow.frag", false),
      _sky("rays.vert", "sky.frag", false),
      _water("rays.vert", "water.frag", true),
      _quad("quad.vert", "quad.frag", false),
      _tint("screen.vert", "tint.frag", false),
      _smooth("screen.vert", "smooth.frag", false),
      _copy("screen.vert", "copy.frag", false) {
    glGenVertexArrays(1, &_empty);
    glGenBuffers(1, &_instances);
    glGenVertexArrays(1, &_quadArray);
    glBindVertexArray(_quadArray);
    glGenBuffers(1, &_quadVertices);
    glGenBuffers(1, &_quadIndices);
    glBindBuffer(GL_ARRAY_BUFFER, _quadVertices);
    glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, _quadIndices);
    const auto attribute = [](GLuint index, int count, GLenum type, size_t offset) {
        glEnableVertexAttribArray(index);
        glVertexAttribPointer(index, count, type, type != GL_FLOAT, sizeof(QuadVertex),
                              reinterpret_cast<const void*>(offset));
    };
    attribute(0, 3, GL_FLOAT, offsetof(QuadVertex, position));
    attribute(1, 2, GL_FLOAT, offsetof(QuadVertex, uv));
    attribute(2, 4, GL_UNSIGNED_BYTE, offsetof(QuadVertex, colour));
    attribute(3, 4, GL_UNSIGNED_BYTE, offsetof(QuadVertex, outline));
    glEnableVertexAttribArray(4);
    glVertexAttribIPointer(4, 4, GL_UNSIGNED_BYTE, sizeof(QuadVertex),
                           reinterpret_cast<const void*>(offsetof(QuadVertex, kind)));

    glGenTextures(1, &_shadowMap);
    glBindTexture(GL_TEXTURE_2D, _shadowMap);
    glTexImage2D(GL_TEXTURE_2D, 0, GL_DEPTH_COMPONENT24, ShadowSize, ShadowSize, 0, GL_DEPTH_COMPONENT, GL_UNSIGNED_INT,
                 nullptr);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_LINEAR);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, GL_LINEAR);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, GL_CLAMP_TO_EDGE);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, GL_CLAMP_TO_EDGE);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_COMPARE_MODE, GL_COMPARE_REF_TO_TEXTURE);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_COMPARE_FUNC, GL_LEQUAL);
    glGenFramebuffers(1, &_shadowTarget);
    glBindFramebuffer(GL_FRAMEBUFFER, _shadowTarget);
    glFramebufferTexture2D(GL_FRAMEBUFFER, GL_DEPTH_ATTACHMENT, GL_TEXTURE_2D, _shadowMap, 0);
    const GLenum none = GL_NONE;
    glDrawBuffers(1, &none);
    glReadBuffer(GL_NONE);
}

Painter::~Painter() {
    _screen.reset();
    gl::hasContext = false;
}

gl::Target& Painter::TargetOf(const Camera& camera) {
    const auto& texture = camera.Target();
    if (!texture) return *_screen;
    auto* target = dynamic_cast<gl::Target*>(texture->drawn.get());
    if (target && target->IsUsable()) return *target;
    auto made = std::make_unique<gl::Target>(texture->Width(), texture->Height());
    target = made.get();
    texture->drawn = std::move(made);
    return *target;
}

void Painter::DrawFrame() {
    _counts = {};
    const float seconds = Time::Delta();
    for (ParticleSystem* system : ParticleSystem::All()) system->Simulate(seconds);
    for (Trail* trail : Trail::All()) trail->Simulate(seconds);
    const auto [width, height] = Screen::Resolution();
    if (!_screen || _screen->Width() != width || _screen->Height() != height)
        _screen = std::make_unique<gl::Target>(width, height);

    glEnable(GL_CULL_FACE);
    glEnable(GL_DEPTH_TEST);
    glBlendFuncSeparate(GL_SRC_ALPHA, GL_ONE_MINUS_SRC_ALPHA, GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
    DrawShadows();

    std::vector<const Camera*> cameras;
    for (const Camera* camera : Camera::Enabled())
        if (camera->GetKind() == Camera::Kind::BASE) cameras.push_back(camera);
    std::stable_sort(cameras.begin(), cameras.end(), [](const Camera* a, const Camera* b) {
        return std::pair(!a->Target(), a->Order()) < std::pair(!b->Target(), b->Order());
    });
    std::vector<const gl::Target*> drawn;
    for (const Camera* camera : cameras) {
        gl::Target& target = TargetOf(*camera);
        const bool isFirst = std::find(drawn.begin(), drawn.end(), &target) == drawn.end();
        drawn.push_back(&target);
        DrawCamera(*camera, target, isFirst || camera->Clears());
    }
    if (std::find(drawn.begin(), drawn.end(), _screen.get()) == drawn.end()) {
        _screen->Bind();
        glClearColor(0, 0, 0, 1);
        glClear(GL_COLOR_BUFFER_BIT);
    }
}

void Painter::DrawCamera(const Camera& camera, gl::Target& target, bool clears) {
    const Mat4 view = camera.View();
    const View seen{camera, target, view, camera.Projection() * view, camera.transform().Position(), camera.Planes()};
    if (!seen.viewProjection.IsFinite()) return;
    Collect(seen);
    target.Bind();
    glDepthMask(GL_TRUE);
    if (clears) {
        const Colour c = camera.Background();
        glClearColor(c.r, c.g, c.b, c.a);
        glClear(GL_COLOR_BUFFER_BIT | GL_DEPTH_BUFFER_BIT | GL_STENCIL_BUFFER_BIT);
    } else glClear(GL_DEPTH_BUFFER_BIT | GL_STENCIL_BUFFER_BIT);
    glDisable(GL_BLEND);
    DrawItems(seen, _solid, true);
    DrawOutlines(seen);
    if (clears) DrawSky(seen);
    glEnable(GL_BLEND);
    DrawWater(seen);
    if (clears && Quality::SmoothsEdges() && !_solid.empty()) SmoothEdges(target);
    DrawSeeThrough(seen);
    DrawTints(seen);
    if (QuadSources::OfInterface) {
        _quads.Clear();
        QuadSources::OfInterface(camera, _quads);
        DrawQuads(seen, _quads);
    }
    for (const Ref<Camera>& overlay : const_cast<Camera&>(camera).Stack())
        if (overlay && overlay->IsRunning() && overlay->GetKind() == Camera::Kind::OVERLAY)
            DrawCamera(*overlay, target, false);
}

// ---- what a camera sees ----

void Painter::Collect(const View& view) {
    _solid.clear(), _clear.clear(), _scratch.clear();
    for (const MeshRenderer* renderer : MeshRenderer::All()) CollectMesh(view, *renderer, _scratch);
    for (const Drawing::Submitted& submitted : Drawing::OfFrame()) {
        const bool isFor = submitted.isForAll || submitted.camera == &view.camera;
        if (submitted.mesh && isFor && view.camera.Layers() >> (submitted.layer & 31) & 1)
            AddItem(view, *submitted.mesh, submitted.slot, submitted.material.Get(), nullptr, submitted.matrix,
                    _scratch);
    }
    for (Item& item : _scratch) {
        const bool isClear = item.shader == Material::Shader::slime || item.shader == Material::Shader::card ||
                             item.instance.tint[3] < 255;
        (isClear ? _clear : _solid).push_back(item);
    }
    _counts.meshes += int(_scratch.size());
}

void Painter::CollectMesh(const View& view, const MeshRenderer& renderer, std::vector<Item>& items, bool all) {
    const Mesh* mesh = renderer.GetMesh().Get();
    if (!mesh) return;
    const Camera& camera = view.camera;
    const int layer = renderer.Object().Layer & 31;
    const Mat4& matrix = renderer.transform().ToWorld();
    if (!all) {
        if (!(camera.Layers() >> layer & 1)) return;
        const Box& bounds = mesh->Bounds();
        const Vec3 centre = matrix.Point(bounds.centre);
        const float scale = std::max({matrix.Vector(Vec3::Right()).LengthSqr(), matrix.Vector(Vec3::Up()).LengthSqr(),
                                      matrix.Vector(Vec3::Forward()).LengthSqr()});
        const float radius = bounds.halfSizes.Length() * std::sqrt(scale);
        if (!IsVisible(view.planes, centre, radius)) return;
        const auto& distances = camera.LayerDistances();
        const float furthest = size_t(layer) < distances.size() ? distances[size_t(layer)] : 0;
        if (furthest > 0 && Distance(view.eye, centre) - radius > furthest) return;
        if (QuadSources::IsInterface && QuadSources::IsInterface(renderer)) return;
    }
    for (size_t slot = 0; slot < mesh->Slots().size(); ++slot) {
        const size_t before = items.size();
        AddItem(view, *mesh, slot, renderer.MaterialOf(slot).Get(), renderer.Override(slot), matrix, items);
        if (items.size() == before) continue;
        Instance& instance = items.back().instance;
        instance.shape[1] = renderer.Blend(0) / 100, instance.shape[2] = renderer.Blend(1) / 100;
        if (const Cloth* cloth = renderer.Object().Get<Cloth>()) {
            instance.wind = cloth->ExternalAcceleration();
            instance.shape[3] = float(renderer.Object().Id() % 100);
        }
    }
}

void Painter::AddItem(const View& view, const Mesh& mesh, size_t slot, const Material* material,
                      const MaterialValues* values, const Mat4& matrix, std::vector<Item>& items) {
    static const int hueId = Material::Id("_Hue"), colourId = Material::Id("_Color"),
                     baseId = Material::Id("_BaseColor"), pictureId = Material::Id("_Picture");
    if (slot >= mesh.Slots().size() || mesh.Slots()[slot].empty()) return;
    const auto value = [&](int id) -> const MaterialValues::Value* {
        const auto* own = values ? values->Find(id) : nullptr;
        return own || !material ? own : material->values.Find(id);
    };
    const auto colour = [&](int id) {
        const auto* found = value(id);
        return found ? Colour{found->vector.x, found->vector.y, found->vector.z, found->vector.w} : Colour();
    };
    const auto* picture = value(pictureId);
    Item item{&mesh,
              uint32_t(slot),
              material ? material->GetShader() : Material::Shader::model,
              picture ? picture->texture.Get() : nullptr,
              (view.view.Point(matrix.Point(mesh.Bounds().centre))).z,
              {}};
    const float* m = matrix.m;
    item.instance.rows = {m[0], m[4], m[8], m[12], m[1], m[5], m[9], m[13], m[2], m[6], m[10], m[14]};
    for (size_t i = 0; i < std::min(mesh.NamedColours().size(), Mesh::MostNames); ++i) {
        const auto bytes = Bytes(colour(Material::Id(mesh.NamedColours()[i])));
        item.instance.named[i] =
            uint32_t(bytes[0]) | uint32_t(bytes[1]) << 8 | uint32_t(bytes[2]) << 16 | uint32_t(bytes[3]) << 24;
    }
    const auto* hue = value(hueId);
    item.instance.shape = {hue ? hue->vector.x : 0, 0, 0, 0};
    const Colour a = colour(colourId), b = colour(baseId);
    item.instance.tint = Bytes({a.r * b.r, a.g * b.g, a.b * b.b, a.a * b.a});
    items.push_back(item);
}

// ---- drawing meshes ----

void Painter::DrawItems(const View& view, std::vector<Item>& items, bool sorts) {
    if (items.empty()) return;
    if (sorts)
        std::sort(items.begin(), items.end(), [](const Item& a, const Item& b) {
            return std::tie(a.shader, a.picture, a.mesh, a.slot, a.depth) <
                   std::tie(b.shader, b.picture, b.mesh, b.slot, b.depth);
        });
    for (auto first = items.begin(), next = first; first != items.end(); first = next) {
        next = std::find_if(first, items.end(), [&](const Item& item) { return item.shader != first->shader; });
        const gl::Program& program = first->shader == Material::Shader::model   ? _lit
                                     : first->shader == Material::Shader::card  ? _card
                                     : first->shader == Material::Shader::slime ? _slime
                                                                                : _unlit;
        program.Use();
        UseLight(program, view);
        program.Set("outline", Vec2());
        DrawRuns(program, {first, next});
    }
}

void Painter::DrawRuns(const gl::Program& program, std::span<const Item> items) {
    _upload.clear();
    for (const Item& item : items) _upload.push_back(item.instance);
    glBindBuffer(GL_ARRAY_BUFFER, _instances);
    glBufferData(GL_ARRAY_BUFFER, GLsizeiptr(_upload.size() * sizeof(Instance)), _upload.data(), GL_STREAM_DRAW);
    for (size_t first = 0, next = 0; first < items.size(); first = next) {
        const Item& item = items[first];
        while (next < items.size() && items[next].mesh == item.mesh && items[next].slot == item.slot &&
               items[next].picture == item.picture)
            ++next;
        glActiveTexture(GL_TEXTURE0);
        glBindTexture(GL_TEXTURE_2D, item.picture ? gl::PictureOf(*item.picture) : 0);
        const Box& b = item.mesh->Bounds();
        program.Set("bounds", Colour{b.Minimum().x, b.Minimum().y, std::max(2 * b.halfSizes.x, 1e-4f),
                                     std::max(2 * b.halfSizes.y, 1e-4f)});
        const MeshOnCard& mesh = OnCard(*item.mesh);
        glBindVertexArray(mesh.array);
        glBindBuffer(GL_ARRAY_BUFFER, _instances);
        const size_t base = first * sizeof(Instance);
        const auto at = [&](size_t offset) { return reinterpret_cast<const void*>(base + offset); };
        const auto attribute = [&](GLuint index, int count, GLenum type, size_t offset) {
            glVertexAttribPointer(index, count, type, type != GL_FLOAT, sizeof(Instance), at(offset));
        };
        for (GLuint row = 0; row < 3; ++row) attribute(7 + row, 4, GL_FLOAT, offsetof(Instance, rows) + row * 16);
        for (GLuint half = 0; half < 2; ++half)
            glVertexAttribIPointer(10 + half, 4, GL_UNSIGNED_INT, sizeof(Instance),
                                   at(offsetof(Instance, named) + half * 16));
        attribute(12, 4, GL_FLOAT, offsetof(Instance, shape));
        attribute(13, 3, GL_FLOAT, offsetof(Instance, wind));
        attribute(14, 4, GL_UNSIGNED_BYTE, offsetof(Instance, tint));
        const auto [offset, count] = mesh.slots[item.slot];
        glDrawElementsInstanced(GL_TRIANGLES, count, GL_UNSIGNED_INT, reinterpret_cast<const void*>(offset),
                                int(next - first));
        ++_counts.calls;
    }
}

void Painter::UseLight(const gl::Program& program, const View& view) {
    const Camera& camera = view.camera;
    const Light* sun = SunOf(camera);
    const SceneLighting* scene = SceneLighting::Current();
    const Colour sunColour = sun ? sun->GetColour() : Colour{0, 0, 0};
    const float strength = sun ? sun->Strength() : 0;
    const Colour ambient = camera.Ambient().a > 0 ? camera.Ambient()
                           : scene                ? scene->Ambient()
                                                  : Colour{0.5f, 0.5f, 0.5f};
    program.Set("viewProjection", view.viewProjection);
    program.Set("eye", view.eye);
    program.Set("time", float(std::fmod(Time::Now(), 1000)));
    program.Set("sunDirection", sun ? -sun->transform().Forward() : Vec3::Up());
    program.Set("sunColour", Vec3{sunColour.r, sunColour.g, sunColour.b} * strength);
    program.SetRgb("ambient", ambient);
    program.Set("skyAmbient", !scene || scene->GetAmbientMode() == SceneLighting::AmbientMode::SKY ? 1.f : 0.f);
    std::array<float, 16> lamps{};
    std::array<float, 12> colours{};
    size_t count = 0;
    for (const Light* light : Light::All()) {
        if (light->GetKind() != Light::Kind::POINT || count == 4) continue;
        if (camera.LightsBelow() && !light->transform().IsBelow(*camera.LightsBelow())) continue;
        const Vec3 place = light->transform().Position();
        const Colour c = light->GetColour();
        std::copy_n(std::array{place.x, place.y, place.z, light->Range()}.begin(), 4, lamps.begin() + count * 4);
        std::copy_n(std::array{c.r * light->Strength(), c.g * light->Strength(), c.b * light->Strength()}.begin(), 3,
                    colours.begin() + count * 3);
        ++count;
    }
    program.Set("lampCount", int(count));
    glUniform4fv(program.At("lamps"), 4, lamps.data());
    glUniform3fv(program.At("lampColours"), 4, colours.data());
    program.Set("shadowMatrix", _shadowMatrix);
    program.Set("hasShadow", _hasShadow && !camera.LightsBelow() ? 1.f : 0.f);
    program.Set("shadowMap", 3);
    glActiveTexture(GL_TEXTURE3);
    glBindTexture(GL_TEXTURE_2D, _shadowMap);
    program.Set("picture", 0);
}

void Painter::DrawShadows() {
    const Camera* camera = Camera::Main();
    const Light* sun = camera ? SunOf(*camera) : nullptr;
    _hasShadow = sun && !camera->LightsBelow();
    if (!_hasShadow) return;
    const Quat turn = Quat::Look(sun->transform().Forward());
    // Steps of whole pixels: else the edges of shadows tremble while the camera moves.
    const float pixel = 2 * ShadowReach / ShadowSize;
    Vec3 middle = turn.Inverse() * MiddleOfView(*camera);
    middle = {std::floor(middle.x / pixel) * pixel, std::floor(middle.y / pixel) * pixel, middle.z};
    const Mat4 view = Mat4::Pose(turn * middle - sun->transform().Forward() * 80, turn).Inverse();
    _shadowMatrix = Mat4::Orthographic(2 * ShadowReach, 1, 1, 180) * view;
    const View seen{*camera, *_screen, view, _shadowMatrix, {}, {}};
    _scratch.clear();
    for (const MeshRenderer* renderer : MeshRenderer::All()) {
        const Mesh* mesh = renderer->GetMesh().Get();
        if (!mesh || !(camera->Layers() >> (renderer->Object().Layer & 31) & 1)) continue;
        const Vec3 place = view.Point(renderer->transform().ToWorld().Point(mesh->Bounds().centre));
        const float reach = ShadowReach + mesh->Bounds().halfSizes.Length();
        if (std::abs(place.x) > reach || std::abs(place.y) > reach) continue;
        if (QuadSources::IsInterface && QuadSources::IsInterface(*renderer)) continue;
        CollectMesh(seen, *renderer, _scratch, true);
    }
    std::erase_if(_scratch, [](const Item& item) {
        return item.shader != Material::Shader::model || item.instance.tint[3] < 255;
    });
    for (Item& item : _scratch) item.picture = nullptr;
    std::sort(_scratch.begin(), _scratch.end(),
              [](const Item& a, const Item& b) { return std::tie(a.mesh, a.slot) < std::tie(b.mesh, b.slot); });
    glBindFramebuffer(GL_FRAMEBUFFER, _shadowTarget);
    glViewport(0, 0, ShadowSize, ShadowSize);
    glDisable(GL_BLEND);
    glDepthMask(GL_TRUE);
    glClear(GL_DEPTH_BUFFER_BIT);
    glEnable(GL_POLYGON_OFFSET_FILL);
    glPolygonOffset(2.5f, 6);
    _shadow.Use();
    _shadow.Set("viewProjection", _shadowMatrix);
    _shadow.Set("time", float(std::fmod(Time::Now(), 1000)));
    _shadow.Set("outline", Vec2());
    if (!_scratch.empty()) DrawRuns(_shadow, _scratch);
    glDisable(GL_POLYGON_OFFSET_FILL);
}

void Painter::DrawOutlines(const View& view) {
    for (const Outline* outline : Outline::All()) {
        if (!(view.camera.Layers() >> (outline->Object().Layer & 31) & 1)) continue;
        _scratch.clear();
        for (const MeshRenderer* renderer : outline->Object().GetAllBelow<MeshRenderer>())
            if (renderer->IsRunning()) CollectMesh(view, *renderer, _scratch);
        if (_scratch.empty()) continue;
        _silhouette.Use();
        UseLight(_silhouette, view);
        glEnable(GL_STENCIL_TEST);
        glClear(GL_STENCIL_BUFFER_BIT);
        glStencilFunc(GL_ALWAYS, 1, 0xff);
        glStencilOp(GL_KEEP, GL_KEEP, GL_REPLACE);
        glColorMask(GL_FALSE, GL_FALSE, GL_FALSE, GL_FALSE);
        glDepthFunc(GL_LEQUAL);
        _silhouette.Set("outline", Vec2());
        DrawRuns(_silhouette, _scratch);
        glColorMask(GL_TRUE, GL_TRUE, GL_TRUE, GL_TRUE);
        glStencilFunc(GL_EQUAL, 0, 0xff);
        const float width = 0.0045f;  // of the view's height
        _silhouette.Set("outline", Vec2{width * float(view.target.Height()) / float(view.target.Width()), width} * 2);
        Colour colour = outline->GetColour();
        colour.a = 1;
        _silhouette.Set("colour", colour);
        DrawRuns(_silhouette, _scratch);
        glDepthFunc(GL_LESS);
        glDisable(GL_STENCIL_TEST);
    }
}

// ---- sky, sea, tint ----

void Painter::FillScreen() {
    glBindVertexArray(_empty);
    glDrawArrays(GL_TRIANGLES, 0, 3);
    ++_counts.calls;
}

namespace {

// Between which rows of pixels the horizon crosses the view: the sea lies below the second, the sky above the first.
std::pair<int, int> HorizonOf(const Camera& camera) {
    const Mat4 projection = camera.Projection();
    const float up = camera.transform().Up().y / projection.m[5];
    if (up < 1e-3f) return {0, camera.Height()};
    const float middle = camera.transform().Forward().y,
                tilt = std::abs(camera.transform().Right().y) / projection.m[0];
    const auto row = [&](float way) { return Clamp01(0.5f - way / up / 2) * float(camera.Height()); };
    return {int(row(middle + tilt)), int(std::ceil(row(middle - tilt)))};
}

}  // namespace

// For each pixel the way from the eye to what lies a metre deep.
void Painter::UseRays(const gl::Program& program, const View& view) {
    const Transform& camera = view.camera.transform();
    const Mat4 projection = view.camera.Projection();
    program.Use();
    program.Set("forward", camera.Forward());
    program.Set("right", camera.Right() / projection.m[0]);
    program.Set("up", camera.Up() / projection.m[5]);
    program.Set("eye", view.eye);
}

// Behind everything that has been drawn.
void Painter::DrawSky(const View& view) {
    const SceneLighting* scene = SceneLighting::Current();
    const WaterSurface* water = WaterOf(view.camera);
    const Camera& camera = view.camera;
    const bool hasSky = scene && scene->GetAmbientMode() == SceneLighting::AmbientMode::SKY && !camera.LightsBelow() &&
                        camera.OrthographicHeight() <= 0 && camera.Background().a >= 1;
    if (!hasSky && !water) return;
    const Light* sun = SunOf(camera);
    UseRays(_sky, view);
    _sky.SetRgb("skyTop", scene ? scene->SkyTop() : water->Open());
    _sky.SetRgb("horizon", scene ? scene->Horizon() : water->Open());
    _sky.Set("sunDirection", sun ? -sun->transform().Forward() : Vec3::Up());
    if (water && view.eye.y > 0) {
        glEnable(GL_SCISSOR_TEST);
        const int lowest = HorizonOf(camera).first;
        glScissor(0, lowest, view.target.Width(), view.target.Height() - lowest);
    }
    glDepthFunc(GL_LEQUAL);
    FillScreen();
    glDepthFunc(GL_LESS);
    glDisable(GL_SCISSOR_TEST);
}

void Painter::DrawWater(const View& view) {
    const WaterSurface* water = WaterOf(view.camera);
    if (!water || view.eye.y <= 0) return;
    view.target.BindWithoutDepth();  // it is read meanwhile
    UseRays(_water, view);
    UseLight(_water, view);
    const SceneLighting* scene = SceneLighting::Current();
    const float angle = water->WaveDirection() * DegreesToRadians;
    _water.Set("nearAndFar", Vec2{view.camera.NearClip(), view.camera.FarClip()});
    _water.Set("waveWay", Vec2{std::sin(angle), std::cos(angle)});
    _water.Set("hasWaves", Quality::HasWaves() ? 1.f : 0.f);
    _water.SetRgb("deep", water->Deep());
    _water.SetRgb("open", water->Open());
    _water.SetRgb("shallow", water->Shallow());
    _water.SetRgb("foam", water->Foam());
    _water.SetRgb("horizon", scene ? scene->Horizon() : water->Open());
    _water.Set("depths", 1);
    _water.Set("ripples", 2);
    glActiveTexture(GL_TEXTURE2);
    glBindTexture(GL_TEXTURE_2D, gl::PictureOf(Ripples()));
    glActiveTexture(GL_TEXTURE1);
    glBindTexture(GL_TEXTURE_2D, view.target.Depths());
    glDisable(GL_DEPTH_TEST);
    glEnable(GL_SCISSOR_TEST);
    glScissor(0, 0, view.target.Width(), HorizonOf(view.camera).second);
    FillScreen();
    glDisable(GL_SCISSOR_TEST);
    glEnable(GL_DEPTH_TEST);
    glBindTexture(GL_TEXTURE_2D, 0);
    view.target.Bind();
}

void Painter::SmoothEdges(gl::Target& target) {
    const GLuint picture = target.Renew();
    _smooth.Use();
    _smooth.Set("picture", 0);
    _smooth.Set("pixel", Vec2{1 / float(target.Width()), 1 / float(target.Height())});
    glActiveTexture(GL_TEXTURE0);
    glBindTexture(GL_TEXTURE_2D, picture);
    glDisable(GL_BLEND);
    glDisable(GL_DEPTH_TEST);
    FillScreen();
    glEnable(GL_DEPTH_TEST);
    glEnable(GL_BLEND);
    target.Bind();
}

void Painter::DrawTints(const View& view) {
    if (view.camera.OrthographicHeight() > 0 || view.camera.LightsBelow()) return;
    for (const ScreenTint* tint : ScreenTint::All()) {
        if (tint->Weight() <= 0) continue;
        Colour colour = tint->GetColour();
        colour.a *= Clamp01(tint->Weight());
        _tint.Use();
        _tint.Set("colour", colour);
        glDisable(GL_DEPTH_TEST);
        FillScreen();
        glEnable(GL_DEPTH_TEST);
    }
}

// ---- see-through things, from far to near ----

void Painter::DrawSeeThrough(const View& view) {
    std::vector<WorldQuads> things;
    AddParticles(view, things);
    if (QuadSources::InWorld) QuadSources::InWorld(view.camera, things);
    std::sort(_clear.begin(), _clear.end(), [](const Item& a, const Item& b) { return a.depth > b.depth; });
    std::sort(things.begin(), things.end(), [](const WorldQuads& a, const WorldQuads& b) { return a.depth > b.depth; });
    if (_clear.empty() && things.empty()) return;
    glDepthMask(GL_FALSE);
    _quads.Clear();
    size_t item = 0;
    const auto flush = [&] {
        if (!_quads.Runs().empty()) DrawQuads(view, _quads);
        _quads.Clear();
    };
    for (const WorldQuads& thing : things) {
        std::vector<Item> further;
        while (item < _clear.size() && _clear[item].depth > thing.depth) further.push_back(_clear[item++]);
        if (!further.empty()) {
            flush();
            DrawItems(view, further, false);
        }
        thing.add(_quads);
    }
    flush();
    std::vector<Item> nearest(_clear.begin() + ptrdiff_t(item), _clear.end());
    DrawItems(view, nearest, false);
    glDepthMask(GL_TRUE);
}

void Painter::AddParticles(const View& view, std::vector<WorldQuads>& things) {
    const Vec3 right = view.camera.transform().Right(), up = view.camera.transform().Up();
    for (const ParticleSystem* system : ParticleSystem::All()) {
        if (system->Particles().empty() || !(view.camera.Layers() >> (system->Object().Layer & 31) & 1)) continue;
        if (QuadSources::IsInterface && QuadSources::IsInterface(*system)) continue;
        things.push_back({view.view.Point(system->transform().Position()).z,
                          [=](QuadBatch& quads) { system->AddQuads(quads, right, up); }});
    }
    for (const Trail* trail : Trail::All()) {
        if (trail->Points().size() < 2 || !(view.camera.Layers() >> (trail->Object().Layer & 31) & 1)) continue;
        const Vec3 eye = view.eye;
        things.push_back({view.view.Point(trail->Points().back().position).z, [trail, eye](QuadBatch& quads) {
                              const auto& points = trail->Points();
                              const auto edge = [&](size_t i, float side) {
                                  const Vec3 way = points[std::min(i + 1, points.size() - 1)].position -
                                                   points[i ? i - 1 : 0].position;
                                  const Vec3 across = Cross(way, points[i].position - eye).Normalised();
                                  const float left = Clamp01(1 - points[i].age / trail->_time);
                                  Colour colour = trail->_colour;
                                  colour.a *= left;
                                  return QuadVertex{points[i].position + across * (side * trail->_width / 2),
                                                    {left, side * 0.5f + 0.5f},
                                                    Bytes(colour),
                                                    {},
                                                    uint8_t(QuadKind::RIBBON),
                                                    0,
                                                    0,
                                                    0};
                              };
                              for (size_t i = 0; i + 1 < points.size(); ++i)
                                  if (!points[i].isEnd)
                                      quads.Add(nullptr, {edge(i, -1), edge(i + 1, -1), edge(i + 1, 1), edge(i, 1)});
                          }});
    }
}

// ---- flat things ----

void Painter::DrawQuads(const View& view, const QuadBatch& quads) {
    if (quads.Runs().empty()) return;
    const size_t count = quads.Vertices().size() / 4;
    _counts.quads += int(count);
    glBindVertexArray(_quadArray);
    if (_indexedQuads < count) {
        _indexedQuads = std::max(count, _indexedQuads * 2);
        std::vector<uint32_t> indices;
        for (uint32_t i = 0; i < _indexedQuads; ++i)
            for (const uint32_t corner : {0u, 1u, 2u, 0u, 2u, 3u}) indices.push_back(i * 4 + corner);
        glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, _quadIndices);
        glBufferData(GL_ELEMENT_ARRAY_BUFFER, GLsizeiptr(indices.size() * 4), indices.data(), GL_STATIC_DRAW);
    }
    glBindBuffer(GL_ARRAY_BUFFER, _quadVertices);
    glBufferData(GL_ARRAY_BUFFER, GLsizeiptr(quads.Vertices().size() * sizeof(QuadVertex)), quads.Vertices().data(),
                 GL_STREAM_DRAW);

    const bool isInterface = view.camera.OrthographicHeight() > 0;
    const auto use = [&] {
        _quad.Use();
        _quad.Set("viewProjection", view.viewProjection);
        _quad.Set("picture", 0);
        _quad.Set("letters", 2);
        std::array<float, QuadBatch::MostMasks * 4> x{}, y{}, sizes{};
        for (size_t i = 0; i < quads.Masks().size(); ++i) {
            const QuadMask& mask = quads.Masks()[i];
            std::copy(mask.x.begin(), mask.x.end(), x.begin() + ptrdiff_t(i * 4));
            std::copy(mask.y.begin(), mask.y.end(), y.begin() + ptrdiff_t(i * 4));
            const std::array size{mask.halfSize.x, mask.halfSize.y, mask.softness.x, mask.softness.y};
            std::copy(size.begin(), size.end(), sizes.begin() + ptrdiff_t(i * 4));
        }
        glUniform4fv(_quad.At("maskX"), GLsizei(QuadBatch::MostMasks), x.data());
        glUniform4fv(_quad.At("maskY"), GLsizei(QuadBatch::MostMasks), y.data());
        glUniform4fv(_quad.At("maskSize"), GLsizei(QuadBatch::MostMasks), sizes.data());
        if (QuadBatch::Letters) {
            glActiveTexture(GL_TEXTURE2);
            glBindTexture(GL_TEXTURE_2D, gl::PictureOf(*QuadBatch::Letters));
        }
        glActiveTexture(GL_TEXTURE0);
        glDisable(GL_CULL_FACE);  // elements show from both sides
        if (isInterface) glDisable(GL_DEPTH_TEST);
    };
    const auto stopUsing = [&] {
        glEnable(GL_CULL_FACE);
        glEnable(GL_DEPTH_TEST);
    };
    use();
    for (const QuadBatch::Run& run : quads.Runs()) {
        if (!run.meshes.empty()) {
            stopUsing();
            glDepthMask(GL_TRUE);
            glClear(GL_DEPTH_BUFFER_BIT);
            std::vector<Item> items;
            for (const MeshRenderer* renderer : run.meshes) CollectMesh(view, *renderer, items, true);
            glDisable(GL_BLEND);
            DrawItems(view, items, true);
            glEnable(GL_BLEND);
            glBindVertexArray(_quadArray);
            use();
        }
        if (run.count == 0) continue;
        if (run.stencil == 0) glDisable(GL_STENCIL_TEST);
        else {
            const bool isShape = run.stencil == 1 || run.stencil == -1;
            glEnable(GL_STENCIL_TEST);
            glStencilFunc(isShape ? GL_ALWAYS : GL_EQUAL, run.stencil == -1 ? 0 : 1, 0xff);
            glStencilOp(GL_KEEP, GL_KEEP, isShape ? GL_REPLACE : GL_KEEP);
            const GLboolean shows = !isShape;
            glColorMask(shows, shows, shows, shows);
        }
        if (run.picture) glBindTexture(GL_TEXTURE_2D, gl::PictureOf(*run.picture));
        glDrawElements(GL_TRIANGLES, GLsizei(run.count * 6), GL_UNSIGNED_INT,
                       reinterpret_cast<const void*>(run.firstQuad * 6 * sizeof(uint32_t)));
        glColorMask(GL_TRUE, GL_TRUE, GL_TRUE, GL_TRUE);
        ++_counts.calls;
    }
    glDisable(GL_STENCIL_TEST);
    stopUsing();
}

// ---- the result ----

void Painter::ShowIn(ScreenSize window) {
    if (!_screen) return;
    glBindFramebuffer(GL_FRAMEBUFFER, 0);
    glViewport(0, 0, window.width, window.height);
    glDisable(GL_BLEND);
    glDisable(GL_DEPTH_TEST);
    _copy.Use();
    _copy.Set("picture", 0);
    glActiveTexture(GL_TEXTURE0);
    glBindTexture(GL_TEXTURE_2D, _screen->Picture());
    FillScreen();
}

std::unique_ptr<Texture> Painter::ReadPicture() const {
    if (!_screen) return nullptr;
    auto picture = std::make_unique<Texture>(_screen->Width(), _screen->Height());
    _screen->Bind();
    glReadPixels(0, 0, _screen->Width(), _screen->Height(), GL_RGBA, GL_UNSIGNED_BYTE, picture->WritableBytes().data());
    for (size_t i = 3; i < picture->WritableBytes().size(); i += 4) picture->WritableBytes()[i] = 255;
    return picture;
}
