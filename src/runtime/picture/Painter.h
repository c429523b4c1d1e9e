// Draws the frame: for each camera what it sees.
#pragma once

#include <array>
#include <memory>
#include <span>
#include <vector>

#include "runtime/picture/Gl.h"
#include "runtime/picture/Quads.h"
#include "runtime/picture/Renderer.h"
#include "runtime/picture/Screen.h"

class Painter {
public:
    Painter();
    ~Painter();

    void DrawFrame();
    void ShowIn(ScreenSize window);  // the frame drawn last, into the window
    std::unique_ptr<Texture> ReadPicture() const;

    // Of the frame drawn last.
    struct Counts {
        int calls, meshes, quads;
    };
    static const Counts& OfFrame() { return _counts; }

private:
    // What the shader knows of each copy of a mesh.
    struct Instance {
        std::array<float, 12> rows;
        std::array<uint32_t, 8> named;
        std::array<float, 4> shape;
        Vec3 wind;
        std::array<uint8_t, 4> tint;
    };
    struct Item {
        const Mesh* mesh;
        uint32_t slot;
        Material::Shader shader;
        const Texture* picture;
        float depth;
        Instance instance;
    };
    struct MeshOnCard;
    struct View {
        const Camera& camera;
        gl::Target& target;
        Mat4 view, viewProjection;  // into its space, and on to the screen
        Vec3 eye;
        std::array<Plane, 6> planes;
    };

    void DrawCamera(const Camera& camera, gl::Target& target, bool clears);
    void Collect(const View& view);
    void CollectMesh(const View& view, const MeshRenderer& renderer, std::vector<Item>& items, bool all = false);
    void AddItem(const View& view, const Mesh& mesh, size_t slot, const Material* material,
                 const MaterialValues* values, const Mat4& matrix, std::vector<Item>& items);
    void DrawItems(const View& view, std::vector<Item>& items, bool sorts);
    void DrawRuns(const gl::Program& program, std::span<const Item> items);
    void DrawSky(const View& view);
    void DrawWater(const View& view);
    void SmoothEdges(gl::Target& target);
    void DrawOutlines(const View& view);
    void DrawSeeThrough(const View& view);
    void DrawTints(const View& view);
    void DrawQuads(const View& view, const QuadBatch& quads);
    void DrawShadows();
    void UseLight(const gl::Program& program, const View& view);
    void UseRays(const gl::Program& program, const View& view);
    void FillScreen();  // with the program in use
    void AddParticles(const View& view, std::vector<WorldQuads>& things);
    gl::Target& TargetOf(const Camera& camera);
    static MeshOnCard& OnCard(const Mesh& mesh);

    std::unique_ptr<gl::Target> _screen;
    gl::Program _lit, _unlit, _card, _slime, _silhouette, _shadow, _sky, _water, _quad, _tint, _smooth, _copy;
    GLuint _empty = 0, _instances = 0, _quadVertices = 0, _quadIndices = 0, _quadArray = 0;
    size_t _indexedQuads = 0;
    GLuint _shadowMap = 0, _shadowTarget = 0;
    Mat4 _shadowMatrix;
    bool _hasShadow = false;
    std::vector<Item> _solid, _clear, _scratch;
    std::vector<Instance> _upload;
    QuadBatch _quads;
    static inline Counts _counts{};
};
