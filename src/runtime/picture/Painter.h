// Draws the frame: for each camera what it sees.
#pragma once

#include <functional>
#include <memory>

#include "runtime/picture/MeshPainter.h"
#include "runtime/picture/OverlayPainter.h"
#include "runtime/picture/QuadPainter.h"
#include "runtime/picture/SeaPainter.h"
#include "runtime/picture/ShadowPainter.h"

class Outline;

class Painter {
public:
    Painter();
    ~Painter();

    void GoOn();                             // effects, each frame, whether it is drawn or not
    void DrawFrame(ScreenSize window);       // 0: nobody sees it
    std::unique_ptr<Texture> ReadPicture();  // the frame drawn last

    // Of the frame drawn last.
    struct Counts {
        int calls, meshes, quads;
    };
    static const Counts& OfFrame() { return _counts; }

private:
    void DrawCameras();
    void DrawCamera(const Camera& camera, gl::Target& target, bool clears);
    void DrawBelowStack(const Camera& camera, gl::Target& target, bool clears);
    void DrawWorld(const View& view, gl::Target& target, bool clears);
    std::vector<MeshItem>& MeshesIn(const Outline& outline, const View& view);  // until it is asked again
    void DrawOutlines(const View& view);
    void DrawLinesOfHidden(const View& view);
    void DrawSeaAndClouds(const View& view, gl::Target& target);
    void DrawSeeThrough(const View& view);
    void DrawInterface(const View& view);
    QuadBatch& InterfaceOf(const Camera& flat);  // kept for the frame
    bool IsCovered(const Camera& camera);        // by the interface before it
    void DrawTints(const View& view);
    void Finish(gl::Target& draft, gl::Target& target);
    void ShowIn(ScreenSize window);
    void Fill(const gl::Program& program, bool blends);
    void PlanRehearsal();
    void Rehearse();  // some more of it
    gl::Target& TargetOf(const Camera& camera);
    gl::Target& DraftFor(const gl::Target& target, float scale);

    // The context exists as long as this does.
    struct Context {
        Context() { gl::hasContext = true, ++Texture::Drawn::Context; }
        ~Context() { gl::hasContext = false; }
    } _context;
    gl::Stream _stream;
    std::unique_ptr<gl::Target> _screen;
    // What is not drawn into its target directly, by size; of this frame and the one before.
    std::map<std::pair<int, int>, std::unique_ptr<gl::Target>> _drafts, _lastDrafts;
    gl::Program _tint, _smooth, _copy;
    GLuint _empty = 0;
    MeshPainter _meshes;
    ShadowPainter _shadows;
    SeaPainter _sea;
    QuadPainter _flat;
    std::unique_ptr<OverlayPainter> _overlay;  // made when there is one
    // What the camera sees: all of it, and by how it is drawn.
    std::vector<MeshItem> _items, _solid, _clear, _thinned;
    std::vector<MeshItem> _outlined;
    QuadBatch _quads, _interface;
    const Camera* _interfaceOf = nullptr;
    std::vector<const Camera*> _cameras;            // of this frame, in their order
    std::vector<std::function<void()>> _rehearsal;  // what is still to be drawn in it, the next one last
    static inline Counts _counts{};
};
