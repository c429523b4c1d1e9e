// Thin owners of what the graphics library hands out. For the painter's files only.
#pragma once

#include <epoxy/gl.h>

#include <array>
#include <map>
#include <memory>
#include <string>
#include <vector>

#include "runtime/core/Maths.h"
#include "runtime/picture/Texture.h"

namespace gl {

// False when the context has gone, and with it everything in it.
inline bool hasContext = false;
bool HasCard();  // false: the processor draws

// Where shaders find their pictures and blocks of values, by these names.
enum Unit { picture, depths, ripples, shadowMap };
enum Block { View, Masks };
void BindTo(Unit unit, GLuint texture);

class Program {
public:
    // From the packaged shaders; `view.glsl` stands before all, `light.glsl` before fragments that need it.
    // What the fragments are to do in this program alone stands in `defined`, with spaces between.
    Program(const std::string& vertex, const std::string& fragment, bool isLit = false,
            const std::string& defined = {});
    ~Program();
    Program(const Program&) = delete;
    Program& operator=(const Program&) = delete;

    static const std::vector<const Program*>& All() { return _all; }
    const std::string& Name() const { return _name; }  // "quad.vert letter.frag"
    size_t MemoryBytes() const;

    void Use() const { glUseProgram(_id); }
    int At(const char* name) const;  // -1 when there is none
    void Set(const char* name, int value) const { glUniform1i(At(name), value); }
    void Set(const char* name, float value) const { glUniform1f(At(name), value); }
    void Set(const char* name, Vec2 v) const { glUniform2f(At(name), v.x, v.y); }
    void Set(const char* name, Vec3 v) const { glUniform3f(At(name), v.x, v.y, v.z); }
    void Set(const char* name, Colour c) const { glUniform4f(At(name), c.r, c.g, c.b, c.a); }
    void SetRgb(const char* name, Colour c) const { glUniform3f(At(name), c.r, c.g, c.b); }
    void Set(const char* name, const Mat4& m) const { glUniformMatrix4fv(At(name), 1, GL_FALSE, m.m); }

private:
    static inline std::vector<const Program*> _all;

    GLuint _id = 0;
    std::string _name;
    mutable std::map<std::string, int, std::less<>> _places;
};

// How a draw's pixels reach the target. Each draw says it whole, and relies on nothing from the one before.
struct State {
    enum class Depth { ANY, NEARER, NEARER_OR_SAME, SAME };
    enum class Stencil { ANY, MARK, UNMARK, MARKED, UNMARKED };

    Depth depth = Depth::NEARER;
    bool writesDepth = true, writesColour = true;
    bool blends = false;  // colours come multiplied by their opacity: without opacity they add light
    bool showsBacks = false;
    Vec2 back;  // how far it is pushed back, in steps of depth: x of those from pixel to pixel, y of the smallest
    Stencil stencil = Stencil::ANY;
    int firstRow = 0, endRow = 0;  // of the target; the same: all

    // What blends over all that is there, whatever its depth.
    static State Over() {
        State state;
        state.depth = Depth::ANY;
        state.writesDepth = false;
        state.blends = state.showsBacks = true;
        return state;
    }

    void Use() const;
};
void ClearDepth();
void Clear();  // depth and stencil
void Clear(Colour colour);

// Memory for what is new in each frame. While the card still reads that of one frame, the next ones write elsewhere.
class Stream {
public:
    Stream();
    ~Stream();
    Stream(const Stream&) = delete;
    Stream& operator=(const Stream&) = delete;

    void BeginFrame();
    void EndFrame();
    // Binds the buffer that holds the copy, and answers where it begins there.
    size_t Put(GLenum target, const void* data, size_t size);
    void PutBlock(Block block, const void* data, size_t size);
    GLuint Buffer() const { return _parts[_part].buffer; }

private:
    struct Part {
        GLuint buffer = 0;
        size_t size = 0;
        GLsync read = nullptr;
        std::vector<GLuint> outgrown;  // in this frame
    };
    static void DropOutgrown(Part& part);

    std::array<Part, 3> _parts;
    size_t _part = 0, _used = 0, _alignment = 16;
};

// Colour and depth, into which cameras draw.
class Target : public Texture::Drawn {
public:
    enum class Kind { PICTURE, WINDOW };  // nothing can be read from the window
    Target(int width, int height, Kind kind = Kind::PICTURE);
    ~Target() override;

    int Width() const { return _width; }
    int Height() const { return _height; }
    Kind GetKind() const { return _kind; }
    void Bind();
    void BindWithoutDepth();
    GLuint Picture() const { return _colour; }
    GLuint Depths() const { return _depth; }

private:
    int _width, _height;
    Kind _kind;
    GLuint _colour = 0, _depth = 0, _plain = 0, _flat = 0;
};

// A picture's copy on the graphics card.
struct Picture : Texture::Drawn {
    ~Picture() override;
    GLuint id = 0;
    uint32_t changes = 0;
    int height = 0;
};
GLuint PictureOf(const Texture& texture);

}  // namespace gl
