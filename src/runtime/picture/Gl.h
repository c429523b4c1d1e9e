// Thin owners of what the graphics library hands out. For the painter's files only.
#pragma once

#include <epoxy/gl.h>

#include <map>
#include <memory>
#include <string>

#include "runtime/core/Maths.h"
#include "runtime/picture/Texture.h"

namespace gl {

// False when the context has gone, and with it everything in it.
inline bool hasContext = false;

class Program {
public:
    // From the packaged shaders; `light.glsl` stands before fragments that need it.
    Program(const std::string& vertex, const std::string& fragment, bool isLit);
    ~Program();
    Program(const Program&) = delete;
    Program& operator=(const Program&) = delete;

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
    GLuint _id = 0;
    mutable std::map<std::string, int, std::less<>> _places;
};

// Colour and depth, into which cameras draw.
class Target : public Texture::Drawn {
public:
    Target(int width, int height);
    ~Target() override;

    int Width() const { return _width; }
    int Height() const { return _height; }
    void Bind();
    void BindWithoutDepth();
    GLuint Renew();  // binds an unused picture, without depth; answers the one so far, to draw from
    GLuint Picture() const { return _colour; }
    GLuint Depths() const { return _depth; }

private:
    int _width, _height;
    GLuint _colour = 0, _spare = 0, _depth = 0, _plain = 0, _flat = 0;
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
