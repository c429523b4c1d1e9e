// Draws flat things in their order: interface, letters, particles, trails. For the painter's files only.
#pragma once

#include "runtime/picture/MeshPainter.h"
#include "runtime/picture/Quads.h"

class QuadPainter {
public:
    QuadPainter(gl::Stream& stream, MeshPainter& meshes);

    void Draw(const View& view, const QuadBatch& quads);

    int Calls() const { return _calls; }  // until now
    int Quads() const { return _quads; }

private:
    void TakeVertices(const QuadBatch& quads);
    void TakeMasks(const QuadBatch& quads);
    void DrawRun(const View& view, const QuadBatch& quads, const QuadBatch::Run& run);
    void DrawMeshes(const View& view, const QuadBatch::Run& run);

    gl::Stream& _stream;
    MeshPainter& _meshes;
    std::array<gl::Program, 8> _programs;  // by QuadShader
    gl::Program _shape;                    // for pictures that mask others
    GLuint _array = 0, _indices = 0;
    size_t _indexed = 0;  // so many quads have indices
    std::vector<MeshItem> _items;
    int _calls = 0, _quads = 0;
};
