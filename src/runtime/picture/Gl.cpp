#include "runtime/picture/Gl.h"

#include <stdexcept>

#include "runtime/core/Log.h"
#include "runtime/core/Resources.h"

namespace gl {

namespace {

// Shaders belong to the program, whatever folder of assets a test uses.
std::string ReadShader(const std::string& name) {
    const auto beside = std::filesystem::read_symlink("/proc/self/exe").parent_path() / "assets";
    for (const auto& folder : {Resources::Folder(), beside}) {
        if (auto text = Resources::ReadBytes(folder / "shaders" / name)) return std::move(*text);
    }
    throw std::runtime_error("The shader " + name + " is missing");
}

// Throws with what the driver says about a failed step.
template <class GetState, class GetMessage>
void Check(GLuint id, GLenum step, GetState getState, GetMessage getMessage, const std::string& problem) {
    GLint isGood = 0;
    getState(id, step, &isGood);
    if (isGood) return;
    char message[2000] = {};
    getMessage(id, sizeof message, nullptr, message);
    throw std::runtime_error(problem + ": " + message);
}

GLuint Compile(GLenum kind, const std::string& name, const std::string& text) {
    const GLuint shader = glCreateShader(kind);
    const std::string whole = "#version 300 es\nprecision highp float;\nprecision highp int;\n" + text;
    const char* source = whole.c_str();
    glShaderSource(shader, 1, &source, nullptr);
    glCompileShader(shader);
    Check(shader, GL_COMPILE_STATUS, glGetShaderiv, glGetShaderInfoLog, "The shader " + name + " does not compile");
    return shader;
}

GLuint NewTexture(GLenum inside, int width, int height, GLenum format, GLenum type, GLint filter) {
    GLuint id = 0;
    glGenTextures(1, &id);
    glBindTexture(GL_TEXTURE_2D, id);
    glTexImage2D(GL_TEXTURE_2D, 0, GLint(inside), width, height, 0, format, type, nullptr);
    for (const GLenum axis : {GL_TEXTURE_WRAP_S, GL_TEXTURE_WRAP_T})
        glTexParameteri(GL_TEXTURE_2D, axis, GL_CLAMP_TO_EDGE);
    for (const GLenum use : {GL_TEXTURE_MIN_FILTER, GL_TEXTURE_MAG_FILTER}) glTexParameteri(GL_TEXTURE_2D, use, filter);
    return id;
}

}  // namespace

Program::Program(const std::string& vertex, const std::string& fragment, bool isLit) : _id(glCreateProgram()) {
    const GLuint shaders[] = {
        Compile(GL_VERTEX_SHADER, vertex, ReadShader(vertex)),
        Compile(GL_FRAGMENT_SHADER, fragment, (isLit ? ReadShader("light.glsl") : "") + ReadShader(fragment))};
    for (const GLuint shader : shaders) glAttachShader(_id, shader);
    glLinkProgram(_id);
    Check(_id, GL_LINK_STATUS, glGetProgramiv, glGetProgramInfoLog,
          "The shaders " + vertex + " and " + fragment + " do not fit");
    for (const GLuint shader : shaders) glDeleteShader(shader);
}
Program::~Program() { glDeleteProgram(_id); }

int Program::At(const char* name) const {
    const auto found = _places.find(std::string_view(name));
    if (found != _places.end()) return found->second;
    return _places[name] = glGetUniformLocation(_id, name);
}

// ---- targets ----

Target::Target(int width, int height) : _width(width), _height(height) {
    _colour = NewTexture(GL_RGBA8, width, height, GL_RGBA, GL_UNSIGNED_BYTE, GL_LINEAR);
    _depth = NewTexture(GL_DEPTH24_STENCIL8, width, height, GL_DEPTH_STENCIL, GL_UNSIGNED_INT_24_8, GL_NEAREST);
    glGenFramebuffers(1, &_plain);
    glBindFramebuffer(GL_FRAMEBUFFER, _plain);
    glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, _colour, 0);
    glFramebufferTexture2D(GL_FRAMEBUFFER, GL_DEPTH_STENCIL_ATTACHMENT, GL_TEXTURE_2D, _depth, 0);
    glGenFramebuffers(1, &_flat);
    glBindFramebuffer(GL_FRAMEBUFFER, _flat);
    glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, _colour, 0);
}

Target::~Target() {
    if (!hasContext || !IsUsable()) return;
    const GLuint textures[] = {_colour, _spare, _depth}, buffers[] = {_plain, _flat};
    glDeleteTextures(3, textures);
    glDeleteFramebuffers(2, buffers);
}

void Target::Bind() {
    glBindFramebuffer(GL_FRAMEBUFFER, _plain);
    glViewport(0, 0, _width, _height);
}
void Target::BindWithoutDepth() {
    glBindFramebuffer(GL_FRAMEBUFFER, _flat);
    glViewport(0, 0, _width, _height);
}
GLuint Target::Renew() {
    if (!_spare) _spare = NewTexture(GL_RGBA8, _width, _height, GL_RGBA, GL_UNSIGNED_BYTE, GL_LINEAR);
    std::swap(_colour, _spare);
    for (const GLuint buffer : {_plain, _flat}) {
        glBindFramebuffer(GL_FRAMEBUFFER, buffer);
        glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, _colour, 0);
    }
    return _spare;
}

// ---- pictures ----

Picture::~Picture() {
    if (hasContext && IsUsable()) glDeleteTextures(1, &id);
}

// Some rows. Colours come times opacity: so what is clear lends no colour to its neighbours when the card blends them.
static std::vector<uint8_t> ForCard(const Texture& texture, int first, int end) {
    const auto& bytes = texture.Bytes();
    const size_t row = bytes.size() / size_t(texture.Height());
    std::vector<uint8_t> result(&bytes[size_t(first) * row], &bytes[size_t(first) * row] + size_t(end - first) * row);
    if (texture.GetKind() == Texture::Kind::SHAPES) return result;
    for (size_t i = 0; i < result.size(); i += 4)
        for (size_t j = i; j < i + 3; ++j) result[j] = uint8_t((result[j] * result[i + 3] + 127) / 255);
    return result;
}

GLuint PictureOf(const Texture& texture) {
    if (texture.drawn && !texture.drawn->IsUsable()) texture.drawn.reset();
    if (const auto* target = dynamic_cast<Target*>(texture.drawn.get())) return target->Picture();
    auto* picture = dynamic_cast<Picture*>(texture.drawn.get());
    if (picture && picture->changes == texture.Changes()) return picture->id;
    if (texture.Bytes().empty()) return 0;
    const bool isShapes = texture.GetKind() == Texture::Kind::SHAPES;  // read as opacity
    const GLenum format = isShapes ? GL_RED : GL_RGBA;
    if (!picture) {
        auto made = std::make_unique<Picture>();
        made->id = NewTexture(GL_RGBA8, 1, 1, GL_RGBA, GL_UNSIGNED_BYTE, GL_LINEAR);
        picture = made.get();
        texture.drawn = std::move(made);
    }
    picture->changes = texture.Changes();
    glBindTexture(GL_TEXTURE_2D, picture->id);
    const auto [first, end] = texture.TakeChangedRows();
    const bool isWhole = picture->height != texture.Height() || (first == 0 && end == texture.Height());
    glPixelStorei(GL_UNPACK_ALIGNMENT, isShapes ? 1 : 4);
    if (!isWhole) {
        glTexSubImage2D(GL_TEXTURE_2D, 0, 0, first, texture.Width(), end - first, format, GL_UNSIGNED_BYTE,
                        ForCard(texture, first, end).data());
        glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_LINEAR);
        return picture->id;
    }
    picture->height = texture.Height();
    glTexImage2D(GL_TEXTURE_2D, 0, isShapes ? GL_R8 : GL_RGBA8, texture.Width(), texture.Height(), 0, format,
                 GL_UNSIGNED_BYTE, ForCard(texture, 0, texture.Height()).data());
    if (isShapes) glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_SWIZZLE_A, GL_RED);
    glGenerateMipmap(GL_TEXTURE_2D);
    const GLint wrap = texture.Repeats() ? GL_REPEAT : GL_CLAMP_TO_EDGE;
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, wrap);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, wrap);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_LINEAR_MIPMAP_LINEAR);
    return picture->id;
}

}  // namespace gl
